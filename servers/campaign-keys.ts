import { needsKey } from './area.ts';

/** The campaign servers know the app by one of three keys, never the customer. */
const campaignKeys = {
  campaign: `Api-Key demoCamp.${'0'.repeat(32)}`,
  crm: `Api-Key demoCrmC.${'0'.repeat(32)}`,
  segmented: `Api-Key demoSegm.${'0'.repeat(32)}`,
};

export const crmKey = needsKey('Authorization', campaignKeys.crm);
export const segmentedKey = needsKey('Authorization', campaignKeys.segmented);
const campaignKey = needsKey('Authorization', campaignKeys.campaign);

/** For endpoints that take either of two keys. */
export const campaignOrCrmKey: typeof crmKey = (c, next) =>
  (c.req.header('Authorization') === campaignKeys.crm ? crmKey : campaignKey)(c, next);
