import { settings } from '../../../settings/settings';

/** Where the legal texts stand on the group's site. */
export const legalAddresses = {
  terms: `${settings.siteUrl}/#/informacoes/termos-de-uso/`,
  privacy: `${settings.siteUrl}/#/informacoes/app-politica-privacidade`,
};
