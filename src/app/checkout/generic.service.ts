import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { cartOf } from '../cart/cart-of';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';
import { untilHeld } from '../shell/core/until-held';

interface GenericPage {
  title?: string;
  /** Markup. */
  content?: string;
}

interface CouponRequest {
  /** The code. */
  cupom_id: string;
  /** Digits only. */
  document: string;
}

/** Pages of text, and a cart's coupon. */
@Injectable({ providedIn: 'root' })
export class GenericService {
  constructor(private readonly http: HttpService) {}

  async getGenericPage(id: number | string): Promise<GenericPage> {
    return recordOf<GenericPage>(
      await this.http.get(`${settings.apiUrl}/layout/generic-content/${pathSegment(id)}`),
      { texts: ['title', 'content'] },
      ({ title, content }) => !!(title || content),
    );
  }

  /** A coupon that the server accepts is on the cart from then on. */
  validateCoupon(cartId: number, body: CouponRequest): Promise<void> {
    const add = () => this.http.post(`${cartUrl(cartId)}/add-cupom`, body);
    return untilHeld(add, { code: body.cupom_id }, () => this.readCoupon(cartId));
  }

  removeCouponFromCart(cartId: number, body: CouponRequest): Promise<void> {
    const remove = () => this.http.post(`${cartUrl(cartId)}/remove-cupom`, body);
    return untilHeld(remove, { code: '' }, () => this.readCoupon(cartId));
  }

  private async readCoupon(cartId: number): Promise<{ code: string }> {
    const { cupom } = cartOf(await this.http.get(cartUrl(cartId)));
    return { code: cupom?.code ?? '' };
  }
}

function cartUrl(cartId: number): string {
  return `${settings.apiUrl}/api/cart/${pathSegment(cartId)}`;
}
