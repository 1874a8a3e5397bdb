import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import {
  type Headers,
  HttpTransportService,
  type TransportFailure,
  type TransportRequest,
} from '../device/http-transport.service';
import { HttpFailure, parseJSONResponse } from '../shell/core/http-failure';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf } from '../shell/core/records-of';

export interface VrCard {
  numero_cartao: string;
  nome_impressao: string;
  cvv: string;
  mes_validade: number;
  ano_validade: number;
  nickname: string;
}

interface CapturedVrCard {
  ultimos4_digitos: string;
  bin: string;
}

/** VR's card capture, which alone learns a VR card's data. It knows the app by its keys, and never the user. */
@Injectable({ providedIn: 'root' })
export class VrService {
  constructor(private readonly transport: HttpTransportService) {}

  async createCardToken(card: VrCard): Promise<{ cartao_token_id: string }> {
    const answer = await this.ask('POST', `${settings.vrUrl}/cartoes`, await this.authenticateVr(), card);
    return recordOf<{ cartao_token_id: string }>(answer, 'cartao_token_id');
  }

  async getCard(token: string): Promise<CapturedVrCard> {
    const url = `${settings.vrUrl}/cartoes/${pathSegment(token)}`;
    const { cartao } = recordOf<{ cartao: unknown }>(await this.ask('GET', url, await this.authenticateVr()));
    return recordOf<CapturedVrCard>(cartao, (card) => !!card.ultimos4_digitos && !!card.bin);
  }

  /** The headers of one card call: an access token works once. */
  private async authenticateVr(): Promise<Headers> {
    const accessToken = await this.createAccessToken(await this.createGrantToken());
    return { client_id: settings.vrClientId, access_token: accessToken };
  }

  private async createGrantToken(): Promise<string> {
    const body = { client_id: settings.vrClientId, redirect_uri: settings.vrRedirectUrl };
    const answer = await this.ask('POST', settings.vrGrantTokenUrl, {}, body);
    return recordOf<{ redirect_uri: string }>(answer, 'redirect_uri').redirect_uri.split('/?code=')[1];
  }

  private async createAccessToken(code: string): Promise<string> {
    const headers = { Authorization: `Basic ${createClientSecretBase64()}` };
    const body = { grant_type: 'authorization_code', code };
    const answer = await this.ask('POST', settings.vrAccessTokenUrl, headers, body);
    return recordOf<{ access_token: string }>(answer, 'access_token').access_token;
  }

  private async ask(
    method: TransportRequest['method'],
    url: string,
    own: Headers,
    body?: object,
  ): Promise<unknown> {
    const headers = { 'Content-Type': 'application/json', ...own };
    try {
      const { data } = await this.transport.send({
        method,
        url,
        headers,
        body,
        serializer: 'json',
        timeout: 60,
      });
      return parseJSONResponse(data);
    } catch (reason) {
      // Without the answer's text, which may repeat the card.
      throw new HttpFailure((reason as TransportFailure).status);
    }
  }
}

function createClientSecretBase64(): string {
  return btoa(`${settings.vrClientId}:${settings.vrClientSecret}`);
}
