import { Component, input } from '@angular/core';
import { BrowserService } from '../../device/browser.service';

/** A server's formatted text, without anything active in it. Its links open outside: none replaces the app. */
@Component({
  selector: 'app-server-markup',
  template: '',
  styles: ':host { display: block }',
  // Angular sanitises what is bound to innerHTML.
  host: { '[innerHTML]': 'markup() ?? ""', '(click)': 'followLink($event)' },
})
export class ServerMarkupComponent {
  readonly markup = input.required<string | null | undefined>();

  constructor(private readonly browser: BrowserService) {}

  protected followLink(tap: Event): void {
    const address = (tap.target as Element).closest('[href]')?.getAttribute('href')?.trim();
    // The phone hands a number or a mail address to another app by itself.
    if (address === undefined || /^(tel|mailto):/i.test(address)) return;
    tap.preventDefault();
    void this.browser.openOutside(address);
  }
}
