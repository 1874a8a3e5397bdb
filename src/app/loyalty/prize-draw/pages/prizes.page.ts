/*
 * Shows the pictures of the campaign's prizes in their set order. The campaign lives in
 * `DrawCampaignService`, shared with the draw's first page; this page reads it only when the
 * service still has none. The gallery is computed from that shared signal, so it appears by itself
 * once the read is done. A failed read offers a retry, but only while there are no pictures.
 */
import { Component, computed, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { innerRecordsOf } from '../../../shell/core/records-of';
import { waitedFor } from '../../../shell/core/waited-for';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../../shell/widgets/load-failed.component';
import type { DrawCampaign } from '../../draw.model';
import { DrawCampaignService } from '../draw-campaign.service';

addIcons({ closeOutline });

@Component({
  selector: 'vendaro-prizes',
  imports: [ButtonComponent, IonContent, IonIcon, LoadFailedComponent],
  template: `
    <ion-content>
      <div class="v-page v-stack">
        <button type="button" class="v-icon-btn close" aria-label="Fechar" (click)="voltar()">
          <ion-icon name="close-outline" aria-hidden="true" />
        </button>
        @if (campaignData().image_award; as award) {
          <img [src]="award" alt="Imagem sorteio" width="120" height="120" />
        }
        <h1><b>Prêmios participantes</b></h1>
        @if (gallery().length) {
          <div class="v-strip" role="group" tabindex="0" aria-label="Prêmios">
            @for (prize of gallery(); track prize) {
              <img [src]="prize.url_imagem" alt="Números da sorte" width="231" height="231" />
            }
          </div>
        } @else if (reading.error()) {
          <app-load-failed (retry)="reading.reload()" />
        }
        <vendaro-button action="Voltar" (click)="voltar()" />
      </div>
    </ion-content>
  `,
  styleUrl: '../draw-page.scss',
  styles: `
    .v-strip {
      justify-content: safe center;
    }
    .v-strip img {
      padding: var(--v-4);
      border-radius: var(--v-r-card);
      background: var(--v-surface);
      object-fit: contain;
    }
  `,
})
export class PrizesPage {
  protected readonly campaignData = this.drawCampaignService.campaignData;
  /**
   * Sorts by `order` ascending, so prizes numbered 3, 1, 2 show as 1, 2, 3. While the campaign is
   * unread `galery` is undefined, and the template shows no strip for an empty result.
   */
  protected readonly gallery = computed(() =>
    innerRecordsOf<DrawCampaign['galery'][number]>(this.campaignData().galery, 'url_imagem').sort(
      (one, other) => one.order - other.order,
    ),
  );
  /** The draw's first page has read the campaign, but a customer may open this page by its address. */
  protected readonly reading = resource({
    // An object without keys is the service's starting value and means that nothing has been read.
    // The loader returns nothing, as its result arrives through `campaignData`; the resource is
    // there for its error and its `reload`. Signals read inside a loader are not tracked, so
    // filling the campaign does not start it again.
    loader: async () => {
      if (Object.keys(this.campaignData()).length === 0)
        await waitedFor(this.drawCampaignService.getActiveDrawCampaigns());
    },
  });

  constructor(
    private readonly drawCampaignService: DrawCampaignService,
    private readonly navController: NavController,
  ) {}

  /**
   * Goes to a fixed address instead of back in the history, which also works for a customer who
   * came here directly.
   */
  protected async voltar(): Promise<void> {
    await this.navController.navigateRoot('/prize-draw');
  }
}
