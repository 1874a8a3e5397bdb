import { Injectable } from '@angular/core';
import { AlertsService } from '../shell/core/alerts.service';
import { waitedFor } from '../shell/core/waited-for';

/** Reads for the screens of the partner area, and tells the partner when that fails. */
@Injectable({ providedIn: 'root' })
export class PartnerReadService {
  constructor(private readonly alerts: AlertsService) {}

  async read<T>(work: () => Promise<T>): Promise<T> {
    try {
      return await waitedFor(work());
    } catch (reason) {
      void this.alerts.showToast('Não foi possível carregar as informações.');
      throw reason;
    }
  }
}
