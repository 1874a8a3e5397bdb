import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { ProductsAwaitedComponent } from '../../products/products-awaited.component';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { PictureDirective } from '../../shell/widgets/picture.directive';
import { campaignRead } from './campaign-read';
import { CampaignsService } from './campaigns.service';

/** The products that one store sells for less to the customer's CPF. */
@Component({
  selector: 'vendaro-campaign-detail',
  imports: [
    ButtonComponent,
    ProductsAwaitedComponent,
    HeaderComponent,
    IonContent,
    LoadFailedComponent,
    NumberToBRLPipe,
    PictureDirective,
  ],
  templateUrl: './campaign-detail.page.html',
  styles: '.v-products { padding-block: var(--v-4) var(--v-8) } .v-prod .name { display: block }',
})
export class CampaignDetailPage {
  /** From the address. */
  readonly marketId = input<string>();
  readonly client = input<string>();

  protected readonly products = campaignRead(
    () => this.campaignsService.getClientCampaign(this.marketId(), this.client()),
    'Não foi possível consultar detalhes da campanha no momento, tente mais tarde.',
  );
  protected readonly list = '/tabs/profile/my-campaigns';

  constructor(
    private readonly campaignsService: CampaignsService,
    protected readonly navController: NavController,
  ) {}
}
