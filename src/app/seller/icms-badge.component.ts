import { Component, input } from '@angular/core';

/** Who is no contributor finds the ICMS in his prices. */
@Component({
  selector: 'app-icms-badge',
  template: `{{ willPayIcms() ? 'Não contribuinte' : 'Contribuinte' }}`,
  host: { class: 'v-badge', '[class]': "willPayIcms() ? 'is-red' : 'is-green'" },
})
export class IcmsBadgeComponent {
  readonly willPayIcms = input<boolean>();
}
