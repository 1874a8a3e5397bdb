/*
 * Shows the customer's consents as switches and sends them to the server together. Each visit asks
 * for the profile anew; until it arrives, the stored user fills the switches. An effect copies
 * whichever of the two is known into the form, but passes over switches the customer has touched.
 * Saving is possible only with a loaded profile, and afterwards the saved switches count as
 * untouched again, so that later profiles may fill them.
 */
import { Component, computed, effect, resource, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { consents } from '../../account/register/consents';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { untilHeld } from '../../shell/core/until-held';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { tellFailure } from '../tell-failure';

/**
 * The names serve as form controls, as fields of the user and as keys of the update, so they must
 * agree in all three.
 */
const switches = [
  { name: 'marketing_terms_accepted', text: consents.marketing_terms_accepted },
  { name: 'contact_terms_accepted', text: `${consents.contact_terms_accepted}.` },
  { name: 'whatsapp_terms_accepted', text: consents.whatsapp_terms_accepted },
] as const;

/** By which ways the customer wants to hear of offers and of his orders. */
@Component({
  selector: 'vendaro-notification',
  imports: [
    ButtonComponent,
    HeaderComponent,
    IonContent,
    IonToggle,
    LoadFailedComponent,
    ReactiveFormsModule,
  ],
  template: `
    <vendaro-header title="Gerenciar notificações" backButton HRef="/tabs/profile" />
    <ion-content class="v-on-ground">
      <form class="v-page v-stack" [formGroup]="form" (ngSubmit)="save()">
        <p class="v-muted">Configure as notificações promocionais que gostaria de receber</p>
        @if (profile.error()) {
          <app-load-failed (retry)="profile.reload()" />
        }
        <div class="v-rows">
          @for (consent of switches; track consent.name) {
            <div class="v-line">
              <ion-toggle class="v-grow" justify="space-between" [formControlName]="consent.name">{{
                consent.text
              }}</ion-toggle>
            </div>
          }
        </div>
        <vendaro-button
          action="Salvar alterações"
          [disabled]="!canSave()"
          [loading]="saving.busy()"
          (click)="save()"
        />
      </form>
    </ion-content>
  `,
})
export class NotificationPage {
  protected readonly switches = switches;
  /**
   * These values show only until a user is known. Filling overwrites them, for the controls begin
   * pristine.
   */
  protected readonly form = this.formBuilder.group({
    whatsapp_terms_accepted: false,
    marketing_terms_accepted: false,
    contact_terms_accepted: false,
  });
  /**
   * The switches show at once what the phone keeps. Only the server's profile may be saved again: the phone's could
   * give back a consent that the customer has withdrawn elsewhere.
   */
  protected readonly profile = resource({
    // Undefined before the first visit, and a resource does not load for undefined params.
    params: () => this.visit(),
    loader: () => waitedFor(this.userService.getProfile()),
  });
  /**
   * False during a reload too, when the resource still holds the previous value.
   */
  protected readonly canSave = computed(() => this.profile.hasValue() && !this.profile.isLoading());
  protected readonly saving = oneAtATime();

  /** Another object at each visit, so that the profile is read anew. */
  private readonly visit = signal<object | undefined>(undefined);
  private readonly stored = toSignal(this.userService.currentUser$);
  /**
   * A fresh profile wins over the stored user, which stands in while there is none.
   */
  private readonly known = computed(() => valueOf(this.profile) ?? this.stored());

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly userService: UserService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {
    effect(() => {
      const user = this.known();
      // Untracked, so that the effect depends on the known user alone and not on signals read
      // while filling.
      if (user) untracked(() => this.fill(user));
    });
  }

  ionViewWillEnter(): void {
    this.visit.set({});
  }

  protected async save(): Promise<void> {
    // Needed besides the disabled button, because submitting the form calls this method as well.
    if (!this.canSave()) return;
    await this.saving.run(async () => {
      try {
        // A snapshot: the switches stay usable during the request, and the answer is compared with
        // what was sent. The name hides the imported texts inside this function.
        const consents = this.form.getRawValue();
        const update = () => this.userService.update(consents);
        await this.loading.untilAnswered(() =>
          untilHeld(update, consents, () => this.userService.getProfile()),
        );
        // A switch flipped during the request stays dirty. If marketing was sent as true and is
        // false by now, it keeps false and the next profile does not overwrite it.
        for (const { name } of switches) {
          const control = this.form.controls[name];
          if (control.value === consents[name]) control.markAsPristine();
        }
        void this.toast.customToast('successToast', 'Notificações alteradas com sucesso.', 'top', 2000);
      } catch (reason) {
        // The switches stay dirty, so the customer's choices survive for another attempt.
        tellFailure(this.toast, reason);
      }
    });
  }

  /** Leaves the switches that the customer has changed and not saved. */
  private fill(user: Partial<User>): void {
    for (const { name } of switches) {
      const control = this.form.controls[name];
      // Setting a value from code does not make a control dirty, so the next profile can fill it
      // again. A missing or null consent becomes false.
      if (control.pristine) control.setValue(!!user[name]);
    }
  }
}
