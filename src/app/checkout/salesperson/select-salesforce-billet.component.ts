/*
 * Prepares a sale by bank slip: it weighs the total against the customer's credit, has a payment
 * term picked and collects the contact. Term and contact are written to the order draft as they
 * change, so there is nothing to hand over when the step is left. Moving on takes four things at
 * once: an active credit, a total within it, a tapped term and a valid contact.
 */
import { Component, computed, DestroyRef, input, type OnInit, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import type { PaymentDeadline } from '../../account/user.model';
import { KeyboardService } from '../../device/keyboard.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ContactFieldsComponent } from '../contact-fields.component';
import { cellphoneMask, contactControls } from '../contact-form';
import { CreditPanelComponent } from '../credit-panel.component';
import type { OrderDraft } from '../order-draft';
import { PaymentTermsComponent } from '../payment-terms.component';
import { TotalDockComponent } from '../total-dock.component';
import { coversTotal } from './sale-rules';

addIcons({ alertCircle });

/** The customer's credit, the term of his bank slip, and how he is reached. */
@Component({
  selector: 'app-select-salesforce-billet',
  imports: [
    ButtonComponent,
    ContactFieldsComponent,
    CreditPanelComponent,
    IonContent,
    IonIcon,
    PaymentTermsComponent,
    TotalDockComponent,
  ],
  templateUrl: './select-salesforce-billet.component.html',
})
export class SelectSalesforceBilletComponent implements OnInit {
  readonly order = input.required<OrderDraft>();
  readonly changeRevisionSalesForce = output();

  /**
   * A credit whose `user_active` isn't set is treated like none at all, so the checks below have
   * only null to handle.
   */
  protected readonly credit = computed(() => {
    const credit = this.order().reads.customerCredit();
    return credit?.user_active ? credit : null;
  });
  /**
   * With a free credit of 150.50, a total of 150.50 passes and 150.51 is above it. Without a
   * credit this is false, which is why `mayAdvance` asks for the credit separately.
   */
  protected readonly isAboveCredit = computed(() => {
    const credit = this.credit();
    return !!credit && !coversTotal(credit, this.order().totals().display_total);
  });
  protected readonly deadlines = signal<PaymentDeadline[] | undefined>(undefined);
  /** A term is marked from the start, or again after the review, but counts only once the salesperson taps one. */
  protected readonly selectedDeadLine = signal<PaymentDeadline | undefined>(undefined);
  /**
   * The order's own term goes first, then the first of the list. Undefined while neither exists.
   */
  protected readonly marked = computed(
    () => this.order().payment.billetDeadline() ?? this.deadlines()?.at(0),
  );
  protected readonly sellerFormGroup = new FormGroup(contactControls());
  /**
   * A form's `valid` is no signal, so a computed value wouldn't notice its changes. The
   * subscription in `ngOnInit` copies it here.
   */
  private readonly isContactValid = signal(false);
  protected readonly mayAdvance = computed(
    () => !!this.credit() && !this.isAboveCredit() && !!this.selectedDeadLine() && this.isContactValid(),
  );

  constructor(
    protected readonly keyboard: KeyboardService,
    private readonly destroyRef: DestroyRef,
  ) {}

  /**
   * Runs here and not in the constructor because a required input can't be read before it is set.
   */
  ngOnInit(): void {
    const order = this.order();
    const form = this.sellerFormGroup;
    const { cellphone, email } = order.contact();
    // Has to come before `setValue`, whose event stores the masked contact in the order and sets
    // the first validity. Subscribed later, a complete contact would hold the sale back until
    // somebody typed.
    form.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      order.changeContact(form.getRawValue());
      this.isContactValid.set(form.valid);
    });
    form.setValue({ cellphone: cellphoneMask(cellphone), email });
    // What the customer's record lacks holds the sale back, so it is marked at once.
    form.markAllAsTouched();
  }

  /**
   * Keeps the two in step: the local signal opens the way on, the order's term is what the sale
   * uses. Undefined clears both.
   */
  protected selectDeadLine(deadline: PaymentDeadline | undefined): void {
    this.selectedDeadLine.set(deadline);
    this.order().payment.chooseDeadline(deadline);
  }
}
