/**
 * Everything in the phone's store that belongs to the signed-in person: it lies in the secure storage and goes
 * with each sign-out. An area adds its keys here.
 */
export const personalKeys = [
  'userPJ',
  'user',
  'externalProfile',
  'socinda',
  'customer',
  'balance',
  'vendaAvulsa',
  'customPriceProducts',
  'campaignProducts',
  'vudureAddress',
  'currentCarts',
  'isAddingAddressFromMarketList',
  'showModalAddresListStorage',
];

/** Beginnings of such keys that end with the id of a store. */
export const personalFamilies = ['extAdddress'];

export function isPersonal(key: string): boolean {
  return personalKeys.includes(key) || personalFamilies.some((beginning) => key.startsWith(beginning));
}
