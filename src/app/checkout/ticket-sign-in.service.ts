import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { BrowserService } from '../device/browser.service';
import { PageService } from '../device/page.service';
import { AlertsService } from '../shell/core/alerts.service';
import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { LoadingService } from '../shell/core/loading.service';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { recordOf } from '../shell/core/records-of';
import { waitedFor } from '../shell/core/waited-for';
import { cardFailedText } from './payment.model';
import { PaymentService } from './payment.service';

interface TicketTokens {
  id_token: string;
  refresh_token: string;
}

/** Saves a Ticket account among the customer's methods: he signs in on Ticket's own page. */
@Injectable({ providedIn: 'root' })
export class TicketSignInService {
  private readonly signingIn = oneAtATime();

  constructor(
    private readonly browser: BrowserService,
    private readonly page: PageService,
    private readonly paymentService: PaymentService,
    private readonly alertsService: AlertsService,
    private readonly loading: LoadingService,
  ) {}

  /** To be called in the tap itself. True when the saved methods may have changed; a failure is told here. */
  async paymentTicket(): Promise<boolean> {
    try {
      return (await this.signingIn.run(() => this.signIn())) ?? false;
    } catch (reason) {
      const refused = failureOf(reason).detail ?? cardFailedText;
      void this.alertsService.showToast(failureText(reason, refused), 'errorToast');
      return isAnswerLost(reason);
    }
  }

  private async signIn(): Promise<boolean> {
    const state = randomText();
    const address = await this.browser.visitUntil(authorizeUrl(state), settings.ticketRedirectUrl);
    const answer = address ? new URL(address).searchParams : undefined;
    const code = answer?.get('code');
    if (!code || answer?.get('state') !== state) return false;

    const tokens = await waitedFor(this.exchange(code));
    const account = {
      brand: 'ticket',
      default: false,
      token: tokens.id_token,
      ticket_refresh_token: tokens.refresh_token,
      is_vr: false,
      provider: 'ticket',
    };
    await this.loading.untilAnswered(() => this.paymentService.add(account), 'Aguarde');
    return true;
  }

  private async exchange(code: string): Promise<TicketTokens> {
    const answer = await this.page.postForm(`${settings.ticketUrl}/connect/token`, {
      client_id: settings.ticketClient_id,
      client_secret: settings.ticketClient_secret,
      grant_type: 'authorization_code',
      redirect_uri: settings.ticketRedirectUrl,
      code,
    });
    return recordOf<TicketTokens>(answer, 'id_token');
  }
}

function authorizeUrl(state: string): string {
  const query = Object.entries({
    response_type: 'code',
    client_id: settings.ticketClient_id,
    scope: 'openid edg-xp-mealdelivery-api offline_access',
    redirect_uri: settings.ticketRedirectUrl,
    state,
    nonce: randomText(),
    acr_values: 'tenant:br-ben',
    ui_locales: 'pt',
  }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${settings.ticketUrl}/connect/authorize?${query.join('&')}`;
}

function randomText(): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(4)), (part) => part.toString(36)).join('');
}
