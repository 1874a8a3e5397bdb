import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { checkoutOfCart } from '../../testing/checkout-of-cart';
import { shopping } from '../../testing/test-shop';
import { readsIn, unsaidAnswers } from '../../testing/unsaid-answers';
import { UserService } from '../account/user.service';
import { HapticsService } from '../device/haptics.service';
import { ModalController } from '../shell/core/modal-controller';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { OrderDraft } from './order-draft';
import { checkoutRequest, partnerSaleRequest, salesForceSaleRequest } from './order-requests';
import { RevisionComponent } from './revision/revision.component';
import { CustomerAddresses } from './salesperson/customer-addresses';
import { SalesforceRevisionComponent } from './salesperson/salesforce-revision.component';

type Shop = Awaited<ReturnType<typeof shopping>>;
const until = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), 15_000);

/** What may change without a word. */
const exceptions = [
  // Whatever it holds by now, it is known by its id.
  /\.id is sent/,
  // The server has its record back as it gave it.
  /^savedRead\.0\.(brand|is_vr|default|token) is sent/,
  /^read\.0\..* is sent/,
  // All that they tell of is paid at once.
  /^installmentsRead\.(pix|boleto_borcelo) is sent/,
  // A pick-up costs nothing, and a split order names its own fees.
  /^freeShippingRead\..* is sent/,
  // For whom somebody sells, and in what kind of store, was settled when he entered it.
  /^basisRead\.buyer\./,
  /^marketRead\.(id|is_salesforce_flow) is /,
];

async function faultsOf(
  shop: Shop,
  cart: { id: number; market: number },
  choose: (order: OrderDraft) => unknown,
  screen: Type<RevisionComponent | SalesforceRevisionComponent>,
  requestOf: (order: OrderDraft) => unknown,
): Promise<string[]> {
  const { page, order } = checkoutOfCart(cart.market, cart.id);
  const { reads, payment } = order;
  const all = readsIn([reads, payment, order, page.get(CustomerAddresses)]);
  const isQuiet = () => all.every(([, read]) => !read.isLoading());
  const settled = () => until(() => reads.state() === 'ready' && order.isSettled() && isQuiet());
  await settled();
  await choose(order);
  await settled();

  const review = TestBed.createComponent(screen);
  review.componentRef.setInput('order', order);
  const { ListCartModal } = await import('../cart/list-cart/list-cart.modal');
  const list = TestBed.createComponent(ListCartModal);
  list.componentRef.setInput('marketId', cart.market);
  list.componentRef.setInput('items', order.cart().items);
  const draws = () => {
    list.componentRef.setInput('items', order.cart().items);
    return [review, list].map((part) => {
      part.detectChanges();
      return (part.nativeElement as HTMLElement).textContent;
    });
  };
  draws();
  // A partner's commission shows on demand.
  (review.nativeElement as HTMLElement)
    .querySelector<HTMLElement>('[aria-label="Mostrar comissão"]')
    ?.click();
  expect(draws().join()).toContain(numberToBRL(order.says()!.total));
  const faults = await unsaidAnswers({
    reads: all,
    draws: () => draws().join(),
    says: () => order.says(),
    sends: () => requestOf(order),
    settled,
    readAgain: () => order.readAgain(),
  });
  return faults.filter((fault) => !exceptions.some((exception) => exception.test(fault)));
}

beforeEach(() =>
  TestBed.configureTestingModule({
    providers: [ModalController, NavController, HapticsService].map((provide) => ({ provide, useValue: {} })),
  }),
);

const hours = { delivery_starts_at: '10:00', delivery_ends_at: '12:00', notHavehourPreference: false };

it.each([
  { market: 101, type: 'delivery', kind: 'credit-card' },
  { market: 101, type: 'pickup', kind: 'voucher' },
  { market: 102, type: 'delivery', kind: 'pix', usesWallet: true },
] as const)(
  'a customer of store $market pays his $type by $kind',
  async ({ market, type, kind, ...other }) => {
    const shop = await shopping('marina', market);
    Object.assign(shop.world.person('marina').wallet, shop.world.person('tereza').wallet);
    // In the second store, fresh goods come by themselves.
    const fresh = shop.world.items.find(({ item }) => shop.world.product(market * 1000 + item)?.main === 3);
    const [{ id }] = [20, fresh!.item].map((item) =>
      shop.world.putInCart('marina', { market, item, quantity: 2 }),
    );
    shop.world.carts.find((cart) => cart.id === id)!.coupon = 'BEMVINDO10';
    const choose = (order: OrderDraft) => {
      const { payment } = order;
      order.chooseDeliveryType(type);
      payment.selectTypePayment(kind);
      const method = payment.chosenMethods()[kind];
      if (method && kind !== 'pix') payment.chooseMethod(kind, method);
      payment.useCashback('usesWallet' in other);
      payment.chooseInstallments(2, '123');
      order.chooseWindow(hours);
      order.answerInvoice(false);
    };
    expect(await faultsOf(shop, { id, market }, choose, RevisionComponent, checkoutRequest)).toEqual([]);
  },
);

it.each(['link', 'pickup'] as const)('a partner sells by %s', async (way) => {
  const shop = await shopping();
  shop.world.person('marina').user.c2c_seller = true;
  await shop.storage.set('socinda', { c2c_enabled: true });
  const { id } = shop.world.putInCart('marina', { market: 101, item: 20, quantity: 2 });
  const choose = (order: OrderDraft) => {
    order.sell(way);
    order.changeContact({ cellphone: '(98) 90000-0312' });
  };
  const cart = { id, market: 101 };
  expect(await faultsOf(shop, cart, choose, RevisionComponent, partnerSaleRequest)).toEqual([]);
});

it.each(['boleto', 'link de pagamento'] as const)('a salesperson sells by %s', async (way) => {
  const shop = await shopping('renata', 109);
  const document = await shop.buyFor(shop.world.customers[0].id);
  const cart = { market: 109, item: 33, quantity: 8, document };
  const { id } = shop.world.putInCart('renata', cart);
  const choose = async (order: OrderDraft) => {
    order.chooseSalespersonPayment(way);
    order.chooseWindow(hours);
    const terms = TestBed.inject(UserService).getSalesForceDeadlines(777, order.cart().products_lines_ids);
    order.payment.chooseDeadline((await terms)[0]);
  };
  const review = SalesforceRevisionComponent;
  expect(await faultsOf(shop, { id, market: 109 }, choose, review, salesForceSaleRequest)).toEqual([]);
});
