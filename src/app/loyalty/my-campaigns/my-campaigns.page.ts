/*
 * Loads the groups of stores that have campaigns for the customer, and opens the detail page of
 * the store he picks. The read first takes the CPF from his profile, then asks CampaignsService
 * for the stores, and campaignRead adds the time limit and the error toast. The CPF is kept on the
 * page because the detail page gets it through its address.
 */
import { TitleCasePipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { campaignRead } from './campaign-read';
import { CampaignsService } from './campaigns.service';

addIcons({ chevronForwardOutline });

/** The stores that have prices for the customer's CPF. No screen leads here. */
@Component({
  selector: 'vendaro-my-campaigns',
  imports: [
    ButtonComponent,
    HeaderComponent,
    IonContent,
    IonIcon,
    IonSkeletonText,
    LoadFailedComponent,
    TitleCasePipe,
  ],
  templateUrl: './my-campaigns.page.html',
  styles: 'ion-skeleton-text { height: 128px; --border-radius: var(--v-r-card) }',
})
export class MyCampaignsPage {
  /**
   * The CPF is kept before the stores are asked for. Once the groups are there, openCampaign thus
   * sends the same CPF that they were read for. A failed profile read ends in the same toast as a
   * failed campaign read.
   */
  protected readonly groups = campaignRead(async () => {
    const { cpf } = await this.userService.getProfile();
    this.cpf = cpf;
    return this.campaignsService.getMarketsWithCampaign(cpf);
  }, 'Não foi possível consultar suas campanhas no momento, tente mais tarde.');

  /**
   * Undefined until the profile has been read.
   */
  private cpf?: string | null;

  constructor(
    private readonly campaignsService: CampaignsService,
    private readonly userService: UserService,
    protected readonly navController: NavController,
  ) {}

  protected async openCampaign(marketId: number): Promise<void> {
    await this.navController.navigateForward('/tabs/profile/campaign-detail', {
      queryParams: { marketId, client: this.cpf },
    });
  }
}
