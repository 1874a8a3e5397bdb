import type { Params } from '@angular/router';

/** What the address pages hand on to each other about the screen that the customer came from. */
export interface AddressRoad {
  /**
   * That screen: "endereco" is the profile's list of addresses, "novoUsuario" the home tab's question to a new customer.
   */
  telaAtual?: string;
  marketId?: string | number;
  cartId?: string;
  categoryId?: string;
  exchangeProduct?: string;
}

export function roadOf(params: Params): AddressRoad {
  const { telaAtual, marketId, cartId, categoryId, exchangeProduct } = params as AddressRoad;
  return { telaAtual, marketId, cartId, categoryId, exchangeProduct };
}

/** The customer came from a page of the electronics channel, without the list of his addresses in between. */
export function isFromElectronics({ telaAtual = '' }: AddressRoad): boolean {
  return ['salesforce-product-detail', 'checkout-dover-eletro'].includes(telaAtual);
}

/** The checkout that the customer left for an address, if he came from one. */
export function checkoutPath({ marketId, cartId, exchangeProduct }: AddressRoad): string | undefined {
  if (!marketId || !cartId) return undefined;
  // An empty segment would be lost when more is added to the URL: a space stands in.
  return `/tabs/market/checkout/${marketId}/cart/${cartId}/${exchangeProduct?.trim() || ' '}`;
}

/** A screen to open, and what it is told. */
export interface Destination {
  url: string;
  queryParams?: Params;
}

/** Opened with `success` or `edited`, which no screen reads yet. */
const myAddresses = '/tabs/profile/my-addresses';

/** Where the customer goes on after a new address, except in the electronics channel. */
export function afterAdding(road: AddressRoad): Destination {
  const { telaAtual, marketId, categoryId } = road;
  const checkout = checkoutPath(road);
  if (telaAtual === 'checkout' && checkout) return { url: `${checkout}/true` };
  if (telaAtual === 'external_market') {
    return {
      url: categoryId ? `/tabs/market/category/${categoryId}` : '/tabs/market',
      queryParams: { addressAdded: true, marketId },
    };
  }
  const isForProfile = telaAtual === 'endereco' || telaAtual === 'novoUsuario';
  return { url: myAddresses, queryParams: isForProfile ? { success: true } : { edited: true } };
}

export function afterEditing(road: AddressRoad): Destination {
  const checkout = road.telaAtual === 'endereco' ? undefined : checkoutPath(road);
  return checkout ? { url: checkout } : { url: myAddresses, queryParams: { edited: true } };
}
