/*
 * Takes a card's id from the navigation that led here, asks the server to scratch that card, and
 * keeps either the answer or a failure flag for the template. The id is read in the constructor,
 * since it travels in the router's navigation state and not in the address. After that, reveal()
 * may run again with the same id, and voltar() leaves for the draw's page.
 */
import { Component, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { LoadingService } from '../../../shell/core/loading.service';
import { logFailure } from '../../../shell/core/log-failure';
import { ButtonEmptyComponent } from '../../../shell/widgets/button-empty.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../../shell/widgets/number-to-brl.pipe';
import type { ScratchCard } from '../../draw.model';
import { PrizeDrawService } from '../prize-draw.service';
import { RateAppComponent } from '../rate-app.component';
import { ScratchSurfaceComponent } from './scratch-surface.component';

/** One scratch card. Only the server knows whether it wins. */
@Component({
  selector: 'vendaro-scratch-card',
  imports: [
    ButtonEmptyComponent,
    IonContent,
    LoadFailedComponent,
    NumberToBRLPipe,
    RateAppComponent,
    ScratchSurfaceComponent,
  ],
  templateUrl: './scratch-card.page.html',
  styleUrl: '../draw-page.scss',
})
export class ScratchCardPage {
  protected readonly raspada = signal<ScratchCard | undefined>(undefined);
  protected readonly failed = signal(false);
  private readonly idRaspadinha: ScratchCard['id'];

  constructor(
    private readonly http: PrizeDrawService,
    private readonly loading: LoadingService,
    private readonly navController: NavController,
    router: Router,
  ) {
    // currentNavigation() is null once the navigation has ended, so the last successful one stands
    // in for it.
    const navigation = router.currentNavigation() ?? router.lastSuccessfulNavigation();
    this.idRaspadinha = navigation?.extras.state?.['id'] as ScratchCard['id'];
  }

  /** A customer may try again after a failure: the server gives a card that is scratched twice the same result. */
  protected async reveal(): Promise<void> {
    // Cleared before the request, so that an earlier failure doesn't stay on while the new attempt
    // runs.
    this.failed.set(false);
    // The catch turns a rejection into an empty card, so the two lines below run in either case.
    const card = await this.loading
      .untilAnswered(() => this.http.PerformScrape({ id: this.idRaspadinha }), 'Carregando...')
      .catch(logFailure('Scratching'));
    this.raspada.set(card);
    this.failed.set(!card);
  }

  protected async voltar(): Promise<void> {
    // Makes the draw's page the root of the stack, so that going back doesn't return to this card.
    await this.navController.navigateRoot('/prize-draw');
  }
}
