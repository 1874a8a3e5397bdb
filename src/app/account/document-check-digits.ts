/** The published check-digit rules of the documents of persons (CPF) and companies (CNPJ). */
export class DocumentCheckDigits {
  /** An empty text passes: whether a document must be given is another question. */
  static ValidarCPF(text?: string | null): boolean {
    return !text || holdsItsCheckDigits(text, 11, 11);
  }

  static ValidarCNPJ(text?: string | null): boolean {
    return holdsItsCheckDigits(text ?? '', 14, 9);
  }
}

/** Which document a text is, written with or without its mask. */
export function documentKind(text?: string | null): 'CPF' | 'CNPJ' | undefined {
  // An e-mail address may hold eleven digits too.
  if (!text || /[^\d./\-\s]/.test(text)) return undefined;
  if (DocumentCheckDigits.ValidarCPF(text)) return 'CPF';
  return DocumentCheckDigits.ValidarCNPJ(text) ? 'CNPJ' : undefined;
}

function holdsItsCheckDigits(text: string, length: number, highestWeight: number): boolean {
  const digits = Array.from(text.replace(/\D/g, ''), Number);
  if (digits.length !== length || new Set(digits).size === 1) return false;
  return [length - 2, length - 1].every(
    (place) => digits[place] === checkDigit(digits.slice(0, place), highestWeight),
  );
}

/** Read from the last digit to the first, the weights are 2, 3 and so on up to the highest, then 2 again. */
function checkDigit(digits: number[], highestWeight: number): number {
  let sum = 0;
  let weight = 2;
  for (const digit of digits.toReversed()) {
    sum += digit * weight;
    weight = weight === highestWeight ? 2 : weight + 1;
  }
  const rest = sum % 11;
  return rest < 2 ? 0 : 11 - rest;
}
