import { record } from './record';

/** What the builder of the app decides: addresses, keys and the theme. Nothing changes it while the app runs. */
export interface Settings {
  /** No screen reads it yet. */
  environmentName: string;
  production: boolean;

  // Base addresses end without "/": readers append a path that begins with one.
  apiUrl: string;
  polygonUrl: string;
  apiCashbackUrl: string;
  campaingnsUrl: string;
  urlSocinda: string;
  /** Finds served cities by name for the city picker. */
  webUrl: string;
  chatBotUrl: string;
  /** The product's public web site, with its terms and privacy pages. */
  siteUrl: string;
  /** The page that explains the prize draw. */
  promotionUrl: string;
  postalCodeUrl: string;
  /** The post office's page that finds a street's postal code. */
  postalCodeSearchUrl: string;
  documentViewerUrl: string;

  vrClientId: string;
  vrClientSecret: string;
  vrUrl: string;
  vrGrantTokenUrl: string;
  vrAccessTokenUrl: string;
  vrRedirectUrl: string;
  ticketUrl: string;
  ticketClient_id: string;
  ticketClient_secret: string;
  ticketRedirectUrl: string;

  campaingnsToken: string;
  campaingnsSegmentedToken: string;
  crmCampaignToken: string;
  marketFavoriteKey: string;

  algoliaAppId: string;
  algoliaToken: string;
  algoliaAnalyticsToken: string;
  /** Host of the application's own indexes. */
  algoliaUrl: string;
  algoliaAnalyticsUrl: string;
  algoliaUrlEvent: string;
  algoliaMarketIndexName: string;
  algoliaIndexName: string;
  algoliaIndexNameSuggestions: string;
  algoliaIndexNameNameAsc: string;
  algoliaIndexNameNameDesc: string;
  algoliaIndexNamePriceAsc: string;
  algoliaIndexNamePriceDesc: string;

  /** The maps library with its browser key, loaded once the first screen is usable. */
  mapsScriptUrl: string;
  /** Road map tiles: {x}, {y}, {z} and, where the server has sub-domains, {s}. */
  tilesUrl: string;

  pushAppId: string;
  pixelId: string;
  pixelScriptUrl: string;
  screenRecordingId: string;
  /** The recorder's script stands under this address, named by `screenRecordingId`. */
  screenRecordingScriptUrl: string;

  appStoreId: string;
  playStoreId: string;
  /** Phone number of the support chat, digits with the country code. */
  supportPhone: string;

  // The apps that show the way to a store; each adds its own path or query.
  googleMapsUrl: string;
  wazeUrl: string;
  appleMapsUrl: string;

  /** Names the stylesheet of the theme. */
  platform: string;
  /** Background of the status bar. */
  color: string;
}

export const settings: Settings = record;
