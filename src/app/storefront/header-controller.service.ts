import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** No screen asks it yet: whether the store front's header is a narrow one. */
@Injectable({ providedIn: 'root' })
export class HeaderController {
  private readonly compactMode = new BehaviorSubject(false);
  readonly isCompactMode = this.compactMode.asObservable();

  compact(): void {
    this.compactMode.next(true);
  }

  expand(): void {
    this.compactMode.next(false);
  }
}
