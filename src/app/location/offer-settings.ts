import type { ModalController } from '../shell/core/modal-controller';
import { ConfirmModal } from '../shell/widgets/confirm.modal';

/** For a customer who refused his position: true when he wants to go to the app's settings. */
export function offerSettings(modals: ModalController): Promise<boolean> {
  return ConfirmModal.open(modals, {
    name: 'vendaro-location-switch-confirmation-modal location-switch-modal',
    image: 'assets/imgs/icons/switchLocationArrow.png',
    heading: 'Ops, você não habilitou sua localização!',
    text: 'Acesse as configurações do app para permitir.',
    yes: 'Abrir configurações',
    no: 'Voltar',
  });
}
