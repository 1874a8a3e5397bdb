import { ScreenRecordingService } from './screen-recording.service';

/** A recorder that notes its calls, and a way through the app's addresses. */
function recorded() {
  const recorder = new ScreenRecordingService();
  void recorder.start('/tabs/menu');
  const { clarity } = globalThis as { clarity?: { q: unknown[][] } };
  const visit = (address: string) => {
    recorder.prepareFor(address);
    recorder.goOnAt(address);
  };
  return { recorder, visit, calls: clarity?.q };
}

it('has the recorder drop whatever an address holds that is not known to be harmless', () => {
  const { visit, calls } = recorded();
  visit('/tabs/profile/add-address-maps?telaAtual=checkout&marketId=101');
  expect(calls).toEqual([]);

  visit('/tabs/profile/confirm-location?telaAtual=checkout&lat=-2.5&lng=-44.3');
  visit('/tabs/profile/confirm-location?telaAtual=checkout&lat=-2.6&lng=-44.2');
  visit('/tabs/market/pages-of-tomorrow?street=Rua%20das%20Mangueiras&lat=-2.5');
  expect(calls).toEqual([
    ['stop'],
    ['start', { drop: ['lat', 'lng'] }],
    ['stop'],
    ['start', { drop: ['lat', 'lng', 'street'] }],
  ]);
});

it('records nothing while the path holds a name', () => {
  const { recorder, visit, calls } = recorded();
  const thanks = '/tabs/market/checkout/checkout-success/101/5036/Marina/true';
  visit(thanks);
  visit(`${thanks}?orderId=5036`);
  // On the way out, the page still has the address with the name.
  recorder.prepareFor('/tabs/orders');
  expect(calls).toEqual([['stop']]);
  recorder.goOnAt('/tabs/orders');
  expect(calls).toEqual([['stop'], ['start', { drop: ['orderId'] }]]);
});
