import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivateFn, RouterStateSnapshot } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { UserService } from './user.service';

/** Keeps a page for signed-in people; others land on the sign-in pages, which know where they wanted to go. */
@Injectable({ providedIn: 'root' })
class AuthGuard {
  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
  ) {}

  async canActivate(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<boolean> {
    if (await this.userService.getCurrentUser()) return true;
    void this.navController.navigateForward('/auth', { queryParams: { next: state.url } });
    return false;
  }
}

export const signedIn: CanActivateFn = (route, state) => inject(AuthGuard).canActivate(route, state);
