/*
 * Maps the addresses of the prize draw to pages that are each loaded when first visited, and
 * guards the scratch page.
 */
import { inject, NgModule } from '@angular/core';
import { type CanActivateFn, Router, RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../../shell/core/page-look';

/** Opens the scratch page only from the list of cards, which tells the card's id. */
const withCard: CanActivateFn = () => {
  const router = inject(Router);
  // A navigation with the state `{ id: 0 }` passes too, because only undefined is refused. An
  // address opened directly has no state, so the guard returns a URL tree and the router redirects
  // to the list.
  return router.currentNavigation()?.extras.state?.['id'] !== undefined || router.parseUrl('/prize-draw');
};

const routes: Routes = [
  { path: '', loadComponent: () => import('./home/prize-draw.page').then((m) => m.PrizeDrawPage) },
  {
    path: 'scratch',
    canActivate: [withCard],
    loadComponent: () => import('./scratch/scratch-card.page').then((m) => m.ScratchCardPage),
  },
  {
    path: 'form',
    data: { statusBar: 'theme' } satisfies PageLook,
    loadComponent: () => import('./pages/form.page').then((m) => m.FormPage),
  },
  { path: 'how-works', loadComponent: () => import('./pages/how-works.page').then((m) => m.HowWorksPage) },
  { path: 'prizes', loadComponent: () => import('./pages/prizes.page').then((m) => m.PrizesPage) },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PrizeDrawModule {}
