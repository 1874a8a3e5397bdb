/*
 * Shows the goals, packages and discount that belong to one `Standing`, and tells the customer by
 * a popover when the discount has reached its limit. Everything shown is computed from the
 * `standing` input, so the panel keeps no figures of its own. Its only state is the popover, which
 * opens after a render or on request and closes with a click anywhere or with the panel.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  input,
  type OnDestroy,
  untracked,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';
import { hasCampaignRules } from '../../cart/cart-entries';
import { termsOf } from '../../products/take-pay-rules';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { PopoverController } from '../../shell/core/popover-controller';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { goalsOf, type Standing } from './goals';
import { NotificationPopOverComponent } from './notification-pop-over.component';

// Ionic finds an icon by its name only once it is registered.
addIcons({ informationCircleOutline });

/** How far a quantity is from a better price or a reward, and what it has won. */
@Component({
  selector: 'app-campaign-panel',
  imports: [IonIcon, NumberToBRLPipe],
  templateUrl: './campaign-panel.component.html',
  styleUrl: './campaign-panel.component.scss',
  // Taps pass through the popover to the page, so that none is lost on what has opened by itself.
  host: { '(document:click)': 'closePopover()' },
})
export class CampaignPanelComponent implements OnDestroy {
  readonly standing = input.required<Standing>();

  protected readonly goals = computed(() => goalsOf(this.standing()));
  protected readonly quote = computed(() => this.standing().quote);
  /**
   * Only for an external sale whose product names its package in both forms; otherwise undefined.
   * A quantity of 1 takes the singular, any other, 0 included, the plural.
   */
  protected readonly packages = computed(() => {
    const { product, quantity, buyer } = this.standing();
    const { value, plural } = product.package_type_obj ?? {};
    if (!buyer.market?.is_external_sale || !value || !plural) return undefined;
    return `${quantity} ${quantity === 1 ? value : plural}`;
  });
  /** Of free units, or of the customer's own campaign. */
  protected readonly discount = computed(() => {
    // The difference counts only if one of the two figures is above 0 and the product has campaign
    // rules. With a total of 30 and 24 to pay the discount is then 6, otherwise 0.
    const { total, toPay, figures } = this.quote();
    const counts = figures.showTakeMorePayLessDiscount > 0 || figures.showtakeSegmentedDiscount > 0;
    return counts && hasCampaignRules(this.standing().product) ? total - toPay : 0;
  });
  /** More units bring no more of the customer's own discount. */
  protected readonly atMaximum = computed(() => {
    const { product, quote } = this.standing();
    if (!product.segmented_campaign || !quote.figures.showtakeSegmentedDiscount) return false;
    // A `maxProductQuantity` of 0 counts as not given, and the maximum of the campaign's terms is
    // used instead.
    const most = quote.figures.maxProductQuantity || termsOf(product, product.segmented_campaign).maximum;
    return quote.units >= most;
  });

  private readonly userDiscount = viewChild<ElementRef<HTMLElement>>('userDiscount');
  /**
   * As a computed boolean it notifies the effect only when it flips, so further taps above the
   * maximum don't open the popover again.
   */
  private readonly maximumReached = computed(() => this.quote().figures.maximumReached);
  private readonly telling = oneAtATime();
  private popover?: HTMLIonPopoverElement;

  constructor(private readonly popoverController: PopoverController) {
    // Runs after rendering because the popover needs the element it points at. `untracked` keeps
    // that element from becoming a dependency: only reaching the maximum sets this off.
    afterRenderEffect(() => {
      if (this.maximumReached()) untracked(() => this.notifications());
    });
  }

  ngOnDestroy(): void {
    // Ionic presents the popover outside this component's own view, so it would outlast the panel.
    this.closePopover();
  }

  protected closePopover(): void {
    void this.popover?.dismiss();
  }

  protected notifications(): void {
    const target = this.userDiscount()?.nativeElement;
    if (target) this.telling.run(() => this.tellLimit(target)).catch(logFailure('Popover'));
  }

  private async tellLimit(target: HTMLElement): Promise<void> {
    // Ionic places a popover by the target of an event. There is no real event when it opens by
    // itself, so an object with just the target takes its place.
    this.popover = await this.popoverController.create({
      component: NotificationPopOverComponent,
      componentProps: { text: 'Você atingiu o <strong>limite de desconto</strong> desse produto.' },
      event: { target } as unknown as Event,
      side: 'top',
      cssClass: 'custom-popover',
      showBackdrop: false,
      arrow: false,
      htmlAttributes: { role: 'dialog', 'aria-label': 'Limite de desconto' },
    });
    // Settles only when the popover is gone, so `telling` stays busy while it is open. Listening
    // for the dismissal begins before presenting, so an early one isn't missed, and a failure to
    // present ends the wait at once.
    await Promise.all([this.popover.onDidDismiss(), this.popover.present()]);
  }
}
