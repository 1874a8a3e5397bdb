import { Component, computed, input } from '@angular/core';
import { BrowserService } from '../../device/browser.service';

/** A server's formatted text, without anything active in it. Its links open outside: none replaces the app. */
@Component({
  selector: 'app-server-markup',
  template: '',
  styles: ':host { display: block }',
  // Angular sanitises what is bound to innerHTML.
  host: { '[innerHTML]': 'content()', '(click)': 'followLink($event)' },
})
export class ServerMarkupComponent {
  readonly markup = input.required<string | null | undefined>();

  protected readonly content = computed(() => withoutHandlers(String(this.markup() ?? '')));

  constructor(private readonly browser: BrowserService) {}

  protected followLink(tap: Event): void {
    const address = (tap.target as Element).closest('[href]')?.getAttribute('href')?.trim();
    // The phone hands a number or a mail address to another app by itself.
    if (address === undefined || /^(tel|mailto):/i.test(address)) return;
    tap.preventDefault();
    void this.browser.openOutside(address);
  }
}

const startTag = /<[a-z](?:"[^"]*"|'[^']*'|[^"'<>])*>/gi;
const valueOrHandler = /("[^"]*"|'[^']*')|\son[a-z]+(?=\s*=)/gi;

/**
 * A browser reports each `onclick` as a breach of the content policy as soon as it parses it, even for the
 * sanitiser. Under another name the sanitiser drops it quietly. This is no protection: that is the sanitiser's.
 */
function withoutHandlers(markup: string): string {
  return markup.replace(startTag, (tag) =>
    tag.replace(valueOrHandler, (_, value?: string) => value ?? ' data-handler'),
  );
}
