import { type AfterViewInit, Component, type ElementRef, viewChild } from '@angular/core';
import { AppStoreService } from '../../device/app-store.service';
import { ButtonComponent } from '../../shell/widgets/button.component';

/** Covers the whole app when the servers no longer work with it. Only a newer version takes the layer away. */
@Component({
  selector: 'app-update-layer',
  imports: [ButtonComponent],
  template: `
    <dialog
      #layer
      class="v-card"
      closedby="none"
      aria-labelledby="outdated"
      (cancel)="$event.preventDefault()"
      (close)="layer.showModal()"
    >
      <img src="assets/imgs/update.svg" alt="" width="176" height="132" />
      <h2 id="outdated">Ops, app desatualizado!</h2>
      <p>Atualize seu aplicativo agora e<br />garanta acesso a todas as novas<br />funcionalidades.</p>
      <vendaro-button action="Atualizar" (click)="goStore()" />
    </dialog>
  `,
  styles: `
    dialog {
      box-sizing: border-box;
      width: calc(100% - 2 * var(--v-page));
      max-width: 360px;
      padding: var(--v-6);
      border: 0;
      color: var(--v-ink-2);
      text-align: center;
    }

    dialog::backdrop {
      background: rgb(21 24 31 / 72%);
    }

    h2 {
      margin-block: var(--v-3) var(--v-2);
      color: var(--v-ink);
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
      /* The heading's longest word fits a small phone in large text too. */
      font-size: min(var(--v-t-title), 8.5vw);
    }

    vendaro-button {
      margin-top: var(--v-6);
    }
  `,
})
export class UpdateLayerComponent implements AfterViewInit {
  private readonly layer = viewChild.required<ElementRef<HTMLDialogElement>>('layer');

  constructor(private readonly appStore: AppStoreService) {}

  ngAfterViewInit(): void {
    this.layer().nativeElement.showModal();
  }

  protected goStore(): Promise<void> {
    return this.appStore.openStorePage();
  }
}
