import { cents, type Item } from './items.ts';

/** More items for one store, made of the plain groceries that there are. Their numbers go on from the last item. */
export function crowdItems(items: Item[], store: number, count: number): Item[] {
  const groceries = items.filter(
    ({ department, rules }) => department === 1 && Object.keys(rules).length === 0,
  );
  return Array.from({ length: count }, (_, index) => {
    const model = groceries[index % groceries.length];
    const item = items.length + index + 1;
    return {
      ...model,
      item,
      sku: String(10_000 + item),
      barcode: String(2_100_000_000_000 + item),
      name: `${model.name} lote ${index + 1}`,
      price: cents(model.price + (index % 50) / 10),
      stock: 100,
      only_in: store,
      rules: {},
    };
  });
}

/** Whether `crowdItems` are among the items. */
export function isCrowded(items: Item[]): boolean {
  return !!items.at(-1)?.only_in;
}
