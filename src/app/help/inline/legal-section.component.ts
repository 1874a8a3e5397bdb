import { Component, input, signal } from '@angular/core';

/** A section of a legal text. It starts closed, and opens and closes whatever the others do. */
@Component({
  selector: 'app-legal-section',
  template: `
    <h2>
      <button type="button" class="v-plain v-row" [attr.aria-expanded]="open()" (click)="open.set(!open())">
        <span class="v-grow">{{ heading() }}</span>
        <img src="assets/imgs/icons/direcao.svg" width="20" height="20" alt="" />
      </button>
    </h2>
    <div class="v-stack v-muted" [hidden]="!open()"><ng-content /></div>
  `,
  styleUrl: './legal-section.component.scss',
})
export class LegalSectionComponent {
  readonly heading = input.required<string>();

  protected readonly open = signal(false);
}
