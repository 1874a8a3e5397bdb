import { Component, computed, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import {
  appsOutline,
  cardOutline,
  chatboxOutline,
  chevronForwardOutline,
  chevronUpOutline,
  listOutline,
  walletOutline,
} from 'ionicons/icons';
import { logFailure } from '../../shell/core/log-failure';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { searchFor } from '../../shell/widgets/without-accents';
import { Accordion } from './accordion';
import { type FaqTheme, listArticles, optionsMarket } from './questions';

addIcons({
  appsOutline,
  cardOutline,
  chatboxOutline,
  chevronForwardOutline,
  chevronUpOutline,
  listOutline,
  walletOutline,
});

/** The help centre: suggested questions, four themes, one search for all of them, and the way to a person. */
@Component({
  selector: 'vendaro-faq',
  imports: [ButtonEmptyComponent, HeaderComponent, IonContent, IonIcon, IonToolbar, SearchBarComponent],
  templateUrl: './faq.page.html',
  styleUrl: './faq.page.scss',
})
export class FaqPage {
  protected readonly optionsMarket = optionsMarket;
  /** None on the home view. */
  protected readonly theme = signal<FaqTheme | undefined>(undefined);
  protected readonly search = signal('');
  protected readonly shown = computed(() => {
    const isMeant = searchFor(this.search());
    const entries = this.theme()?.entries ?? listArticles;
    return entries.filter(({ question }) => isMeant(question));
  });
  protected readonly accordion = new Accordion();

  private readonly content = viewChild.required(IonContent);

  constructor(private readonly supportChat: SupportChatService) {}

  protected listFaq(theme?: FaqTheme): void {
    this.theme.set(theme);
    void this.content().scrollToTop();
  }

  protected openSupportChat(): void {
    this.supportChat.open().catch(logFailure('Support chat'));
  }
}
