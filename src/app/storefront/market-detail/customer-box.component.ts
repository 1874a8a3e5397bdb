import { Component, computed, input, type OnInit, signal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { CartService } from '../../cart/cart.service';
import { BuyerService } from '../../markets/buyer.service';
import { CustomerCreditService } from '../../markets/customer-credit.service';
import type { Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { storedBalance } from '../../markets/stored-balance';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';

/** For whom a salesperson buys, and how much that customer may still spend. */
@Component({
  selector: 'app-customer-box',
  imports: [NumberToBRLPipe],
  template: `
    @let customer = this.customer();
    @if (customer && (balance() || changed())) {
      <div class="box v-row">
        <img src="/assets/imgs/icons/icon-home.svg" alt="" width="24" height="24" />
        <div class="who" data-clarity-mask="true">
          <b>{{ customer.fantasy_name || customer.name }}</b>
          @if (balance(); as balance) {
            <div class="v-small">
              Saldo disponível
              @if (hasBalance()) {
                <b class="amount v-num">R$ {{ balance.tolerance_limit | numberToBRL }}</b>
              } @else {
                <b>Cliente sem limite</b>
              }
            </div>
          }
        </div>
        <button type="button" class="v-link" (click)="callCustomerModal()">Trocar cliente</button>
      </div>
    }
  `,
  styles: `
    .box {
      flex-wrap: wrap;
      row-gap: 0;
      margin-block: var(--v-1) var(--v-2);
      padding: var(--v-2) var(--v-3);
      border-radius: var(--v-r-control);
      background: var(--v-blue-soft);
    }
    .who {
      flex: 1 1 9rem;
    }
    .amount {
      white-space: nowrap;
    }
  `,
})
export class CustomerBoxComponent implements OnInit {
  readonly market = input.required<Market>();

  protected readonly customer = computed(() => {
    const { customer, singleSale } = this.buyerService.buyer();
    return singleSale ? null : customer;
  });
  protected readonly balance = storedBalance();
  protected readonly hasBalance = computed(() => this.userService.hasBalance(this.balance()));
  /** Who chose a customer here can choose again, also when that one's credit can't be read. */
  protected readonly changed = signal(false);

  constructor(
    private readonly buyerService: BuyerService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly customerCredit: CustomerCreditService,
    private readonly modalController: ModalController,
  ) {}

  ngOnInit(): void {
    void this.functionMarketCustomer();
  }

  protected async callCustomerModal(): Promise<void> {
    const { CustomerPickerModal } = await import('../../seller/customer-picker/customer-picker.modal');
    const choice = await CustomerPickerModal.open(this.modalController);
    if (!choice || choice.action === 'dismiss') return;
    this.changed.set(true);
    this.userService.removeBalanceStorage();
    if (choice.action === 'venda avulsa') {
      void this.marketService.setStorageVendaAvulsa();
      this.userService.removeCustomerStorage();
    }
    this.cartService.cartLoad().catch(logFailure('Carts'));
    if (choice.action === 'customer_selected') {
      await this.customerCredit.getCustomerBalance(this.market(), choice.customer, 'Carregando...');
    }
  }

  private async functionMarketCustomer(): Promise<void> {
    const { customer } = await this.buyerService.current();
    if (customer) await this.customerCredit.getCustomerBalance(this.market(), customer);
  }
}
