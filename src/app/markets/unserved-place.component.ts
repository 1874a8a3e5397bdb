import { Component } from '@angular/core';
import { PlaceChoiceService } from '../location/place-choice.service';
import { ButtonEmptyComponent } from '../shell/widgets/button-empty.component';

/** Stands where stores would be, at a place that none serves, and leads to another place. */
@Component({
  selector: 'app-unserved-place',
  imports: [ButtonEmptyComponent],
  template: `
    <div class="v-empty">
      <img src="assets/imgs/empty-place.svg" alt="" />
      <b>Ainda não temos lojas por aqui.</b>
      <vendaro-button-empty action="Escolher outro local" (click)="placeChoice.ask()" />
    </div>
  `,
})
export class UnservedPlaceComponent {
  constructor(protected readonly placeChoice: PlaceChoiceService) {}
}
