import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ModalController } from '../../shell/core/modal-controller';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import { ProfileQrcodeModal } from './profile-qrcode.modal';

it.each([
  { document: '100.200.301-69', code: '10020030169' },
  { document: null, code: undefined },
])('the till reads $code for the CPF $document', ({ document, code }) => {
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: {} }] });
  const modal = TestBed.createComponent(ProfileQrcodeModal);
  modal.componentRef.setInput('name', 'Marina Teles');
  modal.componentRef.setInput('document', document);
  modal.detectChanges();
  const drawn = modal.debugElement.queryAll(By.directive(QrCodeComponent)).at(0);
  expect(drawn?.injector.get(QrCodeComponent).data()).toBe(code);
});
