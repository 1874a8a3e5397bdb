import { Pipe, type PipeTransform } from '@angular/core';

/** All that a screen shows of a card's number: "•••• 0011". Nothing where there is none, as with a voucher's account. */
export function cardNumber(number: string | null | undefined): string {
  const lastFour = (number ?? '').replace(/\D/g, '').slice(-4);
  return lastFour && `•••• ${lastFour}`;
}

@Pipe({ name: 'cardNumber' })
export class CardNumberPipe implements PipeTransform {
  transform = cardNumber;
}
