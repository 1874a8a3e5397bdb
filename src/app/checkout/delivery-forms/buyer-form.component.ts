import { Component, DestroyRef, effect, input, type OnInit, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, checkmarkCircle } from 'ionicons/icons';
import { documentDigits } from '../../account/document-of';
import { KeyboardService } from '../../device/keyboard.service';
import { failureOf } from '../../shell/core/http-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { waitedFor } from '../../shell/core/waited-for';
import { digitsOf, documentFormat, type FieldFormat, phoneFormat } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { ConsultClientService } from '../consult-client.service';
import { cellphoneMask, contactControls, phoneMessages } from '../contact-form';
import type { OrderDraft } from '../order-draft';

addIcons({ alertCircle, checkmarkCircle });

const cpfFormat: FieldFormat = (text, before) => documentFormat(digitsOf(text).slice(0, 11), before);

/** Whom a seller sells to. A buyer who pays in person is looked up by his CPF first. */
@Component({
  selector: 'app-buyer-form',
  imports: [ButtonEmptyComponent, FieldComponent, IonIcon, LoadFailedComponent],
  templateUrl: './buyer-form.component.html',
  styleUrl: '../step.scss',
  styles: `
    .way {
      flex-wrap: wrap;
      justify-content: flex-end;
      row-gap: 0;
    }
    .way .fact {
      flex-basis: 9rem;
    }
    .cpf app-field {
      flex: 1;
    }
    .cpf ion-icon {
      color: var(--v-green-text);
      font-size: 24px;
    }
  `,
  host: { class: 'v-stack' },
})
export class BuyerFormComponent implements OnInit {
  readonly order = input.required<OrderDraft>();
  readonly validChange = output<boolean>();
  readonly switchPayment = output();

  protected readonly formats = { phone: phoneFormat, cpf: cpfFormat };
  protected readonly sellerFormGroup = new FormGroup({
    ...contactControls(),
    cpf: new FormControl('', { nonNullable: true, validators: Validators.minLength(8) }),
  });
  protected readonly phoneMessages = phoneMessages;
  protected readonly consulting = oneAtATime();
  /** How the look-up of the CPF in the field has ended. */
  protected readonly lookup = signal<'known' | 'unknown' | 'unanswered' | undefined>(undefined);

  constructor(
    protected readonly keyboard: KeyboardService,
    private readonly consultClientService: ConsultClientService,
    private readonly destroyRef: DestroyRef,
  ) {
    const { cellphone } = this.sellerFormGroup.controls;
    const { validator } = cellphone;
    cellphone.setValidators((control) =>
      this.isRegisteredLandline(cellphone.value) ? null : validator!(control),
    );
    // Another way to pay may ask more of the phone.
    effect(() => {
      this.order().paymentPickup();
      untracked(() => cellphone.updateValueAndValidity());
    });
  }

  ngOnInit(): void {
    const order = this.order();
    const form = this.sellerFormGroup;
    const { cellphone, email, cpf } = order.contact();
    form.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      order.changeContact(form.getRawValue());
      this.validChange.emit(form.valid);
    });
    form.setValue({ cellphone: cellphoneMask(cellphone), email, cpf });
    // What the customer's record lacks holds the sale back, so it is marked at once.
    if (order.selectedTypePayment()) form.markAllAsTouched();
    if (order.registeredPhone()) this.lookup.set('known');
    // A field tells of a change before its form does, so the order still holds the former CPF here.
    form.controls.cpf.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((typed) => {
      if (cpfFormat(typed, '') !== cpfFormat(order.contact().cpf, '')) this.forgetBuyer();
    });
  }

  protected async consultClient(): Promise<void> {
    const { cpf, cellphone } = this.sellerFormGroup.controls;
    await this.consulting.run(async () => {
      const asked = cpf.value;
      const isStillAsked = () => cpf.value === asked && !this.destroyRef.destroyed;
      try {
        const { ddd, phone } = await waitedFor(
          this.consultClientService.getConsultClient(documentDigits(asked)),
        );
        if (!isStillAsked()) return;
        const registered = cellphoneMask(`${ddd ?? ''}${phone ?? ''}`);
        this.order().setRegisteredPhone(registered);
        cellphone.setValue(registered);
        cellphone.markAsTouched();
        this.lookup.set('known');
      } catch (reason) {
        if (!isStillAsked()) return;
        const isUnknown = failureOf(reason).isFinal;
        this.forgetBuyer();
        // What was typed after an unanswered look-up stays when the next one fails as well.
        if (isUnknown) cellphone.reset();
        this.lookup.set(isUnknown ? 'unknown' : 'unanswered');
      }
    });
  }

  /** The group may know a buyer by ten digits. That will do for who pays in person; a link needs a cellphone. */
  private isRegisteredLandline(phone: string): boolean {
    const order = this.order();
    const isKnown = order.paymentPickup() === 'pickup' && phone === order.registeredPhone();
    return isKnown && digitsOf(phone).length === 10;
  }

  /** What was found out about one CPF says nothing of another. */
  private forgetBuyer(): void {
    if (this.lookup() === 'known') this.sellerFormGroup.controls.cellphone.reset();
    this.order().setRegisteredPhone('');
    this.lookup.set(undefined);
  }
}
