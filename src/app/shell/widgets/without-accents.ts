/** For comparing as a searcher means it: "São" and "sao" are the same. */
export function withoutAccents(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');
}

/** Tells which texts somebody means who has typed `term`. Keyboards add a blank after a word that they suggest. */
export function searchFor(term: string): (text?: string | number | null) => boolean {
  const wanted = withoutAccents(term.trim());
  return (text) => withoutAccents(String(text ?? '')).includes(wanted);
}
