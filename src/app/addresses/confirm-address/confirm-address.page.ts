import { Component, type OnInit, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { checkmarkCircle, closeOutline } from 'ionicons/icons';
import { map } from 'rxjs';
import { UserService } from '../../account/user.service';
import { MapsService } from '../../device/maps.service';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import type { Address, LocationDiscount } from '../../location/location.model';
import { stateUfTable } from '../../location/state-uf-table';
import { AlertsService } from '../../shell/core/alerts.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ToastService } from '../../shell/core/toast.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { roadOf } from '../address-road';
import { padEndCep } from '../pad-end-cep';
import { placeSummary } from '../place-summary';
import { refusalText } from '../refusal-text';
import { WayBackService } from './way-back.service';

addIcons({ checkmarkCircle, closeOutline });

const text = (...validators: (typeof Validators.required)[]) =>
  new FormControl('', { nonNullable: true, validators });

/** The last page of a new or edited address: the customer completes and saves it. */
@Component({
  selector: 'vendaro-confirm-address',
  imports: [
    ButtonComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    IonInput,
    IonToggle,
    ReactiveFormsModule,
  ],
  templateUrl: './confirm-address.page.html',
  styleUrl: './confirm-address.page.scss',
})
export class ConfirmAddressPage implements OnInit {
  protected readonly form = new FormGroup({
    address: text(Validators.required),
    neighboorhood: text(Validators.required),
    number: text(Validators.required),
    city: text(Validators.required),
    state: text(Validators.required),
    complement: text(),
    nickname: text(Validators.required),
    postalCode: text(),
    default: new FormControl(false, { nonNullable: true }),
  });
  protected readonly chips = ['Casa', 'Trabalho', 'Outro'];
  protected readonly favorito = signal('');
  /** What the customer can't change here. */
  protected readonly known = signal({ number: false, city: false, state: false });
  protected readonly buttonDisbled = signal(true);
  /** On until the address to edit is read: what isn't known can't be changed. */
  protected readonly unread = signal(!!this.route.snapshot.queryParams['addressId']);
  protected readonly saving = signal(false);
  protected readonly showMessageSuccess = signal(false);

  private readonly ownNickname = viewChild<IonInput>('ownNickname');
  private readonly newUser = toSignal(this.userService.newUser$.pipe(map((event) => !!event?.newUser)));
  private readonly query = this.route.snapshot.queryParams as Record<string, string | undefined>;
  private readonly addressId = this.query['addressId'];
  private readonly road = roadOf(this.query);
  private readonly pin: [number, number] = [Number(this.query['lat']), Number(this.query['lng'])];
  /** Saved already: another tap only leads on. */
  private added?: Address;

  constructor(
    private readonly route: ActivatedRoute,
    private readonly addressService: AddressService,
    private readonly locationService: CurrentLocationService,
    private readonly userService: UserService,
    private readonly maps: MapsService,
    private readonly wayBack: WayBackService,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {
    const { neighboorhood, nickname } = this.form.controls;
    neighboorhood.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe((district) => this.buttonDisbled.set(!district.trim()));
    nickname.valueChanges.pipe(takeUntilDestroyed()).subscribe((name) => this.buttonDisbled.set(!name));
  }

  ngOnInit(): void {
    const read = () => (this.addressId ? this.readAddress(this.addressId) : this.readPlace());
    void this.loading.during(read, 'Carregando dados...');
  }

  protected selectFavorito(nickname: string): void {
    const own = nickname === 'Outro';
    this.favorito.set(nickname);
    this.form.controls.nickname.setValue(own ? '' : nickname);
    if (own) setTimeout(() => void this.ownNickname()?.setFocus());
  }

  protected missing(name: 'address' | 'neighboorhood' | 'city'): boolean {
    const { invalid, touched } = this.form.controls[name];
    return invalid && touched;
  }

  protected closeKeyboard(enter: Event): void {
    enter.preventDefault();
    (enter.target as HTMLElement).blur();
  }

  protected async save(): Promise<void> {
    if (this.saving() || this.unread() || this.buttonDisbled()) return;
    this.saving.set(true);
    try {
      await (this.addressId ? this.edit(this.addressId) : this.saveAddress());
    } finally {
      this.saving.set(false);
    }
  }

  private async edit(addressId: string): Promise<void> {
    const { complement, nickname, default: isDefault } = this.form.getRawValue();
    const changes = {
      number: this.query['selectedNumber'],
      complement,
      coordinates: this.pin,
      default: isDefault,
      nickname,
    };
    try {
      await this.loading.during(() => this.addressService.update(addressId, changes), 'Editando Endereço...');
    } catch (failure) {
      return this.alertsService.showToast(refusalText(failure, 'editar'));
    }
    await this.wayBack.afterEditing(addressId, this.road);
  }

  private async saveAddress(): Promise<void> {
    this.added ??= await this.add();
    if (!this.added) return;
    const { telaAtual } = this.road;
    if (this.newUser() && (telaAtual === 'endereco' || telaAtual === 'novoUsuario')) {
      await this.openMessageSuccess(3000);
      const queryParams = { phoneNotVerified: true };
      await this.navController.navigateForward(['/tabs/profile/detail'], { queryParams });
      return;
    }
    void this.toast.customToast('successToast', 'Endereço cadastrado com sucesso!', 'top', 3000);
    await this.wayBack.afterAdding(this.added, this.road).catch(logFailure('Way back'));
  }

  /** Undefined when the customer left the discounts without an answer, or the server refused the address. */
  private async add(): Promise<Address | undefined> {
    const adding = 'Adicionando Endereço...';
    const discounts = await this.loading.during(() => this.findDiscounts(), adding);
    let discount: LocationDiscount['id'] | undefined;
    if (discounts.length) {
      const { LocationDiscountModal } =
        await import('../../location/location-discount/location-discount.modal');
      const answer = await LocationDiscountModal.open(this.modalController, discounts);
      if (!answer) return undefined;
      discount = answer.discountSelected;
    }
    const { address, neighboorhood, number, state, postalCode, ...typed } = this.form.getRawValue();
    const created = {
      ...typed,
      state: stateUfTable[state],
      street: address,
      number: number === 'S/N' || !number ? null : number,
      district: neighboorhood,
      zipcode: postalCode,
      coordinates: this.pin,
      location_discount: discount,
    };
    try {
      return await this.loading.during(() => this.addressService.add(created), adding);
    } catch (failure) {
      await this.alertsService.showToast(refusalText(failure, 'adicionar'));
      return undefined;
    }
  }

  /** An address is worth more than its discount: a failed question doesn't hold it up. */
  private async findDiscounts(): Promise<LocationDiscount[]> {
    try {
      const discounts = await this.addressService.checkForLocationDiscount(...this.pin);
      return Array.isArray(discounts) ? discounts : [];
    } catch (reason) {
      logFailure('Location discounts')(reason);
      return [];
    }
  }

  private async openMessageSuccess(milliseconds: number): Promise<void> {
    this.showMessageSuccess.set(true);
    await new Promise((resolve) => setTimeout(resolve, milliseconds));
    this.showMessageSuccess.set(false);
  }

  private async readAddress(addressId: string): Promise<void> {
    const { results } = await this.addressService.get().catch(() => ({ results: [] as Address[] }));
    const stored = results.find(({ id }) => String(id) === addressId);
    if (!stored) {
      return this.alertsService.showToast('Houve problemas com sua conexão, tente novamente mais tarde.');
    }
    this.unread.set(false);
    const nickname = stored.nickname ?? '';
    this.favorito.set(['Casa', 'Trabalho'].includes(nickname) ? nickname : 'Outro');
    this.known.set({ number: true, city: true, state: true });
    this.fill({
      address: stored.street,
      // Without a new number the server keeps the one it has.
      number: this.query['selectedNumber'] ?? stored.number ?? 'S/N',
      complement: stored.complement ?? '',
      nickname,
      neighboorhood: stored.district,
      city: stored.city,
      state: stored.state,
      postalCode: stored.zipcode,
      default: stored.default,
    });
  }

  private async readPlace(): Promise<void> {
    const { place_id, selectedNumber = 'S/N' } = this.query;
    const place = place_id && (await this.maps.placeDetails(place_id).catch(logFailure('Place')));
    if (!place) return this.alertsService.showToast('Erro ao buscar endereço');
    const summary = placeSummary(place, { shortState: true });
    const { streetName = '', neighboorhood = '', city = '', state = '' } = summary;
    this.known.set({ number: true, city: !!city, state: !!state });
    this.fill({
      address: streetName,
      number: selectedNumber,
      postalCode: padEndCep(summary.postalCode ?? (await this.findPostalCode())),
      neighboorhood,
      city,
      state,
    });
  }

  private async findPostalCode(): Promise<string | null | undefined> {
    const chosen = { lat: Number(this.query['initLat']), lng: Number(this.query['initLng']) };
    const [street] = await this.locationService.getIosGeocodeLocation(chosen);
    return street?.postalCode;
  }

  private fill(values: Partial<ReturnType<typeof this.form.getRawValue>>): void {
    this.form.patchValue(values, { emitEvent: false });
    this.buttonDisbled.set(!values.neighboorhood?.trim());
  }
}
