import { settings } from '../../settings/settings';

/** For every request to the search hosts. As an own header set it keeps their keys away from everybody else. */
export const searchHeaders = {
  'Content-Type': 'application/json; charset=utf-8',
  'X-Algolia-Application-Id': settings.algoliaAppId,
  'X-Algolia-API-Key': settings.algoliaToken,
};
