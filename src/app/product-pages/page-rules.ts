/** In what the product pages differ. */
export interface PageRules {
  place: 'standardPage' | 'campaignPage';
  /** Reads the product's detail, and knows a seller's own price. */
  detail?: boolean;
  /** In an external-sale store all its adds count packages. */
  packages?: boolean;
  /** Asks what is left of the campaign for the customer, who waits only where the answer is used. */
  limits?: 'used' | 'unused';
  /** What the search service is told: the opening, or the add. */
  searchEvent: 'click' | 'conversion';
}
