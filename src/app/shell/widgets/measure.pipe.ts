import { Pipe, type PipeTransform } from '@angular/core';

const shown: Record<string, string> = { ML: 'ml', L: 'L', G: 'g', KG: 'Kg', UND: 'unid.', UN: 'unid.' };

/** The catalogue's code of a unit as the customer reads it. */
export function measure(code?: string | null): string {
  return shown[code ?? ''] ?? code ?? '';
}

/** No screen asks it yet: `MeasureComponent` shows units. */
@Pipe({ name: 'measure' })
export class MeasurePipe implements PipeTransform {
  transform = measure;
}
