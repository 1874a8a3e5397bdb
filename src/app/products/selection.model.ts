import type { Pack, Product } from './product.model';

/** A store's campaign, as its banner shows it. */
export interface SelectionBanner {
  id: number | string;
  commercial_name: string;
  banner_mobile: string;
  /** When set, the banner leads there and not to the selection. */
  external_link?: string | null;
  /** 1 shows the remaining time. */
  countdown: number;
  countdown_background: string | null;
  /** The last day: "2026-12-31". */
  end_date: string;
  /** On `end_date`, in local time. */
  end_hour?: string | null;
}

/** Products or packs that a store presents together for a time. */
export interface Selection extends SelectionBanner {
  /** Markup. */
  description?: string | null;
  banner_cover_mobile: string;
  items: Product[];
  /** When there are any, they are shown in place of `items`. */
  packs: Pack[];
}
