import { Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { FieldComponent } from '../../shell/form/field/field.component';

@Component({
  selector: 'app-name-fields',
  imports: [FieldComponent],
  template: `
    <app-field
      label="Nome"
      placeholder="Digite o nome"
      autocomplete="given-name"
      [control]="fields().firstName"
    />
    <app-field
      label="Último nome"
      placeholder="Digite o último nome"
      autocomplete="family-name"
      [control]="fields().lastName"
    />
  `,
})
export class NameFieldsComponent {
  readonly fields = input.required<Record<'firstName' | 'lastName', FormControl<string>>>();
}
