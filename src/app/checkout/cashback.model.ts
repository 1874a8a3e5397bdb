/** A short code that the customer types at a store's card machine. */
export interface CashbackToken {
  token: string;
}

export interface CashbackBalance {
  usuario: string;
  /** To spend now. */
  valorDisponivel: number;
  /** Still to be released, and when. */
  valorDisponibilizar: number;
  disponibilizaEm: string;
  /** About to expire, and when. */
  valorExpirar: number;
  expiraEm: string;
}

/** One credit of the wallet, with what was spent of it. */
export interface CashbackTransaction {
  id: number;
  valor: number;
  /** What is left of the credit. */
  saldo: number;
  dataCriacao: string;
  dataHoraCriacao: string;
  dataDisponibilizacao: string;
  dataExpiracao: string;
  descricao: string;
  associado: { nome: string } | null;
  documentoFiscal: { numeroIdentificacao: string };
  campanhaCashback: { tipo: 'PRODUTO' | 'CREDITODIRETO'; justificativa: string };
  debitos: {
    codigoControle: string;
    valor: number;
    dataHora: string;
    cancelado: boolean;
    associado: { nome: string } | null;
  }[];
}

/** A line of the older statement. */
export interface StatementEntry {
  transactionType?: string;
  transactionDate?: string | null;
  generationDate?: string | null;
  creditLiberationDate?: string | null;
  /** Added by the app. */
  positive: boolean;
}

export interface MonthlyStatement {
  /** Newest first; `date` is "2026-03" and `month` "03". */
  transactionsGroup: { month: string; date: string; transactions: StatementEntry[] }[];
  /** When the last credit is released. */
  lastDataTransactionBlocked?: Date;
}

export interface CashbackCampaign {
  products?: object[];
}
