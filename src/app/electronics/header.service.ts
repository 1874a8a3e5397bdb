import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

export const paymentProgress = 85;

/** How far the customer is in the electronics checkout: 0 at the delivery step, then `paymentProgress`. */
@Injectable({ providedIn: 'root' })
export class HeaderService {
  private readonly headerProgress = new BehaviorSubject(0);
  readonly headerProgress$ = this.headerProgress.asObservable();

  changeHeaderProgress(progress: number): void {
    this.headerProgress.next(progress);
  }
}
