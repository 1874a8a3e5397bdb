import { Component } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { consents } from '../../account/register/consents';
import { UserService } from '../../account/user.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { tellFailure } from '../tell-failure';

const switches = [
  { name: 'marketing_terms_accepted', text: consents.marketing_terms_accepted },
  { name: 'contact_terms_accepted', text: `${consents.contact_terms_accepted}.` },
  { name: 'whatsapp_terms_accepted', text: consents.whatsapp_terms_accepted },
];

/** By which ways the customer wants to hear of offers and of his orders. */
@Component({
  selector: 'vendaro-notification',
  imports: [ButtonComponent, HeaderComponent, IonContent, IonToggle, ReactiveFormsModule],
  template: `
    <vendaro-header title="Gerenciar notificações" backButton HRef="/tabs/profile" />
    <ion-content class="v-on-ground">
      <form class="v-page v-stack" [formGroup]="form" (ngSubmit)="save()">
        <p class="v-muted">Configure as notificações promocionais que gostaria de receber</p>
        <div class="v-rows">
          @for (consent of switches; track consent.name) {
            <div class="v-line">
              <ion-toggle class="v-grow" justify="space-between" [formControlName]="consent.name">{{
                consent.text
              }}</ion-toggle>
            </div>
          }
        </div>
        <vendaro-button action="Salvar alterações" [loading]="saving.busy()" (click)="save()" />
      </form>
    </ion-content>
  `,
})
export class NotificationPage {
  protected readonly switches = switches;
  protected readonly form = this.formBuilder.group({
    whatsapp_terms_accepted: false,
    marketing_terms_accepted: false,
    contact_terms_accepted: false,
  });
  protected readonly saving = oneAtATime();

  private readonly filled = this.fill();

  constructor(
    private readonly formBuilder: NonNullableFormBuilder,
    private readonly userService: UserService,
    private readonly toast: ToastService,
  ) {}

  protected save(): Promise<void> {
    return this.saving.run(async () => {
      await this.filled;
      try {
        await waitedFor(this.userService.update(this.form.getRawValue()));
        void this.toast.customToast('successToast', 'Notificações alteradas com sucesso.', 'top', 2000);
      } catch {
        tellFailure(this.toast);
      }
    });
  }

  private async fill(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    this.form.setValue({
      whatsapp_terms_accepted: !!user?.whatsapp_terms_accepted,
      marketing_terms_accepted: !!user?.marketing_terms_accepted,
      contact_terms_accepted: !!user?.contact_terms_accepted,
    });
  }
}
