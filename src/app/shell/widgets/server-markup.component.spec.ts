import { TestBed } from '@angular/core/testing';
import { ServerMarkupComponent } from './server-markup.component';

async function shown(markup: string): Promise<HTMLElement> {
  const fixture = TestBed.createComponent(ServerMarkupComponent);
  fixture.componentRef.setInput('markup', markup);
  await fixture.whenStable();
  return fixture.nativeElement as HTMLElement;
}

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());
afterEach(() => vi.restoreAllMocks());

it('keeps the formatting and nothing that runs', async () => {
  const element = await shown('<b onclick="steal()">8h</b><script>steal()</script><iframe src="/"></iframe>');
  expect(element.innerHTML).toBe('<b>8h</b>');
});

it('leaves words that only look like a handler', async () => {
  const markup = '<p title="compra online=sim">Pedido online=10</p>';
  expect((await shown(markup)).innerHTML).toBe(markup);
});

it.each([
  { address: 'https://loja.example/horarios', opened: ['https://loja.example/horarios'] },
  { address: '/tabs/profile/delete-user', opened: [] },
  { address: '', opened: [] },
  { address: 'javascript:steal()', opened: [] },
])('a link to "$address" leaves the app in its place', async ({ address, opened }) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const element = await shown(`<a href="${address}"><b>Veja</b></a>`);
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true });
  element.querySelector('b')?.dispatchEvent(tap);
  expect(tap.defaultPrevented).toBe(true);
  expect(open.mock.calls.map(([url]) => url)).toEqual(opened);
});
