import { digitsOf } from '../../shell/form/field-format';
import type { NewCreditCard } from '../payment.model';
import type { VrCard } from '../vr.service';

/** A new card as the form's fields show it. */
export interface TypedCard {
  holder: string;
  card_number: string;
  expiration_date: string;
  nickname: string;
  cvv: string;
  card_document: string;
  default: boolean;
}

const cardVRAllowed = ['637036', '627416', '637201', '637202'];
const cardVRNotAllowed = ['627416', '637202'];

/** A card is good until the end of its month. */
export function isValidExpiry(text: string, today = new Date()): boolean {
  if (!/^(0[1-9]|1[0-2])\/\d\d$/.test(text)) return false;
  const { month, year } = expiryOf(text);
  return new Date(year, month) > today;
}

/** Why this number can't be saved as a VR card, if it can't. */
export function validateCardNumberVR(number: string): string | undefined {
  const bin = digitsOf(number).slice(0, 6);
  if (!cardVRAllowed.includes(bin)) return 'O cartão informado não é da bandeira VR.';
  return cardVRNotAllowed.includes(bin) ? 'O tipo de cartão VR Refeição não é permitido.' : undefined;
}

export function formatVrData({ card_number, holder, cvv, expiration_date, nickname }: TypedCard): VrCard {
  const { month, year } = expiryOf(expiration_date);
  return {
    numero_cartao: digitsOf(card_number),
    nome_impressao: holder,
    cvv,
    mes_validade: month,
    ano_validade: year,
    nickname,
  };
}

/** The server wants a `customer_name`, and takes any. The security code is asked with each purchase instead. */
export function creditCardOf({ card_document, ...card }: TypedCard): NewCreditCard {
  return { ...card, customer_name: 'teste', document: digitsOf(card_document), cvv: '', security_code: '' };
}

function expiryOf(text: string): { month: number; year: number } {
  const [month, year] = text.split('/').map(Number);
  return { month, year: 2000 + year };
}
