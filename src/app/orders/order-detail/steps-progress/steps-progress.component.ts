import { Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline } from 'ionicons/icons';
import { OrderDatePipe } from '../../order-date.pipe';
import type { OrderHistoryEntry } from '../../order.model';

addIcons({ chevronDownOutline });

/** The newest status of an order, and at a tap all that came before it. */
@Component({
  selector: 'app-steps-progress',
  imports: [IonIcon, OrderDatePipe],
  templateUrl: './steps-progress.component.html',
  styleUrl: './steps-progress.component.scss',
})
export class StepsProgressComponent {
  /** Oldest first. */
  readonly history = input.required<OrderHistoryEntry[]>();

  protected readonly expanded = signal(false);
  protected readonly steps = computed(() =>
    this.history()
      .slice(this.expanded() ? 0 : -1)
      .reverse()
      .map((entry, age) => ({ ...entry, look: lookOf(entry.status_display, age) })),
  );
}

function lookOf(name: string, age: number): string {
  if (name === 'Cancelado') return 'is-off';
  if (age > 0) return '';
  return name === 'Entregue' || name === 'Pronto para retirada' ? 'is-done' : 'is-now';
}
