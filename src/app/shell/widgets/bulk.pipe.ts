import { Pipe, type PipeTransform } from '@angular/core';
import { twoDecimals } from './two-decimals';

/** A weight in grams, from a kilogram on in kilograms: 1500 is "1.50kg". */
export function bulk(grams: number): string {
  return grams < 1000 ? `${twoDecimals(grams)}g` : `${twoDecimals(grams / 1000)}kg`;
}

@Pipe({ name: 'bulk' })
export class BulkPipe implements PipeTransform {
  transform = bulk;
}
