import { type Animation, createAnimation, type TransitionOptions } from '@ionic/core/components';
import { prefersStillness } from '../device/prefers-stillness';

const milliseconds = 150;

/** The way from page to page. No tap counts while pages move, and the toolkit's own way takes over half a second. */
export function slidePages(_outlet: HTMLElement, pages: TransitionOptions): Animation {
  const { enteringEl, leavingEl, direction } = pages;
  const back = direction === 'back';
  const above = 'translateX(100%)';
  const below = 'translateX(-30%)';
  const entering = createAnimation()
    .addElement(enteringEl)
    .beforeRemoveClass('ion-page-invisible')
    .fromTo('transform', back ? below : above, 'translateX(0)');
  const leaving = createAnimation()
    .addElement(leavingEl ?? [])
    .fromTo('transform', 'translateX(0)', back ? above : below);
  (back ? leaving : entering)
    .beforeStyles({ 'box-shadow': 'var(--v-shadow-sheet)' })
    .afterClearStyles(['box-shadow']);
  return createAnimation()
    .duration(prefersStillness() ? 1 : milliseconds)
    .easing('cubic-bezier(0.2, 0.8, 0.2, 1)')
    .addAnimation([entering, leaving]);
}
