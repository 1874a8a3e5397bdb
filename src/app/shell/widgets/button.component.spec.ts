import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ButtonComponent } from './button.component';

@Component({
  imports: [ButtonComponent],
  template: `<vendaro-button action="Pagar" [disabled]="disabled()" [loading]="loading()" (click)="pay()" />`,
})
class CheckoutPage {
  readonly disabled = signal(false);
  readonly loading = signal(false);
  readonly pay = vi.fn();
}

it('takes taps only while it is neither disabled nor at work', async () => {
  const page = TestBed.createComponent(CheckoutPage);
  const tap = async () => {
    await page.whenStable();
    (page.nativeElement as HTMLElement).querySelector<HTMLElement>('vendaro-button')?.click();
    return page.componentInstance.pay.mock.calls.length;
  };
  expect(await tap()).toBe(1);
  page.componentInstance.disabled.set(true);
  expect(await tap()).toBe(1);
  page.componentInstance.disabled.set(false);
  page.componentInstance.loading.set(true);
  expect(await tap()).toBe(1);
  page.componentInstance.loading.set(false);
  expect(await tap()).toBe(2);
});
