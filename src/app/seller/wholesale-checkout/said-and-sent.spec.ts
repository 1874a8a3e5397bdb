import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { readsIn, unsaidAnswers } from '../../../testing/unsaid-answers';
import { UserService } from '../../account/user.service';
import { PurchaseService } from '../../checkout/purchase.service';
import { ModalController } from '../../shell/core/modal-controller';
import { StepThreeComponent as SaleReview } from '../checkout-sales-force/step-three.component';
import { CheckoutSalesForceService } from '../checkout-sales-force/checkout-sales-force.service';
import { StepThreeComponent as PurchaseReview } from '../checkout-sales-force-customer/step-three.component';
import { CheckoutSalesforceCustomerService } from '../checkout-sales-force-customer/checkout-salesforce-customer.service';
import { paymentKinds } from './payment-kinds';
import { WholesaleCheckout } from './wholesale-checkout';

type Shop = Awaited<ReturnType<typeof shopping>>;
const until = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), 15_000);

/** What may change without a word. */
const exceptions = [
  // Whatever it holds by now, it is known by its id.
  /\.id is sent/,
  // A centre delivers to the address of the company's record, which no server is asked for.
  /^addressesRead\.0\.default is sent/,
];

/** `tap` confirms the order, as far as the purchase service. */
async function faultsOf(shop: Shop, service: object, screen: Type<unknown>, tap: () => Promise<unknown>) {
  const checkout = TestBed.inject(WholesaleCheckout);
  // For whom he buys, and in which centre, was settled when he entered it.
  const reads = readsIn([checkout, service]).filter(([name]) => name !== 'reading');
  const settled = () => until(() => reads.every(([, read]) => !read.isLoading()));
  await settled();
  const place = vi.spyOn(TestBed.inject(PurchaseService), 'place');
  place.mockResolvedValue({ outcome: 'told' });
  await tap();
  const { review } = place.mock.calls[0][0];
  const orders = (['checkout', 'salesForceSellerCheckout', 'salesForceSellerCheckoutCartLink'] as const).map(
    (name) => vi.spyOn(shop.cartService, name).mockReturnValue(new Promise<never>(() => undefined)),
  );
  const page = TestBed.createComponent(screen);
  const faults = await unsaidAnswers({
    reads,
    draws: () => {
      page.detectChanges();
      return `${(page.nativeElement as HTMLElement).textContent} ${checkout.totals().display_total}`;
    },
    says: () => review.confirm()?.says,
    sends: () => {
      void review.confirm()?.send();
      return orders.map((order) => order.mock.lastCall);
    },
    settled,
    readAgain: () => review.readAgain(),
  });
  return faults.filter((fault) => !exceptions.some((exception) => exception.test(fault)));
}

async function atTheReview(name: string, customerId: number): Promise<Shop> {
  const services = [WholesaleCheckout, CheckoutSalesForceService, CheckoutSalesforceCustomerService];
  TestBed.configureTestingModule({ providers: [...services, { provide: ModalController, useValue: {} }] });
  const shop = await shopping(name, 301);
  const { document } = shop.world.customers.find(({ id }) => id === customerId)!;
  if (name === 'renata') await shop.buyFor(customerId);
  const { id } = shop.world.putInCart(name, { market: 301, item: 1, quantity: 2, document });
  const checkout = TestBed.inject(WholesaleCheckout);
  checkout.open({ marketId: '301', cartId: String(id) });
  await until(() => checkout.state() === 'ready' && checkout.taxes.hasValue());
  return shop;
}

async function firstTerm() {
  const { market, cart } = TestBed.inject(WholesaleCheckout).basis();
  const read = TestBed.inject(UserService).getSalesForceDeadlines(
    market.external_code ?? '',
    cart.products_lines_ids,
  );
  return (await read)[0];
}

it.each(paymentKinds)('a salesperson sells by $type', async (kind) => {
  const shop = await atTheReview('renata', 601);
  const sale = TestBed.inject(CheckoutSalesForceService);
  sale.startPayment();
  sale.paymentSelected.set(kind);
  sale.selectedDeadline.set(await firstTerm());
  const tap = () => sale.sell(() => Promise.resolve(undefined));
  expect(await faultsOf(shop, sale, SaleReview, tap)).toEqual([]);
});

it.each(paymentKinds)('a company buys by $type', async (kind) => {
  const shop = await atTheReview('davi', 606);
  const order = TestBed.inject(CheckoutSalesforceCustomerService);
  await until(() => order.selectedCreditCard());
  order.installmentFormData.set({ cvv: '123', installment: 3, valid: true });
  order.paymentSelected.set(kind);
  order.selectedDeadline.set(await firstTerm());
  const tap = () => order.buy(() => Promise.resolve(undefined));
  expect(await faultsOf(shop, order, PurchaseReview, tap)).toEqual([]);
});
