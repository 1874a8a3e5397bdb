import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { HttpService } from '../../shell/core/http.service';
import { orNothing } from '../../shell/core/or-nothing';
import { recordsOf } from '../../shell/core/records-of';

export interface Invoice {
  order_number: string;
  company_name: string;
  total_price: number;
  ordered_at: string;
  /** Address of the PDF. */
  file: string;
  /** A link that is shared together with the PDF. */
  url?: string;
}

/** The invoices of the customer's past orders. */
@Injectable({ providedIn: 'root' })
export class BillignsService {
  constructor(private readonly http: HttpService) {}

  /** The newest first. */
  async getBillings(): Promise<Invoice[]> {
    const invoices = recordsOf<Invoice>(
      await orNothing(this.http.get(`${settings.apiUrl}/invoices/`)),
      'company_name',
      {
        texts: ['order_number', 'company_name', 'file', 'url'],
        numbers: ['total_price'],
        dates: ['ordered_at'],
      },
    );
    return invoices.sort((a, b) => (Date.parse(b.ordered_at) || 0) - (Date.parse(a.ordered_at) || 0));
  }
}
