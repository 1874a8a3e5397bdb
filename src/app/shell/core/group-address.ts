import { settings } from '../../../settings/settings';

const servers = ['apiUrl', 'webUrl', 'polygonUrl', 'apiCashbackUrl', 'campaingnsUrl', 'urlSocinda'] as const;

/** Whether an address leads to one of the group's own servers, the only ones that may see a token. */
export function isGroupAddress(address: string): boolean {
  try {
    const { href } = new URL(address);
    return servers.some((server) => href.startsWith(new URL(`${settings[server]}/`).href));
  } catch {
    return false;
  }
}
