import { Pipe, type PipeTransform } from '@angular/core';
import type { SavedCard } from './payment.model';

/** All that a screen shows of a card's number. A Ticket account may have none. */
@Pipe({ name: 'lastFour' })
export class LastFourPipe implements PipeTransform {
  transform({ card_number }: Pick<SavedCard, 'card_number'>): string {
    return String(card_number ?? '')
      .replace('-', '')
      .slice(-4);
  }
}
