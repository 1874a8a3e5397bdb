import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** How far the customer is in the electronics checkout: 0 at the delivery step, 85 at the payment step. */
@Injectable({ providedIn: 'root' })
export class HeaderService {
  private readonly headerProgress = new BehaviorSubject(0);
  readonly headerProgress$ = this.headerProgress.asObservable();

  changeHeaderProgress(progress: number): void {
    this.headerProgress.next(progress);
  }
}
