import { formatDate } from '@angular/common';
import { Pipe, type PipeTransform } from '@angular/core';

/** A server's moment by the phone's clock. What is no date is left out, where Angular's own pipe would throw. */
@Pipe({ name: 'orderDate' })
export class OrderDatePipe implements PipeTransform {
  transform(moment: string | null | undefined, pattern: string): string {
    if (!moment || Number.isNaN(Date.parse(moment))) return '';
    // Handed over as a text, a day without a time stays that day west of Greenwich too.
    return formatDate(moment, pattern, 'pt-BR');
  }
}
