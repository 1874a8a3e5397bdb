import { Component, resource, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { HiddenBalanceComponent } from '../../shell/widgets/hidden-balance.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { BankDataComponent } from '../bank-data/bank-data.component';
import { PartnerReadService } from '../partner-read.service';
import type { PartnerSale, PartnerStatementEntry } from '../partner.model';
import { PartnerService } from '../partner.service';
import { AreaSellerComponent } from './area-seller.component';
import { SaleCardComponent } from './sale-card.component';
import { StatementComponent } from './statement.component';

/**
 * A partner's balance, commissions, sales and bank account. Any other customer is offered the programme. A partner who
 * still waits for approval sees the header alone. No screen leads here.
 */
@Component({
  selector: 'vendaro-page-seller',
  imports: [
    AreaSellerComponent,
    BankDataComponent,
    HeaderComponent,
    HiddenBalanceComponent,
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
    SaleCardComponent,
    StatementComponent,
  ],
  templateUrl: './page-seller.page.html',
  styleUrl: './page-seller.page.scss',
})
export class PageSellerPage {
  // Each of these is undefined until it has been read, and stays as it is when a later read fails.
  protected readonly profile = signal<Partial<User> | undefined>(undefined);
  protected readonly searchExtract = signal<PartnerStatementEntry[] | undefined>(undefined);
  protected readonly historySeller = signal<PartnerSale[] | undefined>(undefined);
  protected readonly balance = signal<number | undefined>(undefined);
  protected readonly reading = resource({ loader: () => this.readInTurn() });

  protected readonly tabs = [
    { id: 'carteira', picture: 'carteiraSeller.svg', above: 'Minha', name: 'carteira' },
    { id: 'dados', picture: 'dadosSeller.svg', above: 'Meus', name: 'dados bancários' },
  ];
  protected readonly tab = signal('carteira');
  /** Whether the balance is shown or hidden. */
  protected readonly valor = signal(false);

  constructor(
    private readonly userService: UserService,
    private readonly partnerService: PartnerService,
    private readonly reads: PartnerReadService,
  ) {}

  /** Each has a limit of its own: on a slow line, all four together may take longer than one may. */
  private async readInTurn(): Promise<void> {
    this.profile.set(await this.reads.read(() => this.userService.getProfile()));
    this.searchExtract.set(await this.reads.read(() => this.partnerService.extractSeller()));
    this.historySeller.set(await this.reads.read(() => this.partnerService.historySeller()));
    this.balance.set((await this.reads.read(() => this.partnerService.balanceSeller())).balance);
  }
}
