import type { Params } from '@angular/router';

type MenuIcon =
  | 'card-outline'
  | 'chatbubble-ellipses-outline'
  | 'document-text-outline'
  | 'location-outline'
  | 'lock-closed-outline'
  | 'person-outline'
  | 'receipt-outline'
  | 'repeat-outline'
  | 'stats-chart-outline'
  | 'storefront-outline';

/** A line of the profile's menus. Without a page of its own it does something at once. */
export interface MenuEntry {
  id: string;
  title: string;
  icon?: MenuIcon;
  url?: string;
  queryParams?: Params;
}

const page = (id: string, title: string, icon?: MenuIcon): MenuEntry => ({
  id,
  title,
  icon,
  url: `/tabs/profile/${id}`,
});

const serverText = (id: string, title: string, text: string): MenuEntry => ({
  id,
  title,
  url: '/tabs/profile/termos-conditions',
  queryParams: { id: text },
});

export const cards: MenuEntry[] = [
  page('detail', 'Dados pessoais', 'person-outline'),
  {
    ...page('my-addresses', 'Meus endereços', 'location-outline'),
    queryParams: { telaAtual: 'endereco' },
  },
  page('recurring-purchases', 'Compras recorrentes', 'repeat-outline'),
  page('my-payment', 'Formas de pagamento', 'card-outline'),
  page('change-password', 'Alterar senha', 'lock-closed-outline'),
];

export const list: MenuEntry[] = [
  page('my-billings', 'Notas Fiscais', 'document-text-outline'),
  { id: 'orders', title: 'Meus pedidos', icon: 'receipt-outline', url: '/tabs/orders' },
  { id: 'suporte-whatsapp', title: 'Solicitar suporte', icon: 'chatbubble-ellipses-outline' },
  page('my-business', 'Meus negócios', 'storefront-outline'),
];

/** Stands at the list's end, for those who sell or have credit. */
export const financialHistory: MenuEntry = {
  id: 'history-payment',
  title: 'Histórico financeiro',
  icon: 'stats-chart-outline',
};

export const information: MenuEntry[] = [
  page('faq', 'Perguntas frequentes'),
  serverText('termos-de-uso', 'Termos de uso', 'termos-de-uso'),
  serverText('app-politica-privacidade', 'Políticas de Privacidade', 'politica-de-privacidade'),
  { id: 'avaliar-app', title: 'Avalie o App' },
  page('about', 'Sobre'),
  { id: 'sair', title: 'Sair' },
];
