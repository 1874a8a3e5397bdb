/*
 * Collects a new address for a salesperson's customer, completes it from its postal code and has
 * it added. Each change of the zipcode runs through a mask, and a complete code is looked up to
 * fill street, district, city and state. Saving first turns the typed text into coordinates, then
 * hands the address to the `CustomerAddresses` passed in, and tells the parent once that has
 * worked. Both paths report trouble as toasts, and a lookup that answers while a save runs is
 * dropped.
 */
import { Component, DestroyRef, input, output } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { distinctUntilChanged, map } from 'rxjs';
import { settings } from '../../../settings/settings';
import { BrowserService } from '../../device/browser.service';
import { GeocoderService } from '../../device/geocoder.service';
import { areaLine, streetLine } from '../../location/address-lines';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ToastService, type ToastStyle } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ViaCepService } from '../via-cep.service';
import type { CustomerAddresses } from './customer-addresses';
import { cepMask } from './sale-rules';

/**
 * Being non-nullable, a control that is reset goes back to its starting value, so a rejected
 * zipcode becomes '' and not null.
 */
function required(value: string, ...more: ValidatorFn[]): FormControl<string> {
  return new FormControl(value, { nonNullable: true, validators: [Validators.required, ...more] });
}

/** A new address of a salesperson's customer. */
@Component({
  selector: 'app-customer-address-form',
  imports: [ButtonComponent, FieldComponent],
  templateUrl: './customer-address-form.component.html',
  styles: '.v-link { justify-self: start; margin-block: calc(-1 * var(--v-2)) }',
  host: { class: 'v-stack' },
})
export class CustomerAddressFormComponent {
  readonly addresses = input.required<CustomerAddresses>();
  readonly saved = output();

  /**
   * The zipcode counts as complete at nine characters, its masked form: "65000-101" passes,
   * "65000101" doesn't.
   */
  protected readonly addressFormGroup = new FormGroup({
    zipcode: required('', Validators.minLength(9)),
    street: required(''),
    number: required(''),
    district: required(''),
    city: required(''),
    state: required(''),
    nickname: required('Casa', Validators.maxLength(20)),
  });
  /**
   * Undefined until the form's status first changes, as no initial value is given.
   */
  protected readonly status = toSignal(this.addressFormGroup.statusChanges);
  protected readonly cepMask = cepMask;
  protected readonly saving = oneAtATime();

  constructor(
    private readonly viaCepService: ViaCepService,
    private readonly geocoder: GeocoderService,
    private readonly browser: BrowserService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly destroyRef: DestroyRef,
  ) {
    // Masking comes before the comparison, so "65000101" followed by "65000-101" asks only once.
    // `takeUntilDestroyed` without an argument needs an injection context, which the constructor
    // gives.
    this.addressFormGroup.controls.zipcode.valueChanges
      .pipe(map(cepMask), distinctUntilChanged(), takeUntilDestroyed())
      .subscribe((cep) => {
        if (cep.length === 9) void this.cepHandler(cep);
      });
  }

  protected openViaCep(): Promise<void> {
    return this.browser.openOutside(settings.postalCodeSearchUrl);
  }

  protected save(): Promise<void> {
    return this.saving.run(async () => {
      // Taken once, so the text that is geocoded and the address that is added agree, even if
      // someone types during the wait.
      const values = this.addressFormGroup.getRawValue();
      const waiting = 'adicionando endereço...';
      const point = await this.loading
        .during(() => this.geocoder.forwardGeocode(`${streetLine(values)} - ${areaLine(values)}`), waiting)
        .catch(logFailure('Geocoder'));
      // Without a point there are no coordinates, so nothing is added.
      if (!point) return this.tell('errorToast', 'Erro ao buscar endereço');
      try {
        const coordinates: [number, number] = [point.lat, point.lng];
        const address = { ...values, complement: '', default: false, coordinates };
        await this.loading.untilAnswered(() => this.addresses().add(address), waiting);
      } catch (reason) {
        logFailure("Customer's address")(reason);
        return this.tell('errorToast', failureText(reason, "'Erro ao adicionar o endereço'"));
      }
      // The form may be gone by the time the answer comes, and an output of a destroyed component
      // throws on `emit`. The toast is shown either way.
      if (!this.destroyRef.destroyed) this.saved.emit();
      this.tell('successToast', "'Endereço adicionado com sucesso!!'");
    });
  }

  /** An answer for a former code changes nothing, and none overwrites what was typed since it was asked for. */
  private async cepHandler(cep: string): Promise<void> {
    const { controls } = this.addressFormGroup;
    // Kept to tell, once the answer is here, which fields were changed during the wait.
    const before = this.addressFormGroup.getRawValue();
    const place = await waitedFor(this.viaCepService.getCep(cep)).catch(logFailure('Postal code'));
    if (!place || controls.zipcode.value !== cep || this.saving.busy() || this.destroyRef.destroyed) return;
    if (place.erro) {
      controls.zipcode.reset();
      this.tell(
        'errorToast',
        "'Erro ao buscar endereço pelo CEP, verifique o CEP inserido e tente novamente...'",
      );
      return;
    }
    const found = {
      street: place.logradouro,
      district: place.bairro,
      city: place.localidade,
      state: place.uf,
    };
    // A field still as it was when the code was asked for takes the found value; one changed since
    // stays. What the answer lacks becomes '', so a street from an earlier code doesn't linger
    // beside a new city.
    for (const name of ['street', 'district', 'city', 'state'] as const) {
      if (controls[name].value === before[name]) controls[name].setValue(found[name] ?? '');
    }
    // Set without an event, so that the code written back doesn't run through the lookup above
    // again.
    controls.zipcode.setValue(place.cep ?? cep, { emitEvent: false });
  }

  private tell(style: ToastStyle, text: string): void {
    void this.toast.customToast(style, text, 'top', 3000);
  }
}
