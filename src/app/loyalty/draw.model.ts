/** The group's birthday promotion. */
export interface DrawCampaign {
  active: boolean;
  start_date: string;
  end_date: string;
  is_under_review: boolean;
  has_lucky_number: boolean;
  has_scratch_card: boolean;
  has_gift_card: boolean;
  image_background: string;
  image_award: string;
  url_winners: string;
  /** The prizes. */
  galery: { order: number; url_imagem: string }[];
}

/** Whether the customer has accepted the regulation. */
export interface Acceptance {
  terms_accepted: boolean;
}

export interface LuckyNumber {
  numeroDaSorte: {
    numero: number | string;
    serie: number | string;
    dataGeracao: string;
    dataHoraGeracao: string;
  };
}

export interface LuckyNumberPage {
  /** On all pages. */
  total: number;
  paginas: number;
  retorno: { lista: LuckyNumber[] };
}

/** An amount to spend in one purchase at a till. */
export interface PurchaseTicket {
  nome: string;
  valor: number;
  codAutorizacao: number | string;
  /** "DISPONIVEL" while it can be spent. */
  situacao: string;
  dataRegistro: string;
}

export interface VoucherPage {
  /** On all pages. */
  count: number;
  total_pages: number;
  results: PurchaseTicket[];
}

export interface ScratchCard {
  id: number | string;
  /** None for a card that lost. */
  premio?: { valor: number } | null;
  /** The prize was handed over. */
  entrega: boolean;
  raspada?: { dataRaspada: string | null } | null;
}

export interface GiftCard {
  dataCriada: string;
  premio: { valor: number };
}
