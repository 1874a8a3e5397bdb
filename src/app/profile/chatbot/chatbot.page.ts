import { Component, signal } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { settings } from '../../../settings/settings';
import { NetworkService } from '../../device/network.service';
import { PlatformService } from '../../device/platform.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';

/** The chat's page builds itself for this long after it has loaded, in milliseconds. */
const buildingTime = 8000;

/** The group's chat bot, a web page in a frame that can't lead the app itself away. No screen leads here. */
@Component({
  selector: 'vendaro-chatbot',
  imports: [IonButton, IonSpinner],
  template: `
    <iframe
      title="Chat"
      allow="geolocation; fullscreen"
      sandbox="allow-scripts allow-same-origin allow-forms allow-modals allow-downloads allow-popups allow-popups-to-escape-sandbox"
      [class.is-hidden]="iframeHidden()"
      [inert]="iframeHidden()"
      [src]="chatBotUrl"
      (load)="dismissLoading()"
    ></iframe>
    @if (!iframeHidden()) {
      <!-- Lies over the back arrow of the chat's own bar, which would lead nowhere. -->
      <button type="button" class="v-plain leave" aria-label="Voltar" (click)="goBack()"></button>
    } @else if (!offline()) {
      <div class="v-empty" role="status">
        <ion-spinner aria-hidden="true" />
        <p>Carregando o Chat</p>
        <ion-button fill="outline" (click)="goBack()">Voltar</ion-button>
      </div>
    }
  `,
  styles: `
    :host {
      justify-content: center;
      padding-block: var(--ion-safe-area-top, 0) var(--ion-safe-area-bottom, 0);
      background: var(--v-surface);
    }
    iframe {
      flex: 1;
      border: 0;
    }
    .is-hidden {
      flex: none;
      height: 0;
      opacity: 0;
    }
    .leave {
      position: absolute;
      top: var(--ion-safe-area-top, 0);
      width: 100%;
      height: 53px;
    }
  `,
})
export class ChatbotPage {
  protected readonly chatBotUrl = this.sanitizer.bypassSecurityTrustResourceUrl(settings.chatBotUrl);
  protected readonly iframeHidden = signal(true);
  protected readonly offline = signal(false);

  constructor(
    private readonly sanitizer: DomSanitizer,
    private readonly platform: PlatformService,
    private readonly network: NetworkService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  async ionViewWillEnter(): Promise<void> {
    this.offline.set(!this.platform.isIos && (await this.network.isOffline()));
    if (!this.offline()) return;
    await ConfirmModal.open(this.modalController, {
      name: 'vendaro-network-connection-modal location-switch-modal',
      image: 'assets/imgs/offline.svg',
      heading: 'No momento não é possivel connectar!',
      text: 'Verifique sua conexão com a internet e tente novamente',
      yes: 'Ok, Entendi',
    });
    await this.goBack();
  }

  protected dismissLoading(): void {
    setTimeout(() => this.iframeHidden.set(false), buildingTime);
  }

  protected async goBack(): Promise<void> {
    if (!(await this.navController.pop())) await this.navController.navigateBack('/tabs/menu');
  }
}
