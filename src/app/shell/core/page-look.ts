/** How a route's page is framed, in its `data`. A route without a word takes it from the one above. */
export interface PageLook {
  /** Shown, unless a route says otherwise. */
  tabBar?: boolean;
  /** In the theme's colour, unless a route says otherwise. */
  statusBar?: 'theme' | 'white' | 'hidden';
  /** The page belongs to the visit to a store in which it was opened. Its address names the store under this word. */
  inStore?: 'id' | 'marketId' | 'market-id';
}
