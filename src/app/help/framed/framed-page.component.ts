import { Component, input, ViewEncapsulation } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderComponent } from '../../shell/header/header.component';

/** The layout of a page that holds only a frame. Each page writes its own `iframe`, with a constant address. */
@Component({
  selector: 'app-framed-page',
  imports: [HeaderComponent, IonContent],
  template: `
    <vendaro-header backButton [title]="heading()" />
    <ion-content [scrollY]="false"><ng-content /></ion-content>
  `,
  styles: `
    app-framed-page {
      display: contents;
    }
    app-framed-page .webPage {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class FramedPageComponent {
  readonly heading = input.required<string>();
}
