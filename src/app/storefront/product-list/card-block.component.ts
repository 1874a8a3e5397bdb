import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  input,
  type OnDestroy,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { PageService } from '../../device/page.service';
import type { Product } from '../../products/product.model';
import { ProductListItemComponent } from '../product-list-item/product-list-item.component';
import type { ListOrigin } from '../product-route';

/** Drawn at once, a block would hold up the first sight of the list, and each flick that reaches it. */
const firstCards = 6;
const cardsPerFrame = 12;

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
  readonly origin = input.required<ListOrigin>();
  readonly productSelected = output<boolean>();

  private readonly room = signal(firstCards);
  protected readonly drawn = computed(() => this.products().slice(0, this.room()));
  /** As it was when its cards went. */
  protected readonly height = signal<number | null>(null);

  private observer?: IntersectionObserver;
  private frame = 0;

  constructor(
    private readonly host: ElementRef<HTMLElement>,
    private readonly page: PageService,
    private readonly destroyRef: DestroyRef,
  ) {}

  ngOnInit(): void {
    if (this.start() > 0) return this.drawRest();
    // The list's first rows may be used before the phone has time for more.
    void this.page.idle().then(() => this.destroyRef.destroyed || this.drawRest());
  }

  ngOnDestroy(): void {
    cancelAnimationFrame(this.frame);
    this.observer?.disconnect();
  }

  private drawRest(): void {
    this.frame = requestAnimationFrame(() => {
      if (this.room() < this.products().length) {
        this.room.update((room) => room + cardsPerFrame);
        this.drawRest();
      } else {
        this.room.set(Infinity);
        if (!this.observer) void this.watchDistance();
      }
    });
  }

  private async watchDistance(): Promise<void> {
    const block = this.host.nativeElement;
    // A margin counts only around the box that scrolls.
    const root = await block.closest('ion-content')?.getScrollElement();
    if (!block.isConnected) return;
    this.observer = new IntersectionObserver((entries) => entries.forEach((entry) => this.follow(entry)), {
      root,
      rootMargin: '200% 0px',
    });
    this.observer.observe(block);
  }

  private follow({ isIntersecting, boundingClientRect: { width, height } }: IntersectionObserverEntry): void {
    // A page that lies under another has no size, and must come back as it was left.
    if (width === 0) return;
    cancelAnimationFrame(this.frame);
    if (isIntersecting) {
      this.drawRest();
    } else {
      this.height.set(height);
      this.room.set(0);
    }
  }
}
