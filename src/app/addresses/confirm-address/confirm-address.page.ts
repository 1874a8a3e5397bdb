/*
 * Fills a form with what is known of an address, lets the customer complete it and saves it. The
 * query parameters choose the path: with an `addressId` the stored address is read and updated,
 * without one the chosen place is read and a new address is added. `values` loads, an effect
 * copies the result into the form, and `canSave` decides whether `save` goes on to `edit` or
 * `saveAddress`. After a save the customer is led on only while he is still on this page.
 */
import {
  Component,
  computed,
  effect,
  resource,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeOutline } from 'ionicons/icons';
import { map } from 'rxjs';
import { UserService } from '../../account/user.service';
import { MapsService } from '../../device/maps.service';
import { sleep } from '../../device/sleep';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { ufOf } from '../../location/uf-of';
import { AlertsService } from '../../shell/core/alerts.service';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { waitedFor } from '../../shell/core/waited-for';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { flag, text } from '../../shell/form/controls';
import { FieldComponent, showWrongFields } from '../../shell/form/field/field.component';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { roadOf } from '../address-road';
import { padEndCep } from '../pad-end-cep';
import { placeSummary } from '../place-summary';
import { connectionTrouble, refusalText } from '../refusal-text';
import { type Added, AddressAdder } from './address-adder';
import { WayBackService } from './way-back.service';

addIcons({ checkmarkCircle, closeOutline });

/**
 * Each key is optional in a form group's value, so a loader can return just the fields it knows.
 */
type Values = ConfirmAddressPage['form']['value'];

/** The last page of a new or edited address: the customer completes and saves it. */
@Component({
  selector: 'vendaro-confirm-address',
  imports: [
    ButtonComponent,
    FieldComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonSkeletonText,
    IonToggle,
    LoadFailedComponent,
    ReactiveFormsModule,
  ],
  providers: [AddressAdder],
  templateUrl: './confirm-address.page.html',
  styleUrl: './confirm-address.page.scss',
})
export class ConfirmAddressPage {
  /**
   * The validators mark fields as wrong; `canSave` doesn't ask for the validity of the whole
   * group.
   */
  protected readonly form = new FormGroup({
    street: text(Validators.required),
    district: text(Validators.required),
    number: text(Validators.required),
    city: text(Validators.required),
    state: text(Validators.required),
    complement: text(),
    nickname: text(Validators.required),
    zipcode: text(),
    default: flag(),
  });
  protected readonly chips = ['Casa', 'Trabalho', 'Outro'];
  protected readonly chosenChip = signal('');
  /** What the form begins with: the address to edit, or the chosen place. */
  protected readonly values = resource({ loader: () => this.readValues() });
  protected readonly known = computed<Values>(() => valueOf(this.values) ?? {});
  /** Of the district and the nickname, the one that changed last is empty. */
  private readonly incomplete = signal(true);
  /** A stored address can only be changed once it has been read. */
  protected readonly canSave = computed(
    () => !this.incomplete() && (!this.addressId || this.values.hasValue()),
  );
  protected readonly saving = oneAtATime();
  protected readonly showMessageSuccess = signal(false);

  private readonly fields = viewChildren(FieldComponent);
  private readonly ownNickname = viewChild<FieldComponent>('ownNickname');
  /**
   * Undefined until `newUser$` has emitted, which `mustVerifyPhone` takes for a no.
   */
  private readonly newUser = toSignal(this.userService.newUser$.pipe(map((event) => !!event?.newUser)));
  /**
   * A snapshot from when the page was built. It must stay above the fields that read it, as
   * initializers run in order.
   */
  private readonly query = this.route.snapshot.queryParams as Record<string, string | undefined>;
  /** The stored address that the customer edits; undefined for a new one. */
  protected readonly addressId = this.query['addressId'];
  private readonly road = roadOf(this.query);
  /**
   * Latitude comes first. Both parameters have to be in the query, since `Number(undefined)` is
   * NaN.
   */
  private readonly pin: [number, number] = [Number(this.query['lat']), Number(this.query['lng'])];

  constructor(
    private readonly route: ActivatedRoute,
    private readonly addressService: AddressService,
    private readonly locationService: CurrentLocationService,
    private readonly userService: UserService,
    private readonly maps: MapsService,
    private readonly adder: AddressAdder,
    private readonly wayBack: WayBackService,
    private readonly navController: NavController,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {
    const { district, nickname } = this.form.controls;
    // A district of spaces counts as empty, as its name is trimmed before the test.
    district.valueChanges.pipe(takeUntilDestroyed()).subscribe((name) => this.incomplete.set(!name.trim()));
    nickname.valueChanges.pipe(takeUntilDestroyed()).subscribe((name) => this.incomplete.set(!name));
    // The effect depends on `values` alone. Were the filling tracked too, signals read on the way
    // could run it again and write over what the customer has typed.
    effect(() => {
      if (this.values.hasValue()) untracked(() => this.fill(this.known()));
    });
    // After a failed load a stored address can't be saved, while a new one can, since `canSave`
    // asks for loaded values only when there is an `addressId`.
    effect(() => {
      if (!this.values.error()) return;
      void alertsService.showToast(this.addressId ? connectionTrouble : 'Erro ao buscar endereço');
    });
  }

  protected chooseChip(nickname: string): void {
    const own = nickname === 'Outro';
    this.chosenChip.set(nickname);
    // The reset emits a value change, so `incomplete` follows: "Casa" sets it to false, while
    // "Outro" empties the nickname and sets it to true until one is typed.
    this.form.controls.nickname.reset(own ? '' : nickname);
    // Waits a turn, so that the field for an own nickname can be rendered before it gets the
    // focus.
    if (own) setTimeout(() => this.ownNickname()?.focus());
  }

  protected closeKeyboard(enter: Event): void {
    // Keeps Enter from its default action, such as submitting the form; losing the focus is what
    // closes the keyboard.
    enter.preventDefault();
    (enter.target as HTMLElement).blur();
  }

  protected async save(): Promise<void> {
    if (!this.canSave()) return;
    const { addressId } = this;
    await this.saving.run(() => (addressId ? this.edit(addressId) : this.saveAddress()));
  }

  private async edit(addressId: string): Promise<void> {
    // Taken before the first wait, so that it can tell afterwards whether the customer is still on
    // this page.
    const isHere = pageOfTap(this.router);
    const { complement, nickname, default: isDefault } = this.form.getRawValue();
    // Street, district, city, state and postal code aren't sent. The number comes from the query,
    // not from the form, so the "S/N" that the form shows goes out as null.
    const changes = {
      number: this.query['selectedNumber'] ?? null,
      complement,
      coordinates: this.pin,
      default: isDefault,
      nickname,
    };
    try {
      const update = () => this.addressService.update(addressId, changes);
      await this.loading.untilAnswered(update, 'Editando Endereço...');
    } catch (failure) {
      return this.alertsService.showToast(refusalText(failure, 'editar'));
    }
    if (isHere()) {
      // The change is saved by now, so a failure on the way back is only logged and must not be
      // told as a refused edit.
      try {
        // The page that asked for the address shows what has changed.
        await this.wayBack.afterEditing(addressId, this.road);
        return;
      } catch (reason) {
        logFailure('Way back')(reason);
      }
    }
    // Reached when the customer has left the page or the way back failed; after a successful way
    // back no toast is shown.
    void this.toast.customToast('successToast', 'Endereço editado com sucesso!', 'top', 3000);
  }

  private async saveAddress(): Promise<void> {
    const isHere = pageOfTap(this.router);
    const values = this.form.getRawValue();
    // "S/N" is the text that `readPlace` puts in for a missing number: it is sent as null, while
    // "12" is sent as it is.
    const hasNumber = !!values.number && values.number !== 'S/N';
    let added: Added | undefined;
    try {
      // Once this has succeeded, another tap gets the same result back, so the steps below can run
      // again without adding a second address.
      added = await this.adder.addOnce({
        ...values,
        state: ufOf(values.state),
        number: hasNumber ? values.number : null,
        coordinates: this.pin,
      });
    } catch (reason) {
      // A lost answer says nothing about the fields, so they are marked only for other failures.
      if (!isAnswerLost(reason)) showWrongFields(this.fields());
      return this.alertsService.showToast(refusalText(reason, 'adicionar'));
    }
    // The customer closed the question about discounts: nothing was sent, and he stays on the form
    // without a message.
    if (!added) return;
    // The order matters: the user is looked up only if the customer is still here.
    if (isHere() && (await this.mustVerifyPhone())) {
      await this.openMessageSuccess(3000);
      // Asked again, because he may have left during the three seconds of the message.
      if (!isHere()) return;
      const queryParams = { phoneNotVerified: true };
      await this.navController.navigateForward(['/tabs/profile/detail'], { queryParams });
      return;
    }
    void this.toast.customToast('successToast', 'Endereço cadastrado com sucesso!', 'top', 3000);
    // A customer who has left this page meanwhile stays where he is.
    if (!isHere()) return;
    // The success has already been told, so a failure here is only logged.
    await this.wayBack.afterAdding(added.address, this.road).catch(logFailure('Way back'));
  }

  /** For a new customer, whose registration goes on with the address and then with the phone. */
  private async mustVerifyPhone(): Promise<boolean> {
    const { telaAtual } = this.road;
    const isRegistering = this.newUser() && (telaAtual === 'endereco' || telaAtual === 'novoUsuario');
    if (!isRegistering) return false;
    const user = await this.userService.getCurrentUser();
    // A user that can't be found counts as not verified, and is led to the phone as well.
    return !user?.phone_verified;
  }

  private async openMessageSuccess(milliseconds: number): Promise<void> {
    this.showMessageSuccess.set(true);
    await sleep(milliseconds);
    this.showMessageSuccess.set(false);
  }

  private readValues(): Promise<Values> {
    return waitedFor(this.addressId ? this.readAddress(this.addressId) : this.readPlace());
  }

  private async readAddress(addressId: string): Promise<Values> {
    // The id from the URL is text, so the stored id is turned into text for the comparison: 42
    // matches "42".
    const stored = (await this.addressService.get()).results.find(({ id }) => String(id) === addressId);
    // Throwing puts `values` into its error state, which shows the toast and keeps `canSave`
    // false; an empty result would pass for a loaded address.
    if (!stored) throw new Error('The list lacks the address to edit');
    // The number of the query replaces the stored one. A null nickname becomes an empty text,
    // which `fill` shows as "Outro".
    return {
      ...stored,
      number: this.query['selectedNumber'] ?? 'S/N',
      complement: stored.complement ?? '',
      nickname: stored.nickname ?? '',
    };
  }

  private async readPlace(): Promise<Values> {
    const placeId = this.query['place_id'];
    // Who has only pointed at the map types the rest.
    if (!placeId) return {};
    const summary = placeSummary(await this.maps.placeDetails(placeId), { shortState: true });
    // There is no nickname here, so `fill` leaves the chips as they are.
    return {
      street: summary.streetName ?? '',
      number: this.query['selectedNumber'] ?? 'S/N',
      district: summary.neighboorhood ?? '',
      city: summary.city ?? '',
      state: summary.state ?? '',
      zipcode: padEndCep(summary.postalCode ?? (await this.findPostalCode())),
    };
  }

  /** For a place without a postal code: that of the street at the point that the customer chose first. */
  private async findPostalCode(): Promise<string | null | undefined> {
    // Not `lat` and `lng`, which are the pin's: the customer may have moved it away from this
    // point.
    const chosen = { lat: Number(this.query['initLat']), lng: Number(this.query['initLng']) };
    const [street] = await this.locationService.getIosGeocodeLocation(chosen);
    return street?.postalCode;
  }

  private fill(values: Values): void {
    const { nickname, district } = values;
    // Keys that are absent leave their controls alone, so an empty object changes nothing; names
    // without a control are ignored.
    this.form.patchValue(values);
    // Comes after the patch, whose value changes have already set `incomplete` through the
    // subscriptions. A stored address starts as complete, a new one according to its district.
    this.incomplete.set(!this.addressId && !district?.trim());
    // "Casa" selects its own chip and "Praia" selects "Outro"; undefined, as for a new place,
    // selects none.
    if (nickname !== undefined) this.chosenChip.set(this.chips.includes(nickname) ? nickname : 'Outro');
  }
}
