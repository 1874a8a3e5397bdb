import type { ModalController } from '../../shell/core/modal-controller';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';

/** True when products are to leave a list or a combo although its discount may go with them. */
export function confirmRemoval(modals: ModalController, qtdMin: number | null): Promise<boolean> {
  const need = `A promoção necessita de no mínimo ${qtdMin} ${qtdMin === 1 ? 'item' : 'itens'} para ser ativada. `;
  return ConfirmModal.open(modals, {
    name: 'app-modal-confirm-buy-progressive-discount-list',
    image: 'assets/imgs/attention.svg',
    heading: 'Tem certeza que deseja desmarcar o item?',
    text: `${qtdMin === null ? '' : need}Deseja prosseguir mesmo assim?`,
    yes: 'Remover itens',
    no: 'Continuar com o item',
    danger: true,
  });
}
