import { Injectable } from '@angular/core';
import { AlertsService } from '../shell/core/alerts.service';
import { LoadingService } from '../shell/core/loading.service';

/** How the screens of the partner area read: behind an overlay, and with a word when it fails. */
@Injectable({ providedIn: 'root' })
export class PartnerReadService {
  constructor(
    private readonly alerts: AlertsService,
    private readonly loading: LoadingService,
  ) {}

  async read<T>(work: () => Promise<T>, message = 'Carregando'): Promise<T> {
    try {
      return await this.loading.during(work, message);
    } catch (reason) {
      void this.alerts.showToast('Não foi possível carregar as informações.');
      throw reason;
    }
  }
}
