import type { ModalController } from '../shell/core/modal-controller';
import { ConfirmModal } from '../shell/widgets/confirm.modal';

/** Whether an edited phone number is to be saved, before a code is sent to it. */
export function confirmSaveInformation(modals: ModalController): Promise<boolean> {
  return ConfirmModal.open(modals, {
    heading: 'Atualização de Telefone',
    text: 'Existem alterações de contato que não foram salvas.\nDesaja salvá-las ?',
    yes: 'Salvar alterações',
    no: 'Continuar Editando',
    name: 'vendaro-confirm-save-information-modal',
  });
}
