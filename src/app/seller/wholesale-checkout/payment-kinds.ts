/** How a wholesale purchase is paid, in the order of the tiles. */
export const paymentKinds = [
  { type: 'credit-card', label: 'Cartão de Crédito', icon: './assets/imgs/flags/master.png' },
  { type: 'pix', label: 'Pagamento via Pix', icon: './assets/imgs/flags/pix.png' },
  { type: 'boleto_borcelo', label: 'Boleto', icon: './assets/imgs/icons/boleto.png' },
] as const;

export type WholesalePayment = (typeof paymentKinds)[number];
