/** How a route's page is framed, in its `data`. A route without a word takes it from the one above. */
export interface PageLook {
  /** Shown, unless a route says otherwise. */
  tabBar?: boolean;
  /** Shows who the customer is, where he lives or what he buys: nothing that the recording service may read. */
  personal?: boolean;
  /** The colour at the top of the page: the theme's, unless a route says otherwise. */
  statusBar?: 'theme' | 'white' | 'ground' | 'party' | 'hidden';
  /** The page belongs to the visit to a store in which it was opened. Its address names the store under this word. */
  inStore?: 'id' | 'marketId' | 'market-id';
}
