import { ScreenRecordingService } from './screen-recording.service';

it('has the recorder drop whatever an address holds that is not known to be harmless', () => {
  const recorder = new ScreenRecordingService();
  void recorder.start('/tabs/menu');
  const { clarity } = globalThis as { clarity?: { q: unknown[][] } };
  recorder.prepareFor('/tabs/profile/add-address-maps?telaAtual=checkout&marketId=101');
  expect(clarity?.q).toEqual([]);

  recorder.prepareFor('/tabs/profile/confirm-location?telaAtual=checkout&lat=-2.5&lng=-44.3');
  recorder.prepareFor('/tabs/profile/confirm-location?telaAtual=checkout&lat=-2.6&lng=-44.2');
  recorder.prepareFor('/tabs/market/pages-of-tomorrow?street=Rua%20das%20Mangueiras&lat=-2.5');
  expect(clarity?.q).toEqual([
    ['stop'],
    ['start', { drop: ['lat', 'lng'] }],
    ['stop'],
    ['start', { drop: ['lat', 'lng', 'street'] }],
  ]);
});
