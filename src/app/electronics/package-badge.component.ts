import { Component, computed, input } from '@angular/core';
import type { CartPackage } from './electronics.model';

@Component({
  selector: 'app-package-badge',
  template: `{{ isDelivery() ? 'Delivery' : 'Retirada' }}`,
  host: { class: 'v-badge', '[class]': "isDelivery() ? 'is-blue' : 'is-amber'" },
})
export class PackageBadgeComponent {
  readonly of = input.required<CartPackage>();

  protected readonly isDelivery = computed(() => this.of().delivery_type === 'delivery');
}
