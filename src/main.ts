import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/shell/start/app.component';
import { appConfig } from './app/shell/start/app.config';

bootstrapApplication(AppComponent, appConfig).catch((reason: unknown) => console.error(reason));
