import { registerLocaleData } from '@angular/common';
import portuguese from '@angular/common/locales/pt';
import { type ApplicationConfig, LOCALE_ID, provideBrowserGlobalErrorListeners } from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  UrlSerializer,
  withComponentInputBinding,
  withDisabledInitialNavigation,
  withPreloading,
} from '@angular/router';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideToolkit } from './provide-toolkit';
import { IdlePreloading } from './idle-preloading';
import { KnownParamsSerializer } from './known-params-serializer';
import { rootRoutes } from './root.routes';
import { slidePages } from './slide-pages';

registerLocaleData(portuguese);

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: LOCALE_ID, useValue: 'pt-BR' },
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    { provide: UrlSerializer, useClass: KnownParamsSerializer },
    provideToolkit({
      mode: 'ios',
      useSetInputAPI: true,
      hardwareBackButton: false,
      navAnimation: slidePages,
    }),
    provideRouter(
      rootRoutes,
      withComponentInputBinding(),
      // `StartUpService` opens the first screen when it is ready for it.
      withDisabledInitialNavigation(),
      withPreloading(IdlePreloading),
    ),
  ],
};
