import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

@Component({
  selector: 'vendaro-menu',
  imports: [IonContent],
  template: '<ion-content><h1>Inicio</h1></ion-content>',
})
export class MenuPage {}
