import { Component, computed, input, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { map } from 'rxjs';
import { isRefusal } from '../../shell/core/is-refusal';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { GenericService } from '../generic.service';

interface CouponQuestion {
  cartID: number;
  /** Digits only. */
  document: string;
  /** The opener hears of each request: it may change the cart after the sheet was closed, or without an answer. */
  follow: (request: Promise<unknown>) => Promise<unknown>;
}

/** Takes a coupon's code, and closes once the server has put it on the cart. */
@Component({
  selector: 'app-discount-coupon',
  imports: [ButtonComponent, FieldComponent, SheetComponent],
  template: `
    <app-sheet heading="Adicionar código de desconto">
      <div class="v-stack">
        <app-field
          stacked
          label="Cupom"
          placeholder="SEUCUPOM"
          [control]="coupon"
          upperCase
          [messages]="messages()"
          (keydown.enter)="continueModal()"
        />
        <vendaro-button
          action="Adicionar"
          [disabled]="!isWorthSending()"
          [loading]="sending.busy()"
          (click)="continueModal()"
        />
      </div>
    </app-sheet>
  `,
})
export class DiscountCouponModal {
  readonly cartID = input.required<number>();
  readonly document = input.required<string>();
  readonly follow = input.required<CouponQuestion['follow']>();

  protected readonly coupon = new FormControl('', { nonNullable: true });
  protected readonly sending = oneAtATime();
  /** As the field shows it. */
  private readonly code = toSignal(this.coupon.valueChanges.pipe(map((typed) => typed.toUpperCase())), {
    initialValue: '',
  });
  private readonly failure = signal<{ code: string; isRefused: boolean } | undefined>(undefined);
  private readonly failureOfCode = computed(() =>
    this.failure()?.code === this.code() ? this.failure() : undefined,
  );
  protected readonly isWorthSending = computed(() => !!this.code() && !this.failureOfCode()?.isRefused);
  protected readonly messages = computed(() => {
    const failure = this.failureOfCode();
    if (!failure) return [];
    return failure.isRefused
      ? ['O código do cupom é inválido.']
      : ['Houve problemas com sua conexão, tente novamente mais tarde.'];
  });
  private readonly field = viewChild.required(FieldComponent);

  constructor(
    private readonly genericService: GenericService,
    private readonly modalController: ModalController,
  ) {}

  /** The accepted code, or undefined when the customer closes the sheet. */
  static open(modals: ModalController, question: CouponQuestion): Promise<{ coupon: string } | undefined> {
    const componentProps = { ...question };
    return openModal(modals, {
      component: DiscountCouponModal,
      componentProps,
      cssClass: 'modal-add-coupon',
    });
  }

  ionViewDidEnter(): void {
    this.field().focus();
  }

  protected async continueModal(): Promise<void> {
    if (!this.isWorthSending()) return;
    await this.sending.run(async () => {
      const code = this.code();
      const body = { cupom_id: code, document: this.document() };
      this.failure.set(undefined);
      try {
        await this.follow()(this.genericService.validateCoupon(this.cartID(), body));
      } catch (reason) {
        logFailure('Erro ao validar o cupom:')(reason);
        const isRefused = isRefusal(reason);
        this.failure.set({ code, isRefused });
        if (isRefused && code === this.code()) this.coupon.setErrors({ refused: true });
        this.coupon.markAsTouched();
        return;
      }
      await this.modalController.dismiss({ coupon: code });
    });
  }
}
