import { settings } from '../../settings/settings';

/** Requests about one customer's campaigns carry a key of their own, and no token. */
export const segmentedHeaders = {
  Authorization: `Api-Key ${settings.campaingnsSegmentedToken}`,
  'Content-Type': 'application/json',
};
