import type { CashbackCampaign } from '../../products/product.model';
import { roundMoney } from '../../shell/widgets/money';

/** Whole groups pay back: one is promised while less is chosen, and no more than one document can get. */
export function cashbackFor(campaign: CashbackCampaign, quantity: number) {
  const size = Number(campaign.qnt_minimum) || 1;
  const most = Number(campaign.value_max_document) || Infinity;
  const groups = Math.max(1, Math.floor(quantity / size));
  const atMaximum = quantity >= most;
  return {
    atMaximum,
    quantity: atMaximum ? most : groups * size,
    amount: roundMoney(
      Math.min(groups, Math.floor(most / size)) * (Number(campaign.cashback_amount_receive) || 0),
    ),
  };
}
