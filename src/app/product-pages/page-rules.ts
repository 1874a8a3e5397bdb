/** In what the product pages differ. */
export interface PageRules {
  place: 'standardPage' | 'campaignPage';
  /** Reads the product's detail, and knows a seller's own price. */
  detail?: boolean;
  /** In an external-sale store its counter always counts packages. */
  packages?: boolean;
  /** Asks what is left of the campaign for the customer. He waits for the answer only where the page uses it. */
  limits?: 'used' | 'unused';
  /** What the search service is told: the opening, or the add. */
  searchEvent: 'click' | 'conversion';
}
