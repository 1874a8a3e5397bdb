import { Pipe, type PipeTransform } from '@angular/core';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';

/** "R$ 1.234,50". An amount that the server left out shows as dashes, which nobody takes for a zero. */
@Pipe({ name: 'reais' })
export class ReaisPipe implements PipeTransform {
  transform(value?: number | null): string {
    return typeof value === 'number' ? `R$ ${numberToBRL(value)}` : '---';
  }
}
