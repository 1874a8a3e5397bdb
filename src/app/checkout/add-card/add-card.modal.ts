import { Component, computed, DestroyRef, input, type OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { FormValidators } from '../../account/form-validators';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureOf } from '../../shell/core/http-failure';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { waitedFor } from '../../shell/core/waited-for';
import { FormComponent } from '../../shell/form/form.component';
import type { FormFieldDescriptor } from '../../shell/form/form.model';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { cardFailedText, type NewVoucher } from '../payment.model';
import { PaymentService } from '../payment.service';
import { VrService } from '../vr.service';
import {
  creditCardOf,
  formatVrData,
  isValidExpiry,
  type TypedCard,
  validateCardNumberVR,
} from './card-rules';

addIcons({ closeOutline });

/** "add-card": the server refused a credit card without calling it invalid, perhaps for being one too many. */
type AddCardAction = 'dismiss' | 'add-card';

const invalidCardText = 'Cartão inválido.';
const unconfirmedCardText = 'Não sabemos se o cartão foi adicionado. Confira seus cartões.';

const fields: FormFieldDescriptor[] = [
  {
    name: 'card_number',
    display: 'Número do cartão',
    type: 'card',
    inputmode: 'numeric',
    autocomplete: 'cc-number',
  },
  { name: 'holder', display: 'Nome impresso no cartão', type: 'text', autocomplete: 'cc-name' },
  { name: 'cvv', display: 'CVV', type: 'text', inputmode: 'numeric', placeholder: 'cvv' },
  {
    name: 'expiration_date',
    display: 'Validade',
    type: 'expiration',
    inputmode: 'numeric',
    placeholder: 'MM/AA',
    autocomplete: 'cc-exp',
  },
  { name: 'nickname', display: 'Digite um apelido', type: 'nickname' },
  { name: 'card_document', display: 'CPF/CNPJ do titular do cartão', type: 'card_document' },
  { name: 'default', display: 'Definir como cartão padrão', type: 'toggle' },
].map((field) => ({ placeholder: field.display, control: field.name, ...field }));

const flags = [
  { file: 'visa', name: 'Visa' },
  { file: 'master', name: 'Master' },
  { file: 'elo', name: 'Elo' },
  { file: 'american', name: 'Amex' },
  { file: 'hypercard', name: 'Hiper' },
  { file: 'diners', name: 'Diners' },
  { file: 'jcb', name: 'JCB' },
  { file: 'quelvi', name: 'Quelvi' },
];

/** Saves a credit card or a VR card among the customer's methods. */
@Component({
  selector: 'orvo-profile-payment-modal',
  imports: [ButtonComponent, FormComponent, HeaderComponent, IonContent, IonIcon],
  templateUrl: './add-card.modal.html',
  styleUrl: './add-card.modal.scss',
})
export class AddCardModal implements OnInit {
  readonly paymentType = input.required<'credit-card' | 'vr-card'>();

  private readonly isVr = computed(() => this.paymentType() !== 'credit-card');
  protected readonly flags = flags;
  protected readonly fields = computed(() => fields.filter(({ name }) => name !== 'cvv' || this.isVr()));
  protected readonly form = this.formBuilder.group({
    holder: ['', Validators.required],
    card_number: ['', Validators.required],
    expiration_date: ['', [Validators.required, validExpiry]],
    nickname: [''],
    cvv: [''],
    card_document: ['', [Validators.required, FormValidators.ValidDocument]],
    default: [false],
  });
  protected readonly typed = toSignal(this.form.valueChanges);
  protected readonly saving = oneAtATime();

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly paymentService: PaymentService,
    private readonly vrs: VrService,
    private readonly loading: LoadingService,
    private readonly alertsService: AlertsService,
    private readonly modalController: ModalController,
    private readonly life: DestroyRef,
  ) {}

  /** However it closes, the opener reads the saved methods again. */
  static open(
    modals: ModalController,
    paymentType: 'credit-card' | 'vr-card',
  ): Promise<AddCardAction | undefined> {
    return openModal(modals, {
      component: AddCardModal,
      componentProps: { paymentType },
      cssClass: 'modal-full-screen',
    });
  }

  ngOnInit(): void {
    if (this.isVr()) this.form.controls.cvv.addValidators(Validators.required);
    this.form.controls.cvv.updateValueAndValidity();
  }

  protected onSubmit(): Promise<void> {
    const card = this.form.getRawValue();
    return this.saving.run(() => (this.isVr() ? this.saveVrCard(card) : this.saveCreditCard(card)));
  }

  protected async close(action: AddCardAction = 'dismiss'): Promise<void> {
    await this.modalController.dismiss(action);
  }

  private async saveCreditCard(card: TypedCard): Promise<void> {
    try {
      await this.loading.untilAnswered(() => this.paymentService.add(creditCardOf(card)), 'Aguarde');
      await this.endAdded();
    } catch (reason) {
      const failure = failureOf(reason);
      if (isAnswerLost(failure)) return this.leaveUnconfirmed();
      // The card hasn't reached the server: the form stays as it was typed, for another tap.
      if (failure.status === 0) return this.tell(cardFailedText);
      const isInvalid = Object.keys(failure.body ?? {})[0] === 'non_field_errors';
      const isOtherRefusal = !isInvalid && [400, 500].includes(failure.status);
      this.tell(isInvalid ? invalidCardText : (failure.detail ?? cardFailedText));
      await this.close(isOtherRefusal ? 'add-card' : 'dismiss');
    }
  }

  private async saveVrCard(card: TypedCard): Promise<void> {
    const refusal = validateCardNumberVR(card.card_number);
    if (refusal) return this.tell(refusal);
    const progress = { isCaptured: false };
    const save = async () => {
      // The capture gives up before the overlay does: no card is saved after the customer was told of a failure.
      const voucher = await waitedFor(this.capture(card), 20_000);
      progress.isCaptured = true;
      await this.paymentService.add(voucher);
    };
    try {
      await this.loading.untilAnswered(save, 'Aguarde');
      await this.endAdded();
    } catch (reason) {
      const failure = failureOf(reason);
      const isLost = isAnswerLost(failure);
      if (progress.isCaptured && isLost) return this.leaveUnconfirmed();
      const isOddAnswer = progress.isCaptured && failure.status === 0;
      this.tell(isLost || isOddAnswer ? cardFailedText : invalidCardText);
    }
  }

  /** The list under the form shows the new card. Only a customer who has closed the form meanwhile must be told. */
  private async endAdded(): Promise<void> {
    const hasLeft = this.life.destroyed;
    if (hasLeft) void this.alertsService.showToast('Cartão adicionado com sucesso!', 'successToast');
    await this.close();
  }

  /** The opener's list tells whether the card is there; another tap in this form could save it twice. */
  private leaveUnconfirmed(): Promise<void> {
    this.tell(unconfirmedCardText);
    return this.close();
  }

  /** What the commerce server may know of a VR card. */
  private async capture(card: TypedCard): Promise<NewVoucher> {
    const { cartao_token_id: token } = await this.vrs.createCardToken(formatVrData(card));
    const { ultimos4_digitos, bin } = await this.vrs.getCard(token);
    return {
      card_number: `**** **** **** ${ultimos4_digitos}`,
      token,
      bin_number: bin,
      default: card.default,
      brand: 'Vr',
      provider: 'vr',
      is_vr: true,
      nickname: card.nickname,
    };
  }

  private tell(message: string): void {
    void this.alertsService.showToast(message, 'errorToast');
  }
}

function validExpiry({ value }: AbstractControl<string>) {
  return !value || isValidExpiry(value) ? null : { expirationDate: 'Data de expiração é inválida.' };
}
