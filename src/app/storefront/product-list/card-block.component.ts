import {
  Component,
  computed,
  ElementRef,
  input,
  linkedSignal,
  type OnDestroy,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { PageService } from '../../device/page.service';
import type { Product } from '../../products/product.model';
import { ProductListItemComponent } from '../product-list-item/product-list-item.component';
import type { ListOrigin } from '../product-route';

/** So many cards give the first sight of a list; the others follow when the phone has time, or the customer scrolls. */
const firstCards = 6;

/** Some rows of cards. More than two screens away they give way to an empty box of their height. */
@Component({
  selector: 'app-card-block',
  imports: [ProductListItemComponent],
  template: `
    @for (product of drawn(); track product.id) {
      <product-list-item
        [product]="product"
        [origin]="origin()"
        [positionItemList]="start() + $index"
        (productSelected)="productSelected.emit($event)"
      />
    }
  `,
  styles: `
    :host {
      align-content: start;
      /* A layer of its own, so that a picture that arrives repaints only its block. */
      will-change: transform;
    }
    /* What is drawn is neither laid out nor painted again when a neighbour comes or goes. */
    :host,
    product-list-item {
      contain: layout style;
    }
  `,
  host: {
    class: 'v-products',
    '[style.min-height.px]': 'drawn().length < products().length ? height() : null',
  },
})
export class CardBlockComponent implements OnInit, OnDestroy {
  readonly products = input.required<Product[]>();
  /** The place of its first card in the list. */
  readonly start = input.required<number>();
  /** More cards stand below it. */
  readonly continued = input.required<boolean>();
  readonly origin = input.required<ListOrigin>();
  readonly productSelected = output<boolean>();

  /**
   * How many cards are drawn. A list begins with a few. Further blocks are drawn whole, because each step would
   * repaint them. When the second block comes, the first one is whole too: the customer has scrolled past its place.
   */
  private readonly room = linkedSignal<number>(() =>
    this.start() === 0 && !this.continued() ? firstCards : Infinity,
  );
  protected readonly drawn = computed(() => this.products().slice(0, this.room()));
  /** The block's height when its cards were taken away. */
  protected readonly height = signal<number | null>(null);

  private observer?: IntersectionObserver;

  constructor(
    private readonly host: ElementRef<HTMLElement>,
    private readonly page: PageService,
  ) {}

  ngOnInit(): void {
    void this.drawRest();
  }

  ngOnDestroy(): void {
    this.observer?.disconnect();
  }

  private async drawRest(): Promise<void> {
    await this.page.idle();
    this.room.set(Infinity);
    await this.watchDistance();
  }

  private async watchDistance(): Promise<void> {
    const block = this.host.nativeElement;
    // A margin counts only around the box that scrolls.
    const root = await block.closest('ion-content')?.getScrollElement();
    if (!block.isConnected) return;
    const options = { root, rootMargin: '200% 0px' };
    this.observer = new IntersectionObserver((entries) => {
      for (const entry of entries) this.drawIfNear(entry);
    }, options);
    this.observer.observe(block);
  }

  private drawIfNear({ isIntersecting, boundingClientRect }: IntersectionObserverEntry): void {
    const { width, height } = boundingClientRect;
    // A page that lies under another has no size, and must come back as it was left.
    if (width === 0) return;
    if (!isIntersecting) this.height.set(height);
    this.room.set(isIntersecting ? Infinity : 0);
  }
}
