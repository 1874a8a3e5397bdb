import { afterNextRender, Component, computed, ElementRef, input, model, output } from '@angular/core';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { searchFor } from '../../shell/widgets/without-accents';

/** Finds a bank by a part of its code or name. */
@Component({
  selector: 'app-bank-picker',
  imports: [NoHitsComponent, SearchBarComponent],
  template: `
    <vendaro-search-bar placeholder="Buscar novo banco" [(text)]="text" />
    <div class="v-rows">
      @for (name of listBank(); track $index) {
        <button type="button" class="v-line" (click)="picked.emit(name)">{{ name }}</button>
      } @empty {
        <app-no-hits />
      }
    </div>
  `,
  styles: 'vendaro-search-bar { margin-block: var(--v-2) }',
})
export class BankPickerComponent {
  /** Full names, each with the bank's code. */
  readonly banks = input.required<string[]>();
  readonly text = model('');
  readonly picked = output<string>();

  protected readonly listBank = computed(() => this.banks().filter(searchFor(this.text())));

  constructor(host: ElementRef<HTMLElement>) {
    afterNextRender(() => {
      const field = host.nativeElement.querySelector('input');
      field?.focus();
      // What the partner types replaces the name of the bank that he picked before.
      field?.select();
    });
  }
}
