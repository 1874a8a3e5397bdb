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

/** Weights fall to 2 at the last digit; after 2 they start again at the highest, read from the right. */
function checkDigit(digits: number[], highestWeight: number): number {
  const sum = digits
    .reverse()
    .reduce((total, digit, index) => total + digit * (2 + (index % (highestWeight - 1))), 0);
  return sum % 11 < 2 ? 0 : 11 - (sum % 11);
}
