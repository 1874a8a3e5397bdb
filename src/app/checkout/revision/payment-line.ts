import { numberToBRL } from '../../shell/widgets/number-to-brl.pipe';
import type { PaymentDraft } from '../payment-draft';

const pictures = 'assets/imgs';
const drawnBrands = ['american', 'diners', 'elo', 'hypercard', 'jcb', 'master', 'quelvi', 'visa'];

export function paymentLine(payment: PaymentDraft): { picture: string; text: string; installments?: string } {
  switch (payment.typePaymentSelected()) {
    case 'credit-card': {
      const brand = payment.chosenMethods()['credit-card']?.brand?.toLowerCase() ?? '';
      const count = payment.installmentSelected();
      return {
        picture: `${pictures}/cards/${drawnBrands.includes(brand) ? brand : 'card-outline'}.svg`,
        text: 'Cartão de crédito',
        installments: `(${count}x de R$ ${numberToBRL(payment.besideWallet() / count)})`,
      };
    }
    case 'pix':
      return { picture: `${pictures}/icons/icon-payment-pix.svg`, text: 'Pagamento via Pix' };
    case 'voucher':
      return { picture: `${pictures}/icons/icon-payment-vr.svg`, text: 'Vale alimentação' };
    case 'ticket':
      return { picture: `${pictures}/cards/ticket.svg`, text: 'Vale refeição' };
    case 'boleto_borcelo':
      return {
        picture: `${pictures}/icons/boleto.svg`,
        text: `Boleto - ${payment.billetDeadline()?.descricao ?? ''}`,
      };
  }
}

/** What the payment still lacks. */
export function paymentMessages(payment: PaymentDraft): string[] {
  const kind = payment.typePaymentSelected();
  return [
    kind !== 'boleto_borcelo' && !payment.hasMethod() && 'Selecione um cartão na aba pagamento!',
    kind === 'credit-card' &&
      !payment.cardValueCVV() &&
      'Digite o código de segurança do cartão na aba pagamento!',
  ].filter((message) => typeof message === 'string');
}
