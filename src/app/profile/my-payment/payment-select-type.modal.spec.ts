/*
 * Renders the sheet with and without the checkout flag and compares the texts of its buttons with
 * the expected kinds.
 */
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../shell/core/modal-controller';
import { PaymentSelectTypeModal } from './payment-select-type.modal';

it.each([
  { isCheckout: false, offered: ['Cartão de Crédito', 'VR Benefícios'] },
  { isCheckout: true, offered: ['VR Benefícios'] },
])('in a checkout $isCheckout: offers $offered', ({ isCheckout, offered }) => {
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: {} }] });
  const modal = TestBed.createComponent(PaymentSelectTypeModal);
  // Has to precede the first detectChanges, which renders the options.
  modal.componentRef.setInput('isCheckout', isCheckout);
  modal.detectChanges();
  const options = (modal.nativeElement as HTMLElement).querySelectorAll('.v-pick');
  expect(Array.from(options, ({ textContent }) => textContent.trim())).toEqual(offered);
});
