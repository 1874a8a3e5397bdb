/*
 * Fetches the products that share a product's cashback campaign and shows them as a strip of
 * tiles, with the campaign's description in a fold below. The campaign's code and the market are
 * drawn from the product and drive the request. A tap on a tile only emits the product, and the
 * parent decides what follows.
 */
import { Component, computed, input, output, resource } from '@angular/core';
import { VisitService } from '../../markets/visit.service';
import { currentPrice } from '../../products/current-price';
import type { Product } from '../../products/product.model';
import { ProductService } from '../../products/product.service';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { FoldComponent } from './fold.component';

/** The products of a product's cashback campaign. The page does well without them, so a failure shows nothing. */
@Component({
  selector: 'app-same-campaign',
  imports: [FoldComponent, NumberToBRLPipe],
  template: `
    @if (productList.hasValue() && productList.value().results.length > 0) {
      <p class="v-label">Produtos da mesma campanha:</p>
      <div class="v-strip">
        @for (other of productList.value().results; track other.id) {
          <button type="button" class="v-plain tile" (click)="chosen.emit(other)">
            <span class="v-tile"><img [src]="other.image" alt="" loading="lazy" /></span>
            <span class="v-small">{{ other.name }}</span>
            <b class="v-num">R$ {{ currentPrice(other, buyer()) | numberToBRL }}</b>
          </button>
        }
      </div>
      <app-fold heading="Sobre a campanha">
        {{
          product().productsCampaignCashback?.description || 'Não há informações adicionais nessa campanha.'
        }}
      </app-fold>
    }
  `,
  styleUrl: './tiles.scss',
  styles: 'app-fold { margin-top: var(--v-4) }',
})
export class SameCampaignComponent {
  readonly product = input.required<Product>();
  readonly chosen = output<Product>();

  /**
   * Code and market are computed apart from the product: when a new product object brings the same
   * two values, neither signal changes and the list isn't fetched again.
   */
  private readonly code = computed(() => this.product().productsCampaignCashback?.code);
  private readonly market = computed(() => this.product().market);
  protected readonly productList = resource({
    // Undefined keeps the resource idle, so without a code or a market no request is sent.
    params: () => (this.code() && this.market() ? { code: this.code(), market: this.market() } : undefined),
    loader: ({ params: { code, market } }) =>
      this.productService.get(market, { isCashback: true, isLowPrice: true, code }),
  });

  /**
   * Read as a signal in the template, so the tiles' prices follow a change of buyer.
   */
  protected readonly buyer = this.visits.buyer;
  protected readonly currentPrice = currentPrice;

  constructor(
    private readonly productService: ProductService,
    private readonly visits: VisitService,
  ) {}
}
