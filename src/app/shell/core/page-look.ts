/** What stands around a page, given as the `data` of its route. A route inherits what it leaves out. */
export interface PageLook {
  /** Whether the page shows the tab bar: it does, unless a route says otherwise. */
  tabBar?: boolean;
  /** The page shows who the customer is, where he lives or what he buys: the screen recorder must not read it. */
  personal?: boolean;
  /** The colour at the top of the page: the theme's, unless a route says otherwise. */
  statusBar?: 'theme' | 'white' | 'ground' | 'party' | 'hidden';
  /** For the page of a store: the parameter of its address that holds the store's id. */
  inStore?: 'id' | 'marketId' | 'market-id';
}
