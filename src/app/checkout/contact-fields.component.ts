import { Component, input } from '@angular/core';
import { KeyboardService } from '../device/keyboard.service';
import { phoneFormat } from '../shell/form/field-format';
import { FieldComponent } from '../shell/form/field/field.component';
import { type ContactForm, phoneMessages } from './contact-form';

@Component({
  selector: 'app-contact-fields',
  imports: [FieldComponent],
  template: `
    @let fields = form().controls;
    <app-field
      stacked
      label="Contato"
      inputmode="numeric"
      [placeholder]="phonePlaceholder()"
      [control]="fields.cellphone"
      [format]="phoneFormat"
      [messages]="phoneMessages(fields.cellphone)"
    />
    <app-field
      stacked
      type="email"
      label="E-mail"
      placeholder="Digite seu e-mail"
      [control]="fields.email"
      (keydown.enter)="keyboard.hide()"
    />
  `,
  host: { class: 'v-stack' },
})
export class ContactFieldsComponent {
  readonly form = input.required<ContactForm>();
  readonly phonePlaceholder = input('Digite seu celular');

  protected readonly phoneFormat = phoneFormat;
  protected readonly phoneMessages = phoneMessages;

  constructor(protected readonly keyboard: KeyboardService) {}
}
