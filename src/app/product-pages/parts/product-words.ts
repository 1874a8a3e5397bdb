import type { Product } from '../../products/product.model';

type Named = Pick<Product, 'name'> & Partial<Pick<Product, 'measure' | 'measure_type'>>;

/** "Arroz 5KG". A measure that is a number loses its trailing zeros. */
export function nameWithMeasure({ name, measure, measure_type }: Named): string {
  return `${name} ${measure ? Number(measure) || measure : ''}${measure_type ?? ''}`.trim();
}

/** What stands behind the price of a wholesale product. */
export function wholesaleUnit({ is_wholesale, use_portion_in_wholesale, bulk }: Product): string {
  if (!is_wholesale || use_portion_in_wholesale) return '';
  return bulk ? '/ kg' : '/ unidade';
}

/** What stands behind a price in an external-sale store. */
export function packageUnit({ package_type_obj }: Product): string {
  return package_type_obj?.value ? `/ ${package_type_obj.value}` : '';
}
