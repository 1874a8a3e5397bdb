import { settings } from '../../settings/settings';

/** For every request to the search hosts. They replace the usual headers, which hold the customer's token. */
export const searchHeaders = {
  'Content-Type': 'application/json; charset=utf-8',
  'X-Algolia-Application-Id': settings.algoliaAppId,
  'X-Algolia-API-Key': settings.algoliaToken,
};
