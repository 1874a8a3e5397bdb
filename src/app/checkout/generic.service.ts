import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';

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
      {
        texts: ['title', 'content'],
      },
    );
  }

  /** A coupon that the server accepts is on the cart from then on. */
  validateCoupon(cartId: number, body: CouponRequest): Promise<unknown> {
    return this.http.post(`${settings.apiUrl}/api/cart/${pathSegment(cartId)}/add-cupom`, body);
  }

  removeCouponFromCart(cartId: number, body: CouponRequest): Promise<unknown> {
    return this.http.post(`${settings.apiUrl}/api/cart/${pathSegment(cartId)}/remove-cupom`, body);
  }
}
