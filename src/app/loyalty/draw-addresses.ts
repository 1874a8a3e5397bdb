import { settings } from '../../settings/settings';

/** What the birthday programme and the prize draw both ask. */
export const drawAddresses = {
  campaign: `${settings.apiUrl}/v2/campaigns/get-active-draw-campaigns`,
  terms: `${settings.apiUrl}/v2/campaigns/terms-accepted`,
  postRegister: `${settings.apiCashbackUrl}/qrs/consumer/register/sync`,
  postCoupons: `${settings.apiCashbackUrl}/qrs/coupon/by/user/sync`,
};
