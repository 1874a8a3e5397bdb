import {
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import type { IonicConfig } from '@ionic/core';
import { initialize } from '@ionic/core/components';
import { dragStrips } from '../device/drag-strips';
import { drawFirstPageAtOnce } from '../device/draw-first-page';
import { keepFocus } from '../device/focus';
import { PageService } from '../device/page.service';
import { keepOverlaysStill } from '../device/prefers-stillness';

/** Ionic as `provideIonicAngular` sets it up, without its modals and popovers: those come when one opens. */
export function provideToolkit(config: IonicConfig & { useSetInputAPI?: boolean }): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ConfigToken, useValue: config },
    provideAppInitializer(() => {
      inject(PageService).addClass('ion-ce');
      initialize(config);
      keepOverlaysStill();
      dragStrips();
      keepFocus();
      void drawFirstPageAtOnce();
    }),
    provideComponentInputBinding(),
    AngularDelegate,
  ]);
}
