import { Component, input } from '@angular/core';

/** Whether a customer contributes ICMS himself. If not, his prices contain it. */
@Component({
  selector: 'app-icms-badge',
  template: `{{ willPayIcms() ? 'Não contribuinte' : 'Contribuinte' }}`,
  host: { class: 'v-badge', '[class]': "willPayIcms() ? 'is-red' : 'is-green'" },
})
export class IcmsBadgeComponent {
  readonly willPayIcms = input<boolean>();
}
