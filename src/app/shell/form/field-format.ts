/** Writes a typed text as its field shows it; `before` is what stood there until then. */
export type FieldFormat = (text: string, before: string) => string;

/** Also the format of a field that takes only digits. */
export function digitsOf(text: string | number | null | undefined): string {
  return String(text ?? '').replace(/\D/g, '');
}

/**
 * The digits of a Brazilian phone number. Phones may fill it in with the country's code, and records may hold it so:
 * "+55 98 91234-5678", "5598912345678". 55 is an area's code, too, which fields write in brackets.
 */
export function phoneDigitsOf(text: string): string {
  return digitsOf(text.replace(/^\s*(\+55|55(?=(\D*\d){10,11}\D*$))/, ''));
}

/** "12/05/1990". Slashes come by themselves while typing, and can be deleted. */
export const dateFormat: FieldFormat = (text, before) => {
  if (text.length <= before.length) return text;
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(text) ?? [];
  if (day) return `${day}/${month}/${year}`; // as phones fill dates in
  return text
    .replace(/\/+/g, '/')
    .replace(/^(\d\d)\/?(\d?)$/, '$1/$2')
    .replace(/^(\d\d)\/?(\d\d)\/?(\d{0,4})$/, '$1/$2/$3');
};

/** "(98) 91234-5678" */
export const phoneFormat: FieldFormat = (text) => {
  const digits = phoneDigitsOf(text).slice(0, 11);
  if (digits.length < 3) return digits;
  const area = digits.slice(0, 2);
  const first = digits.slice(2, 7);
  const last = digits.slice(7);
  return `(${area}) ${first}${last && `-${last}`}`;
};

/** "1234 5678 1234 5678" */
export const cardNumberFormat: FieldFormat = (text) =>
  digitsOf(text)
    .match(/\d{1,4}/g)
    ?.join(' ') ?? '';

/** "12/25". Once it is complete a further digit finds no room. */
export const expirationFormat: FieldFormat = (text, before) => {
  if (digitsOf(text).length === 5 && /^\d\d\/\d\d$/.test(before)) return before;
  // Phones may fill in the whole year.
  const digits = digitsOf(text).replace(/^(\d\d)20(\d\d)$/, '$1$2');
  return digits.length > 4 ? digits : digits.replace(/^(\d\d)(\d+)$/, '$1/$2');
};

/** A CPF, "123.456.789-01", or from the twelfth digit on a CNPJ, "12.345.678/9012-34". */
export const documentFormat: FieldFormat = (text) => {
  const digits = digitsOf(text).slice(0, 14);
  return digits.length > 11
    ? digits.replace(
        /^(\d{2})(\d{3})(\d{3})(\d{4})(\d*)$/,
        (_, a, b, c, d, e) => `${a}.${b}.${c}/${d}${e && `-${e}`}`,
      )
    : digits.replace(/(\d{3})(?=\d)/g, '$1.').replace(/^(.{11})\./, '$1-');
};

/** Where the caret stands after a text was rewritten: behind the same digit as before. */
export function caretAfter(typed: string, caret: number, written: string): number {
  if (caret >= typed.length) return written.length;
  // A text without digits, such as a name: the caret keeps its distance from the end.
  if (!digitsOf(written)) return Math.max(0, written.length - (typed.length - caret));
  const digits = digitsOf(typed.slice(0, caret)).length;
  let at = 0;
  for (let passed = 0; passed < digits && at < written.length; at++) if (/\d/.test(written[at])) passed++;
  return at;
}
