import { Component, computed, input, viewChild } from '@angular/core';
import { FileService } from '../../device/file.service';
import { logFailure } from '../../shell/core/log-failure';
import type { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { digitsOf } from '../../shell/form/field-format';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { QrCodeComponent } from '../../shell/widgets/qr-code.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** No screen opens it yet: the customer's CPF as a QR code, to be shown at a store's till. */
@Component({
  selector: 'app-profile-qrcode-modal',
  imports: [ButtonEmptyComponent, QrCodeComponent, SheetComponent],
  template: `
    <app-sheet [heading]="name()">
      <div class="v-stack">
        @if (digits()) {
          <app-qr-code [data]="digits()" />
          <p class="v-muted">Basta apresentar seu QR Code no<br />caixa no momento da compra.</p>
          <vendaro-button-empty action="Baixar Qrcode" [loading]="saving.busy()" (click)="saveAsImage()" />
        } @else {
          <p class="v-muted">Sua conta não tem um CPF.</p>
        }
      </div>
    </app-sheet>
  `,
  styles: 'p { text-align: center }',
})
export class ProfileQrcodeModal {
  readonly name = input.required<string>();
  readonly document = input.required<string | null>();

  protected readonly digits = computed(() => digitsOf(this.document()));
  protected readonly saving = oneAtATime();
  private readonly code = viewChild(QrCodeComponent);

  constructor(private readonly files: FileService) {}

  static open(modals: ModalController, name: string, document: string | null): Promise<void> {
    return openModal(modals, {
      component: ProfileQrcodeModal,
      componentProps: { name, document },
      backdropDismiss: false,
      cssClass: 'modal-profile-qrcode',
    });
  }

  protected async saveAsImage(): Promise<void> {
    const image = this.code()?.image;
    if (!image?.hasValue()) return;
    await this.saving.run(() =>
      this.files.savePicture(image.value(), 'qrcode.png').catch(logFailure('QR code')),
    );
  }
}
