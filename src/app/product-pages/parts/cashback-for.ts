import type { CashbackCampaign } from '../../products/product.model';
import { roundMoney } from '../../shell/widgets/money';

/**
 * Only whole groups of units pay back, up to the most units that count for one CPF or CNPJ. To whoever has chosen
 * less than a group, the page promises what the first one brings.
 */
export function cashbackFor(campaign: CashbackCampaign, quantity: number) {
  const size = Number(campaign.qnt_minimum) || 1;
  const most = Number(campaign.value_max_document) || Infinity;
  const groups = Math.max(1, Math.floor(quantity / size));
  const paidGroups = Math.min(groups, Math.floor(most / size));
  const atMaximum = quantity >= most;
  return {
    atMaximum,
    quantity: atMaximum ? most : groups * size,
    amount: roundMoney(paidGroups * (Number(campaign.cashback_amount_receive) || 0)),
  };
}
