/*
 * Runs the order service against a simulated shop and changes that shop between loading and
 * buying. Each test starts from a card payment in three instalments at the review step, alters a
 * price, address, cart or payment limit, and then checks what is posted and which step the
 * customer ends up in.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../../testing/test-shop';
import { PurchaseService } from '../../checkout/purchase.service';
import { LoadingService } from '../../shell/core/loading.service';
import { WholesaleCheckout } from '../wholesale-checkout/wholesale-checkout';
import { CheckoutSalesforceCustomerService } from './checkout-salesforce-customer.service';

const until = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), 15_000);

/** Two bags of rice for R$ 55,80, about to be paid by card in three instalments. */
async function inThreeInstallments() {
  const shop = await shopping('davi', 301);
  // This local name hides the global document, which is why buy() below has to go through
  // globalThis.
  const { document } = shop.world.customers.find(({ id }) => id === 606)!;
  const { id: cartId } = shop.world.putInCart('davi', { market: 301, item: 1, quantity: 2, document });
  // Provides the services in an injector of their own, much as the page does, so each test gets
  // fresh state. The loading service is replaced by one that simply runs the work.
  const page = createEnvironmentInjector(
    [
      { provide: LoadingService, useValue: { during: (work: () => unknown) => work() } },
      PurchaseService,
      WholesaleCheckout,
      CheckoutSalesforceCustomerService,
    ],
    TestBed.inject(EnvironmentInjector),
  );
  // Destroys the services even when the test fails.
  onTestFinished(() => page.destroy());
  const checkout = page.get(WholesaleCheckout);
  const order = page.get(CheckoutSalesforceCustomerService);
  checkout.open({ marketId: '301', cartId: String(cartId) });
  await until(
    () => checkout.state() === 'ready' && checkout.taxes.hasValue() && order.installmentsRead.hasValue(),
  );
  // The form may be filled only once the card has settled: installmentFormData resets to an empty
  // code whenever the visit or the card's id changes, so an earlier entry would be lost.
  await until(() => order.selectedCreditCard());
  order.installmentFormData.set({ cvv: '123', installment: 3, valid: true });
  checkout.step.set(3);
  const buy = () => order.buy(() => Promise.resolve(globalThis.document.body));
  const posts = () => shop.servers.receivedAt('POST', '*/checkout/').map(({ body }) => body);
  return { ...shop, cartId, checkout, order, buy, posts };
}

it('falls back to the instalments that a lowered price still allows, and says so first', async () => {
  const { world, customToast, checkout, buy, posts } = await inThreeInstallments();
  // Two bags at 20 make 40 instead of 55.80.
  world.item(1).price = 20;
  await buy();
  expect(customToast.mock.lastCall?.[1]).toContain('O total do pedido mudou para R$ 40,00');
  expect(checkout.step()).toBe(3);
  // Counts what the first tap may have posted, so that the check below sees the second tap alone.
  const refused = posts().length;

  await buy();
  // Three instalments were chosen, but the service takes the smaller of that number and the
  // store's current limit, which gives 1 here.
  expect(posts().slice(refused)).toMatchObject([{ payments: [{ amount: 40, installments: 1 }] }]);
  expect(world.ordersOf('davi')[0]).toMatchObject({ payed_amount: 40 });
});

it('shows the credit that the last sale has left, however late it is read', async () => {
  const { visits, servers, checkout } = await inThreeInstallments();
  const balance = { tolerance_limit: 12.3, user_active: 1 };
  servers.answerNext({ path: '*/boleto/user_balance/*', status: 200, body: balance });
  // Deliberately not awaited: the balance may arrive at any time within the limit of until().
  void visits.endSale(visits.buyer());
  await until(() => checkout.balance()?.tolerance_limit === 12.3);
});

it('orders to the address that replaced the known one on another phone', async () => {
  const { world, buy, posts } = await inThreeInstallments();
  const [address] = world.person('davi').addresses;
  // The id changes on the server after the page has read the addresses, so the order can carry 62
  // only if they are read again.
  address.id = 62;
  await buy();
  expect(posts()).toMatchObject([{ shipping_address: 62 }]);
  expect(world.ordersOf('davi')[0]).toMatchObject({ payed_amount: 55.8 });
});

it('sees that the cart was emptied on another phone', async () => {
  const { cartService, customToast, cartId, checkout, buy } = await inThreeInstallments();
  await cartService.clear(cartId);
  await buy();
  // An emptied cart closes the checkout without a message.
  expect(checkout.state()).toBe('closed');
  expect(customToast).not.toHaveBeenCalled();
});

it('asks for another payment where the goods can no longer be paid by card', async () => {
  const { servers, customToast, checkout, order, buy, posts } = await inThreeInstallments();
  // Without a 'cielo' entry the limit counts as 0, so min(3, 0) leaves no instalments and
  // payment() becomes undefined. The customer therefore lands in step 2 with nothing posted.
  servers.answerNext({ path: '*/installments/', status: 200, body: { pix: 1 } });
  // Fakes the date alone; real timers keep running, so waiting and requests still work.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.setSystemTime(Date.now() + 61_000);
  await buy();

  expect(customToast.mock.lastCall?.[1]).toContain('O pedido mudou');
  expect([checkout.step(), order.payment(), posts()]).toEqual([2, undefined, []]);
});
