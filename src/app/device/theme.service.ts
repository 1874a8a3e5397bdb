import { Injectable } from '@angular/core';

const linkId = 'client-theme';

/** The colours of the brand, a stylesheet of its own. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  loadStyle(name: string): void {
    const style = `${name}.css`;
    const link = document.getElementById(linkId) as HTMLLinkElement | null;
    if (link) {
      // Writing the same address again would fetch and apply the whole sheet once more.
      if (link.getAttribute('href') !== style) link.href = style;
      return;
    }
    const created = document.createElement('link');
    Object.assign(created, { id: linkId, rel: 'stylesheet', href: style });
    document.head.append(created);
  }
}
