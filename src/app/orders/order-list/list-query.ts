import { isGroupAddress } from '../../shell/core/group-address';
import type { ListQuery } from '../order.service';

export type OrdersTab = 'purchases' | 'sales';
/** How many months back the list goes; "0" is no limit. */
export type Period = '0' | '1' | '2' | '3';

export interface OrdersQuestion {
  tab: OrdersTab;
  /** From `dateParamsOf`. */
  dateParams?: string;
  search?: string;
}

/** Asks for the first page of the orders in progress, or of all. */
export function listQuery(
  { tab, dateParams, search }: OrdersQuestion,
  which: 'inProgress' | 'all',
): ListQuery {
  const parts = [
    `only_c2c=${tab === 'sales'}`,
    'page=1',
    which === 'inProgress' && 'status=2',
    dateParams,
    search && `search=${encodeURIComponent(search)}`,
  ];
  return `?${parts.filter(Boolean).join('&')}`;
}

/** A period starts on the same day of an earlier month. A day that the earlier month lacks falls into the next. */
export function dateParamsOf(period: Period, today = new Date()): string {
  if (period === '0') return '';
  const first = new Date(today.getFullYear(), today.getMonth() - Number(period), today.getDate());
  const month = twoDigits(first.getMonth() + 1);
  const day = twoDigits(first.getDate());
  return `year_in=${first.getFullYear()}&month_in=${month}&day_in=${day}`;
}

/** Where the following page is read; empty without one. The server names even its own addresses with "http". */
export function bindNextUrl(next: string | null): string {
  if (!next) return '';
  const secure = next.replace(/^http:/i, 'https:');
  if (isGroupAddress(secure)) return secure;
  return isGroupAddress(next) ? next : '';
}

function twoDigits(part: number): string {
  return String(part).padStart(2, '0');
}
