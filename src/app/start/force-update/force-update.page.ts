import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AppStoreService } from '../../device/app-store.service';
import { ButtonComponent } from '../../shell/widgets/button.component';

/** Asks for an update, and leads to it. No screen leads here. */
@Component({
  selector: 'app-force-update',
  imports: [ButtonComponent, IonContent],
  template: `
    <ion-content>
      <div class="v-empty">
        <img src="assets/imgs/update.svg" alt="" />
        <h2>Ops, app desatualizado!</h2>
        <p>Atualize seu aplicativo agora e<br />garanta acesso a todas as novas<br />funcionalidades.</p>
        <vendaro-button action="Atualizar" (click)="goStore()" />
      </div>
    </ion-content>
  `,
  styles: `
    .v-empty {
      box-sizing: border-box;
      min-height: 100%;
      align-content: center;
    }
  `,
})
export class ForceUpdatePage {
  constructor(private readonly appStore: AppStoreService) {}

  protected goStore(): Promise<void> {
    return this.appStore.openStorePage();
  }
}
