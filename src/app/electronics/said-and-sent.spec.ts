import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { shopping } from '../../testing/test-shop';
import { type Change, changesOf } from '../../testing/unsaid-answers';
import { checked, type Review } from '../checkout/confirmation';
import { PurchaseService } from '../checkout/purchase.service';
import type { HttpTransportService, TransportResponse } from '../device/http-transport.service';
import { ModalController } from '../shell/core/modal-controller';
import { CheckoutDoverService } from './checkout-dover.service';
import { packagePayment } from './package-rules';
import { LineOffers } from './step-one/line-offers';
import { PackagePayments } from './step-three/package-payments';
import { StepThreeComponent } from './step-three/step-three.component';

/** What may change without a word. */
const exceptions = [
  // The server has its records back as it gave them.
  /(payment-method|delivery_data\.(quote|content\.items)).* is sent/,
  // A package is known by its goods and its seller, which are said.
  /split\.0\.id is sent/,
  // He has chosen fewer instalments than it allows.
  /installments.* is sent/,
  // An address that was shown stays, by its id.
  /shipping-address.*\.(id|default) /,
  // A pick-up doesn't go to his address, and its store is known.
  /^pickup .*\.(coordinates\.0|sku) /,
];

interface AnsweredField {
  /** Method and path of the question, and the field's own path. */
  name: string;
  question: string;
  change: Change;
}

/** The servers give each answer again as they gave it first, but for the `changed` field. */
function repeatedAnswers(transport: HttpTransportService) {
  const answers = new Map<string, { question: string; answer: TransportResponse }>();
  const server = { changed: undefined as AnsweredField | undefined, fields };
  const ask = transport.send.bind(transport);
  vi.spyOn(transport, 'send').mockImplementation(async (request) => {
    const question = `${request.method} ${new URL(request.url).pathname}`;
    const key = JSON.stringify([question, request.params, request.body]);
    const answer = answers.get(key)?.answer ?? (await ask(request));
    answers.set(key, { question, answer });
    if (question !== server.changed?.question) return answer;
    const record = { whole: JSON.parse(answer.data) as unknown };
    server.changed.change(record);
    return { ...answer, data: JSON.stringify(record.whole) };
  });
  return server;

  function fields(): AnsweredField[] {
    return [...answers.values()].flatMap(({ question, answer }) =>
      [...changesOf(JSON.parse(answer.data))].map(([path, change]) => ({
        name: question + path,
        question,
        change,
      })),
    );
  }
}

it.each([
  { way: 'delivery', payment: 'card' },
  { way: 'pickup', payment: 'pix' },
] as const)('a $way is paid by $payment', async ({ way, payment }) => {
  TestBed.configureTestingModule({
    providers: [ModalController, NavController].map((provide) => ({ provide, useValue: {} })),
  });
  const { world, transport, cartService } = await shopping('marina', 110);
  const line = { market: 110, item: 136, from: 401, quantity: 2, deliveryType: way, additionals: [3] };
  const { id } = world.putInCart('marina', line);
  const server = repeatedAnswers(transport);
  const visit = TestBed.inject(CheckoutDoverService);
  const payments = TestBed.inject(PackagePayments);
  const place = vi.spyOn(TestBed.inject(PurchaseService), 'place').mockResolvedValue({ outcome: 'told' });
  const checkout = vi.spyOn(cartService, 'checkout').mockResolvedValue(1);
  const step = TestBed.createComponent(StepThreeComponent);

  /** The review of a new visit at the confirming tap; undefined where there is nothing to confirm. */
  async function reviewed(changed?: AnsweredField): Promise<Review<unknown> | undefined> {
    server.changed = changed;
    visit.begin('110', String(id));
    await TestBed.inject(LineOffers).open();
    await payments.open();
    const choice = visit.payments().find(({ type }) => type === payment);
    const [entry] = visit.packages();
    if (!entry) return undefined;
    payments.updatePayments(entry, packagePayment(entry, choice, { installments: 3, cvv: '123' }));
    place.mockClear();
    await payments.doCheckout(entry);
    return place.mock.lastCall?.[0].review;
  }

  async function stateOf(review?: Review<unknown>) {
    checkout.mockClear();
    await review?.confirm()?.send();
    step.detectChanges();
    const { textContent: drawn } = step.nativeElement as HTMLElement;
    return { drawn, sent: JSON.stringify(checkout.mock.lastCall) };
  }

  const usual = await stateOf(await reviewed());
  expect(usual.sent).toContain(payment);
  const faults = [];
  for (const field of server.fields()) {
    const other = await stateOf(await reviewed(field));
    const unlike = (['drawn', 'sent'] as const).filter((part) => other[part] !== usual[part]);
    if (unlike.length === 0) continue;
    const review = (await reviewed())!;
    const confirmed = review.confirm()!;
    server.changed = field;
    if ('send' in (await checked(confirmed, review)))
      faults.push(...unlike.map((part) => `${way} ${field.name} is ${part}, but not said or not read again`));
  }
  expect(faults.filter((fault) => !exceptions.some((exception) => exception.test(fault)))).toEqual([]);
});
