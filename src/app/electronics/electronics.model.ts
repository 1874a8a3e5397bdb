import type { MarketId } from '../markets/market.model';

/** What may be delivered to an address or picked up near it. */
export interface MarketDelivery {
  /** Empty when the items aren't delivered there. */
  delivery: DeliveryOffer | Record<string, never>;
  pickup: { options: PickupOption[] };
}

export interface DeliveryOffer {
  market: { information_delivery: string };
  /** Goes back whole with the order. */
  delivery_data: { content: { delivery_tax: number; items: OfferedItem[] } };
}

export interface PickupOption {
  market: {
    id: MarketId;
    company_name: string;
    full_address: string;
    information_pickup: string;
    coordinates: { lat: number; lng: number };
  };
  items: OfferedItem[];
}

/** The product as one seller or store offers it: a cart line changes to this id. */
export interface OfferedItem {
  id: number | string;
}

export interface MarketDeliveryRequest {
  coordinates: { latitude: number; longitude: number };
  items: { sku: string; quantity: number }[];
}
