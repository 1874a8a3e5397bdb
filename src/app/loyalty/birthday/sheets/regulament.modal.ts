import { afterNextRender, Component, type ElementRef, type OnDestroy, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import Panzoom, { type PanzoomObject } from '@panzoom/panzoom';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { HeaderComponent } from '../../../shell/header/header.component';
import { regulationText } from '../../regulation-text';

addIcons({ closeOutline });

/** The regulation as it was filed. Two fingers, a double tap or a mouse's wheel make it larger. */
@Component({
  selector: 'app-regulament',
  imports: [HeaderComponent, IonIcon],
  template: `
    <vendaro-header title="Regulamento">
      <button
        slot="start"
        type="button"
        class="v-icon-btn"
        aria-label="Fechar"
        (click)="modalController.dismiss()"
      >
        <ion-icon name="close-outline" aria-hidden="true" />
      </button>
    </vendaro-header>
    <div class="frame" (wheel)="zoom?.zoomWithWheel($event)" (dblclick)="toggleZoom($event)">
      <img #picture src="assets/imgs/icons/Regulamento.jpg" [alt]="text" />
    </div>
  `,
  styles: `
    .frame {
      flex: 1;
      min-height: 0;
      background: var(--v-surface);
    }
    img {
      display: block;
      width: 100%;
      min-height: 100%;
      object-fit: contain;
      object-position: top;
    }
  `,
})
export class RegulamentModal implements OnDestroy {
  protected readonly text = regulationText.join(' ');
  protected zoom?: PanzoomObject;
  private readonly picture = viewChild.required<ElementRef<HTMLElement>>('picture');

  constructor(protected readonly modalController: ModalController) {
    afterNextRender(() => {
      this.zoom = Panzoom(this.picture().nativeElement, { minScale: 1, maxScale: 4, contain: 'outside' });
    });
  }

  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: RegulamentModal, cssClass: 'fullscreen-modal' });
  }

  ngOnDestroy(): void {
    this.zoom?.destroy();
  }

  protected toggleZoom(tap: MouseEvent): void {
    this.zoom?.zoomToPoint(this.zoom.getScale() > 1 ? 1 : 2, tap);
  }
}
