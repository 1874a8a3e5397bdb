/*
 * Builds the one object that `settings.ts` hands to the rest of the app. The values of
 * `sameEverywhere` are spread first, so a key repeated further down in `record` would replace
 * them. The addresses of the servers are put together from `origin` when the module loads and stay
 * fixed afterwards. `Settings` is imported as a type only, which vanishes at run time; the two
 * modules therefore don't wait for each other, although `settings.ts` imports this one.
 */
import type { Settings } from './settings';

const origin = globalThis.location?.origin ?? 'http://127.0.0.1';
/**
 * The stem of the product index and of the five names derived from it by a suffix, so a change
 * here moves all six together. The index of markets has a name of its own and isn't affected.
 */
const products = 'SHOWCASE_catalog_product_api_index_PROD';

/** The names of the search indexes, the map apps and the theme: a release may change them, but needn't. */
export const sameEverywhere = {
  algoliaMarketIndexName: 'SHOWCASE_maket_api_index_PROD',
  algoliaIndexName: products,
  algoliaIndexNameSuggestions: `${products}_query_suggestions`,
  algoliaIndexNameNameAsc: `${products}_name_asc`,
  algoliaIndexNameNameDesc: `${products}_name_desc`,
  algoliaIndexNamePriceAsc: `${products}_price_asc`,
  algoliaIndexNamePriceDesc: `${products}_price_desc`,
  googleMapsUrl: 'https://www.google.com',
  wazeUrl: 'https://waze.com',
  appleMapsUrl: 'https://maps.apple.com',
  platform: 'blackfriday',
  color: '#000000',
};

/** Development: the stand-in servers, which live on the page's own origin and know these harmless keys. */
export const record: Settings = {
  ...sameEverywhere,
  environmentName: 'DEVELOPMENT',
  production: false,

  apiUrl: `${origin}/commerce`,
  polygonUrl: `${origin}/polygon/api`,
  apiCashbackUrl: `${origin}/cashback`,
  campaingnsUrl: `${origin}/campaigns`,
  urlSocinda: `${origin}/partner`,
  webUrl: `${origin}/commerce`,
  chatBotUrl: `${origin}/chatbot/`,
  siteUrl: `${origin}/site`,
  promotionUrl: `${origin}/site/promocao`,
  postalCodeUrl: `${origin}/cep`,
  postalCodeSearchUrl: `${origin}/site/cep`,
  documentViewerUrl: `${origin}/viewer`,

  vrClientId: '00000000-0000-4000-8000-000000000001',
  vrClientSecret: '00000000-0000-4000-8000-000000000002',
  vrUrl: `${origin}/vr/captura/v2`,
  vrGrantTokenUrl: `${origin}/vr/oauth/grant-code`,
  vrAccessTokenUrl: `${origin}/vr/oauth/access-token`,
  vrRedirectUrl: `${origin}/vr/back`,
  ticketUrl: `${origin}/ticket`,
  ticketClient_id: '0'.repeat(32),
  ticketClient_secret: '0'.repeat(40),
  ticketRedirectUrl: `${origin}/ticket/back`,

  campaingnsToken: `demoCamp.${'0'.repeat(32)}`,
  campaingnsSegmentedToken: `demoSegm.${'0'.repeat(32)}`,
  crmCampaignToken: `demoCrmC.${'0'.repeat(32)}`,
  marketFavoriteKey: '00000000-0000-4000-8000-000000000003',

  algoliaAppId: 'DEMOSEARCH',
  algoliaToken: 'a'.repeat(32),
  algoliaAnalyticsToken: 'b'.repeat(32),
  algoliaUrl: `${origin}/search`,
  algoliaAnalyticsUrl: `${origin}/search`,
  algoliaUrlEvent: `${origin}/search/1`,

  mapsScriptUrl: `${origin}/maps/library.js`,
  tilesUrl: `${origin}/tiles/{z}/{x}/{y}.png`,

  pushAppId: '00000000-0000-4000-8000-000000000004',
  pixelId: '0'.repeat(16),
  pixelScriptUrl: `${origin}/pixel/library.js`,
  screenRecordingId: 'demodemode',
  screenRecordingScriptUrl: `${origin}/recording/library.js`,

  appStoreId: '0000000000',
  playStoreId: 'br.com.borcelo.vendaro',
  supportPhone: '5598900000000',
};
