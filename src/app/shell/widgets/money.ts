import { numberIn } from '../core/number-in';

/** Reais as servers send them, some as a text. What is missing or no number counts as nothing. */
export type Amount = number | string | null | undefined;

/** To whole cents as the servers round, halves up: 1.005 is 1.01, whatever its binary dust. */
export function roundMoney(amount: Amount): number {
  const cents = (numberIn(amount) || 0) * 100;
  return Math.round(Number(cents.toFixed(4))) / 100;
}

/** Rounds each amount before it adds them, so that a total agrees with the lines above it. */
export function sumOf(...amounts: Amount[]): number {
  return roundMoney(amounts.reduce<number>((sum, amount) => sum + roundMoney(amount), 0));
}

/** What is left of an amount without the others. */
export function takeOff(amount: Amount, ...others: Amount[]): number {
  return roundMoney(roundMoney(amount) - sumOf(...others));
}
