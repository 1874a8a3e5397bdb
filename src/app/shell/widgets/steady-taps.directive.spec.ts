import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SteadyTapsDirective } from './steady-taps.directive';

@Component({
  selector: 'app-host',
  imports: [SteadyTapsDirective],
  template: '<div [appSteadyTaps]="buttons()"></div>',
})
class HostComponent {
  readonly buttons = signal<string[] | undefined>(undefined);
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each([
  { change: 'another comes before them', lists: [['c', 'a', 'b']], ignores: true },
  { change: 'others take their place after a wait', lists: [undefined, ['c']], ignores: true },
  { change: 'another comes after them', lists: [['a', 'b', 'c']], ignores: false },
  { change: 'they are read again', lists: [undefined, ['a', 'b']], ignores: false },
])('ignores taps for a moment when $change: $ignores', async ({ lists, ignores }) => {
  const { componentInstance, nativeElement } = TestBed.createComponent(HostComponent);
  const area = (nativeElement as HTMLElement).querySelector('div')!;
  for (const list of [undefined, ['a', 'b'], ...lists]) {
    expect(area.style.pointerEvents).toBe('');
    componentInstance.buttons.set(list);
    await vi.advanceTimersByTimeAsync(20);
  }
  expect(area.style.pointerEvents).toBe(ignores ? 'none' : '');
  await vi.advanceTimersByTimeAsync(400);
  expect(area.style.pointerEvents).toBe('');
});
