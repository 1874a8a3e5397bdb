import { computed, Injectable, type OnDestroy, signal } from '@angular/core';
import { Subject, type Subscription } from 'rxjs';
import { QrService } from '../checkout/qr.service';
import { sleep } from '../device/sleep';
import { countdown } from '../shell/core/countdown';
import { logFailure } from '../shell/core/log-failure';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { waitedFor } from '../shell/core/waited-for';
import { clockOf } from '../shell/widgets/clock-of';

/** How long a code is valid, in seconds. */
const lifetime = 120;

/** The code that a customer types into a store's card machine. Its screen lists this class as a provider. */
@Injectable()
export class TillToken implements OnDestroy {
  private readonly token = signal('');
  private readonly seconds = signal(0);
  private readonly unread = signal(false);
  private readonly ends = new Subject<void>();
  private readonly asking = oneAtATime();
  private clock?: Subscription;
  private closed = false;

  /** The last code that came; empty before the first. */
  readonly code = this.token.asReadonly();
  readonly valid = computed(() => this.seconds() > 0);
  /** How long the code is still valid: "01:59". */
  readonly time = computed(() => clockOf(this.seconds()));
  readonly busy = this.asking.busy;
  /** The last request brought no code. */
  readonly failed = this.unread.asReadonly();
  readonly ranOut$ = this.ends.asObservable();

  constructor(private readonly qrService: QrService) {}

  ngOnDestroy(): void {
    this.closed = true;
    this.clock?.unsubscribe();
  }

  /** The former code and its countdown go on until the new one is there. Never fails: `failed` tells. */
  async ask(): Promise<void> {
    await this.asking.run(async () => {
      this.unread.set(false);
      const answer = await waitedFor(this.qrService.getToken()).catch(logFailure('Till token'));
      this.unread.set(!answer);
      if (answer && !this.closed) this.start(answer.token);
    });
  }

  /** Asks until a code comes or the screen closes. */
  async renew(): Promise<void> {
    while (!this.closed) {
      await this.ask();
      if (!this.failed()) return;
      await sleep(1000);
    }
  }

  private start(token: string): void {
    this.token.set(token);
    this.seconds.set(lifetime);
    this.clock?.unsubscribe();
    this.clock = countdown(lifetime).subscribe({
      next: (left) => this.seconds.set(left),
      complete: () => this.ends.next(),
    });
  }
}
