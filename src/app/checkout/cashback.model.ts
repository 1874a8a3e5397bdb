/** A short code that the customer types at a store's card machine. */
export interface CashbackToken {
  token: string;
}

export interface CashbackBalance {
  /** To spend now. */
  valorDisponivel: number;

  // No screen reads what follows.

  usuario: string;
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
