/*
 * Shows a customer the block that fits his partner status and sends his request to join. The block
 * follows the profile that the parent passes in, until a request goes through and moves it to
 * "sent". Failures end in a toast, and the block stays as it was.
 */
import { Component, DestroyRef, input, linkedSignal, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { logoWhatsapp } from 'ionicons/icons';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { ToastService } from '../../shell/core/toast.service';
import { untilHeld } from '../../shell/core/until-held';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { PartnerService } from '../partner.service';

addIcons({ logoWhatsapp });

type Block = 'offer' | 'notice' | 'approved' | 'sent';

/** Offers the partner programme to a customer, takes his request and tells him how it stands. */
@Component({
  selector: 'vendaro-area-seller',
  imports: [ButtonComponent, IonButton, IonIcon],
  templateUrl: './area-seller.component.html',
  styleUrl: './area-seller.component.scss',
})
export class AreaSellerComponent {
  readonly profile = input.required<Partial<User>>();
  /** The profile and the partner's data are being read. */
  readonly reading = input(false);
  /** An approved customer wants to see his area. */
  readonly acessarArea = output();

  /**
   * Linked rather than computed, because `enviarSolicitacao` has to set it while the profile input
   * is still the old one. A new profile derives it afresh: "Aprovado" gives "approved", and a
   * profile without a status gives "offer".
   */
  protected readonly block = linkedSignal<Block>(() => {
    const status = this.profile().c2c_status;
    if (status === 'Aprovado') return 'approved';
    return status === 'Aguardando aprovação' ? 'sent' : 'offer';
  });
  /** "How it works" stands under whichever block is shown. */
  protected readonly funciona = signal(false);
  protected readonly sending = oneAtATime();

  constructor(
    protected readonly supportChat: SupportChatService,
    private readonly partnerService: PartnerService,
    private readonly userService: UserService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly life: DestroyRef,
  ) {}

  protected saibaMais(): void {
    this.funciona.update((shown) => !shown);
  }

  protected enviarSolicitacao(): Promise<void> {
    return this.sending.run(async () => {
      // Caught inside the run, so a failed request doesn't reject the promise that the template's
      // handler gets.
      try {
        const ask = () =>
          this.partnerService.bankRegister({ register_seller: true, c2c_terms_accepted: true });
        // The status that the profile should carry once the request is in. It must be worded
        // exactly as in `block`, or a profile read later would bring the offer back.
        const asked = { c2c_status: 'Aguardando aprovação' } as const;
        await this.loading.untilAnswered(() => untilHeld(ask, asked, () => this.userService.getProfile()));
        // Reached only when the wait above resolves; a rejection skips it.
        this.block.set('sent');
        // Once the customer has left the screen, he can't see the block change, so a toast tells
        // him instead.
        if (this.life.destroyed) void this.toast.customToast('successToast', 'Solicitação enviada!');
      } catch (reason) {
        // Not awaited, so the run can end without waiting for the toast.
        void this.toast.customToast('errorToast', failureText(reason));
      }
    });
  }
}
