import { Component, computed, effect, ElementRef, input, linkedSignal, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';
import { withNext } from '../../account/next-page';
import type { User } from '../../account/user.model';
import { returnsTo } from '../../device/page-entries';
import { failureText } from '../../shell/core/failure-text';
import { isOld } from '../../shell/core/is-old';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { isAwaited, valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { CounterComponent } from '../counter.component';
import { BirthdayHandOverService } from './birthday-hand-over.service';
import { BirthDayVendaroService } from './birthday-vendaro.service';

/** The birthday programme on the home tab. Whenever another person signs in, all but the campaign is read again. */
@Component({
  selector: 'app-birthday-vendaro',
  imports: [CounterComponent, IonToggle],
  templateUrl: './birthday-vendaro.component.html',
  styleUrl: './birthday-vendaro.component.scss',
})
export class BirthdayVendaroComponent {
  /** Null for a visitor; undefined while it isn't known who uses the app. */
  readonly user = input<User | null>();

  protected readonly birthdayBorcelo = resource({
    loader: () => waitedFor(this.birthDayVendaroService.verifyCampaignActive()),
  });
  protected readonly campaign = computed(() => valueOf(this.birthdayBorcelo) ?? null);
  /** Null for a visitor, like `user`. */
  private readonly userId = computed(() => (this.user() === null ? null : this.user()?.id));
  /** The customer who can take part. Nobody while no campaign is known to run. */
  private readonly participant = computed(() =>
    this.birthdayBorcelo.hasValue() ? this.userId() : undefined,
  );
  private readonly acceptance = resource({
    params: this.userId,
    loader: () => waitedFor(this.birthDayVendaroService.verifyRegulament()).catch(logFailure('Regulation')),
  });
  protected readonly lists = resource({
    params: () => {
      const hasAccepted = this.acceptance.value()?.terms_accepted || this.acceptedHere();
      return hasAccepted ? (this.participant() ?? undefined) : undefined;
    },
    loader: async () => {
      this.listsReadAt = Date.now();
      return {
        numberLook: await waitedFor(this.birthDayVendaroService.listNumbersLooks(1)),
        voucher: await waitedFor(this.birthDayVendaroService.listVoucher(0)),
      };
    },
  });
  private listsReadAt = 0;
  /** The customer has accepted the regulation since the card was opened. */
  private readonly acceptedHere = linkedSignal({ source: this.userId, computation: () => false });
  protected readonly accepting = oneAtATime();

  /** Campaign and acceptance are read. Until then nobody is asked to accept what he may have accepted already. */
  protected readonly known = computed(
    () => !this.birthdayBorcelo.isLoading() && !this.acceptance.isLoading(),
  );
  protected readonly isRegulament = computed(
    () => !!this.acceptance.value()?.terms_accepted || this.acceptedHere() || this.accepting.busy(),
  );
  /** Missing until both lists are read. */
  protected readonly firstPages = computed(() => valueOf(this.lists));
  protected readonly isAwaited = isAwaited;

  constructor(
    private readonly birthDayVendaroService: BirthDayVendaroService,
    private readonly birthdayHandOver: BirthdayHandOverService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    host: ElementRef<HTMLElement>,
  ) {
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (isOld(this.listsReadAt)) this.lists.reload();
      });
    effect(() => {
      if (this.participant()) birthDayVendaroService.registerUser().catch(logFailure('Draw registration'));
    });
  }

  protected async signIn(): Promise<void> {
    await this.navController.navigateRoot('/auth/login', withNext('/tabs/menu'));
  }

  protected async register(): Promise<void> {
    await this.navController.navigateForward('/auth/confirmModal', withNext('/tabs/menu'));
  }

  protected accept(toggle: IonToggle): Promise<void> {
    return this.accepting.run(async () => {
      try {
        await this.loading.untilAnswered(() => this.birthDayVendaroService.acceptedRegulament(true));
        this.acceptedHere.set(true);
      } catch (reason) {
        toggle.checked = false;
        void this.toast.customToast('errorToast', failureText(reason));
      }
    });
  }

  protected async openRegulament(): Promise<void> {
    const { RegulamentModal } = await import('./sheets/regulament.modal');
    await RegulamentModal.open(this.modalController);
  }

  protected async openDraw(): Promise<void> {
    this.birthdayHandOver.handOver({ backgroudBirthday: this.campaign()?.image_background });
    await this.navController.navigateForward('/birthday-vendaro');
  }
}
