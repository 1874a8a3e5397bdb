/** What the sender of a push message adds to it, to say which screen it opens. Nothing of it is certain. */
export interface PushNotificationData {
  /** A store's slug and, behind a "/", the id of a product or of a campaign selection. */
  key?: string;
  type?: 'HomeMarket' | 'Product' | 'MarketBanner' | 'CRMOff';
  /** An address that wants to know that the message was opened. */
  metrics?: string;
}
