/** What the holder of a document once bought in a store. */
export interface Purchase {
  document: string;
  store: number;
  items: number[];
}

/** Newest first. */
export function demoPurchases(): Purchase[] {
  const [bruno, boaHora] = ['10020030916', '90100202000106'];
  return [
    { document: bruno, store: 101, items: [19, 1, 4, 57, 84, 91, 102] },
    { document: bruno, store: 101, items: [1, 31, 42, 66] },
    { document: boaHora, store: 301, items: [1, 34, 42] },
  ];
}
