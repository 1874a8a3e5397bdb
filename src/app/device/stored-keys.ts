/** What is personal lies in the secure storage and goes with each sign-out; what is open stays. */
type Keeping = 'personal' | 'open';

/** Every key of the phone's store. An area adds its keys here: no other can be read or written. */
const keys = {
  // The account, and for whom a salesperson buys
  user: 'personal',
  userPJ: 'personal',
  firstLogin: 'personal', // no screen reads it
  socinda: 'personal',
  externalProfile: 'personal',
  customer: 'personal',
  balance: 'personal', // no screen reads it
  vendaAvulsa: 'personal',

  // What the home tab begins with
  favoriteMarket: 'personal',
  marketCategories: 'personal',

  // Places
  cities: 'open',
  city: 'open',
  defaultLocation: 'open',
  vudureAddress: 'personal',
  isAddingAddressFromMarketList: 'personal',
  showModalAddresListStorage: 'personal',

  // Prices and carts
  campaignProducts: 'personal', // no screen reads it
  campaignMarketSelected: 'open',
  homeCampaignEnabled: 'open', // no screen reads it
  modalStateList: 'open',
  customPriceProducts: 'personal',
  customPriceProductCart: 'personal',
  customProductId: 'personal', // no screen reads it
  currentCarts: 'personal', // no screen reads it
  pricesArray: 'personal',

  // The installation
  alreadyStart: 'open', // no screen reads it
  tourPresented: 'open',

  // Left by former versions, and removed at the start
  currentLocation: 'open',
  locations: 'open',
  MapLocationSelectComponent: 'open',
} as const satisfies Record<string, Keeping>;

/** Beginnings of keys that end with an id. */
const families = {
  extAdddress: 'personal',
  markets: 'open', // no screen reads it
} as const satisfies Record<string, Keeping>;

/** Every key of the texts that the web view keeps, all in the clear. */
const pageKeys = {
  segmented_campaign: 'personal',
  selectedCategoryID: 'open',
  settledMarket: 'personal',
  failedStarts: 'open',
  noBirthdayCampaign: 'open',
} as const satisfies Record<string, Keeping>;

type KeyFamily = keyof typeof families;
export type StoredKey = keyof typeof keys | `${KeyFamily}${string}`;
export type PageKey = keyof typeof pageKeys;

export const personalKeys = personalOf(keys);
const personalFamilies = personalOf(families);
export const personalPageKeys = personalOf(pageKeys);

export function isPersonal(key: StoredKey): boolean {
  return personalKeys.some((one) => one === key) || personalFamilies.some((one) => key.startsWith(one));
}

function personalOf<Key extends string>(table: Record<Key, Keeping>): Key[] {
  return (Object.keys(table) as Key[]).filter((key) => table[key] === 'personal');
}
