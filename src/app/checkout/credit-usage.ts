import type { CreditLimit } from '../account/user.model';

/** How much of a credit is used, from 0 to 100, and the colour that says so. No credit is a full bar. */
export function creditUsage(credit?: Pick<CreditLimit, 'used_limit' | 'credit_limit'> | null) {
  const used = Number(credit?.used_limit) || 0;
  const limit = Number(credit?.credit_limit) || 0;
  const percentage = used >= limit ? 100 : (used / limit) * 100;
  const color = percentage <= 50 ? 'green' : percentage < 100 ? 'amber' : 'red';
  // Below 0, more than the whole credit is free: the bar is full and green.
  return { width: percentage < 0 ? 100 : percentage, color };
}
