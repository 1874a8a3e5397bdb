import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/start/app.component';
import { appConfig } from './app/start/app.config';

// Not in one breath with reading the bundle: together they would hold up a slow phone for too long.
setTimeout(() => {
  bootstrapApplication(AppComponent, appConfig).catch((reason: unknown) => console.error(reason));
});
