import type { ModalController } from '../../shell/core/modal-controller';
import { IdentificationModal, type InvoicedSale } from './identification.modal';

/** A customer who is asked says no. */
const modals = {
  create: () =>
    Promise.resolve(
      Object.assign(document.createElement('div'), {
        present: () => Promise.resolve(),
        onDidDismiss: () => Promise.resolve({ data: false }),
      }),
    ),
} as unknown as ModalController;

it.each([
  { external: false, total: 900, isCompanyAccount: false, answer: undefined },
  { external: true, total: 499.99, isCompanyAccount: false, answer: false },
  { external: true, total: 500, isCompanyAccount: false, answer: true },
  { external: true, total: 10, isCompanyAccount: true, answer: true },
])(
  'external $external, $total of 500, company $isCompanyAccount: $answer',
  async ({ external, answer, ...sale }) => {
    const profile = { cpf: '100.200.301-69' } as InvoicedSale['profile'];
    const market = { is_external_sale: external };
    expect(await IdentificationModal.ask(modals, { ...sale, market, profile, limit_by_state: 500 })).toBe(
      answer,
    );
  },
);
