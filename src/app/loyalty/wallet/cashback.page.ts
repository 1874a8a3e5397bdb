/*
 * Finds out on each entry who is visiting and, for a person only, reads the balance and the
 * transactions. Both readings hang on the visitor signal: ionViewWillEnter sets it by way of
 * loadData, ionViewDidLeave clears it, and the two resources load only while it says person. When
 * the app returns to this page, they are reloaded without a change of visitor.
 */
import { Component, ElementRef, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewDidLeave, ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { keypadOutline, listOutline, walletOutline } from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import { QrService } from '../../checkout/qr.service';
import { appReturnsTo } from '../../device/page-entries';
import { lastValueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { CardBalanceComponent } from './card-balance.component';
import { ListTransactionComponent } from './statement/list-transaction.component';
import { TokenGenerationComponent } from './token-generation/token-generation.component';

// These drawings belong to the names in optionCashback, so a new option there needs its icon here
// too.
addIcons({ keypadOutline, listOutline, walletOutline });

/**
 * The money that came back to a person: how much, the code to spend it at a till, and where it came from. No screen
 * leads here.
 */
@Component({
  selector: 'orvo-cashback',
  imports: [
    CardBalanceComponent,
    HeaderComponent,
    IonContent,
    IonIcon,
    IonSkeletonText,
    ListTransactionComponent,
    LoadFailedComponent,
    TokenGenerationComponent,
  ],
  templateUrl: './cashback.page.html',
  styles: `
    ion-skeleton-text {
      height: 88px;
      --border-radius: var(--v-r-card);
    }
    .v-empty {
      min-height: 100%;
      align-content: center;
      gap: var(--v-5);
    }
    .v-empty img {
      height: 40px;
    }
    ul {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--v-4);
    }
    li {
      display: grid;
      flex: 1 1 5rem;
      align-content: start;
      justify-items: center;
      gap: var(--v-2);
    }
    .v-ic {
      background: var(--v-surface);
    }
  `,
})
export class CashbackPage implements ViewWillEnter, ViewDidLeave {
  /** Undefined while the page isn't shown, so that each visit reads the wallet again and gets a token of its own. */
  protected readonly visitor = signal<'person' | 'company' | 'guest' | undefined>(undefined);
  /**
   * Passed as a function, so that the request starts when the resource loads and not when the page
   * is built.
   */
  protected readonly balance = this.read(() => this.qrService.getBalance());
  protected readonly transactions = this.read(() => this.qrService.getTransactions());
  protected readonly knownBalance = lastValueOf(this.balance, this.visitor);
  protected readonly knownTransactions = lastValueOf(this.transactions, this.visitor);
  protected readonly optionCashback = [
    { icon: 'wallet-outline', text: 'consultar saldo' },
    { icon: 'keypad-outline', text: 'gerar token' },
    { icon: 'list-outline', text: 'consultar extrato' },
  ];

  /**
   * takeUntilDestroyed() without an argument needs Angular's injection context, so the
   * subscription has to be made here and not in a lifecycle hook.
   */
  constructor(
    private readonly qrService: QrService,
    private readonly userService: UserService,
    host: ElementRef<HTMLElement>,
  ) {
    // He may have paid at a till since.
    appReturnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // For a company or a guest both resources are idle, and reload() then does nothing.
        for (const read of [this.balance, this.transactions]) read.reload();
      });
  }

  ionViewWillEnter(): void {
    // Ionic doesn't wait for this hook: the page comes in with the visitor still undefined until
    // loadData has its answer.
    void this.loadData();
  }

  ionViewDidLeave(): void {
    // Without this, the next visit would set the same value again, and a signal that gets an equal
    // value notifies nobody: the resources would not load anew.
    this.visitor.set(undefined);
  }

  private async loadData(): Promise<void> {
    // Asked first, since a company is settled by this alone and needs no look at the current user.
    if (await this.userService.checkUserIsPJ()) {
      this.visitor.set('company');
      return;
    }
    const user = await this.userService.getCurrentUser();
    // Setting person is what starts both readings; guest leaves them idle.
    this.visitor.set(user ? 'person' : 'guest');
  }

  /** Only for a person: companies and guests have no wallet. */
  private read<T>(ask: () => Promise<T>) {
    // resource() needs the injection context too, so this method may be called from field
    // initializers or the constructor, but not later.
    return resource({
      // A person gives true. Company, guest and undefined give false, which || makes undefined,
      // and a resource whose params are undefined doesn't run its loader. A plain false would run
      // it.
      params: () => this.visitor() === 'person' || undefined,
      loader: () => waitedFor(ask()),
    });
  }
}
