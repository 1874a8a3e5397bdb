import { formatDate } from '@angular/common';
import { Pipe, type PipeTransform } from '@angular/core';

/** A server's moment by the phone's clock. What is no date is left out, where Angular's own pipe would throw. */
@Pipe({ name: 'orderDate' })
export class OrderDatePipe implements PipeTransform {
  transform(moment: string | null | undefined, pattern: string): string {
    const time = Date.parse(moment ?? '');
    return Number.isNaN(time) ? '' : formatDate(time, pattern, 'pt-BR');
  }
}
