import type { ModalController } from '../../shell/core/modal-controller';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { RegisterBusinessModal } from './register-business.modal';

/** No screen asks it yet: invites the customer to register a business, and shows him the form when he has one. */
export async function openWelcomeModal(modals: ModalController): Promise<void> {
  const hasBusiness = await ConfirmModal.open(modals, {
    name: 'vendaro-welcome-modal welcome-modal',
    image: 'assets/imgs/icons/welcomeLogin.png',
    heading: 'Aqui tem tudo para sua casa e para o seu negócio!',
    text: 'Você possui um negócio e deseja comprar com condições especiais?',
    yes: 'Sim',
    no: 'Não',
  });
  if (hasBusiness) await RegisterBusinessModal.open(modals);
}
