import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { BrowserService } from '../../device/browser.service';

const greeting = 'Olá, Vendaro! Gostaria de atendimento';

@Injectable({ providedIn: 'root' })
export class SupportChatService {
  constructor(private readonly browser: BrowserService) {}

  open(): Promise<void> {
    const text = encodeURIComponent(greeting);
    return this.browser.openOutside(
      `https://api.whatsapp.com/send/?phone=${settings.supportPhone}&text=${text}`,
    );
  }
}
