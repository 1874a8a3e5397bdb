import { Pipe, type PipeTransform } from '@angular/core';
import { twoDecimals } from './two-decimals';

/** An amount in reais as the customer reads it: 1234.5 is "1.234,50". Texts are read from their start. */
export function numberToBRL(value: number | string = 0): string {
  const [whole, cents] = twoDecimals(typeof value === 'string' ? parseFloat(value) : value).split('.');
  if (cents === undefined) return whole;
  return `${whole.replace(/\B(?=(\d{3})+$)/g, '.')},${cents}`;
}

@Pipe({ name: 'numberToBRL' })
export class NumberToBRLPipe implements PipeTransform {
  transform(value?: number | string | null): string | null {
    return value === null ? null : numberToBRL(value);
  }
}
