/*
 * Lets the customer rate an order whose id comes from the address. The order is read as the page
 * opens, since the review is sent with the store's id too, which the address lacks. A tap runs
 * `send`, which calls `review` behind the loading display and then tells of the outcome in a
 * toast. Success leads back to the orders; a failure leaves the page and its input as they are.
 */
import { Component, input, resource, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { text } from '../../shell/form/controls';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { OrderService } from '../order.service';

/** One to five stars for an order, and a comment if the customer has one. */
@Component({
  selector: 'orvo-order-review',
  imports: [ButtonComponent, FieldComponent, IonContent],
  templateUrl: './order-review.page.html',
  styleUrl: './order-review.page.scss',
})
export class OrderReviewPage {
  /** From the address. */
  readonly id = input.required<string>();

  /**
   * Reads again whenever the id changes.
   */
  protected readonly order = resource({
    params: () => this.id(),
    loader: ({ params: id }) => waitedFor(this.orderService.getOrderDetail(id)),
  });
  /** 0 until a star is chosen. */
  protected readonly rating = signal(0);
  protected readonly comment = text();

  /**
   * Guards against a second tap while a review is still under way.
   */
  private readonly sending = oneAtATime();

  constructor(
    private readonly orderService: OrderService,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  protected send(): Promise<void> {
    return this.sending.run(async () => {
      // Taken before the first wait, while the page of the tap is still the current one. It is
      // asked again after the answer, so that a customer who has gone elsewhere meanwhile isn't
      // moved.
      const isHere = pageOfTap(this.router);
      try {
        await this.loading.untilAnswered(() => this.review(), 'Enviando avaliação...');
      } catch (reason) {
        const refused = 'Não foi possível registrar sua avaliação, tente novamente mais tarde.';
        // Returning here skips the success toast and the way back, so the customer can send the
        // same review again.
        return this.toast.customToast('errorToast', failureText(reason, refused), 'top', 3000);
      }
      // Not awaited, so that leaving the page doesn't depend on the toast.
      void this.toast.customToast('successToast', 'Avaliação enviada com sucesso.', 'top', 3000);
      if (isHere()) await this.leave();
    });
  }

  protected async leave(): Promise<void> {
    await this.navController.navigateBack('/tabs/orders', { queryParams: { update: true } });
  }

  private async review(): Promise<void> {
    // Where the page's first read failed, a later tap may still succeed.
    const order = valueOf(this.order) ?? (await this.orderService.getOrderDetail(this.id()));
    // Read only now, after a possible wait for the order, so the body holds the values of this
    // moment.
    const body = { rating: this.rating(), comment: this.comment.value };
    await this.orderService.review(order.id, order.market.id, body);
  }
}
