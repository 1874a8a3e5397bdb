import { Pipe, type PipeTransform } from '@angular/core';
import { digitsOf } from '../shell/form/field-format';

type Written = string | number | null | undefined;

/** Too few digits stay plain. */
@Pipe({ name: 'cpf' })
export class CpfPipe implements PipeTransform {
  transform(value: Written): string {
    return digitsOf(value).replace(/(\d{3})(\d{3})(\d{3})(\d{2})/, '$1.$2.$3-$4');
  }
}

/** No screen asks it yet. */
@Pipe({ name: 'cnpj' })
export class CnpjPipe implements PipeTransform {
  transform(value: Written): string {
    return digitsOf(value).replace(/(\d{2})(\d{3})(\d{3})(\d{4})(\d{2})/g, '$1.$2.$3/$4-$5');
  }
}
