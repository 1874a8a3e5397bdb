import { dateTime, day, moment } from './dates.ts';
import { cents, sum } from './items.ts';

/** Money that came into a wallet, and all payments that drew on it. */
export type Credit = ReturnType<typeof credit>;

/** `days` says on which day the money came, when it can be spent and when it expires, in days from today. */
export function credit(id: number, valor: number, days: { made: number; free: number; ends: number }) {
  return {
    id,
    valor,
    /** What is left of it. */
    saldo: valor,
    dataCriacao: day(days.made),
    dataHoraCriacao: dateTime(days.made),
    dataDisponibilizacao: day(days.free),
    dataExpiracao: day(days.ends),
    descricao: 'Cashback de compra',
    associado: { nome: 'Borcelo Centro' } as { nome: string } | null,
    documentoFiscal: { numeroIdentificacao: `NF${id}` },
    campanhaCashback: { tipo: 'PRODUTO', justificativa: '' },
    debitos: [] as ReturnType<typeof use>[],
  };
}

function use(codigoControle: string, valor: number, dataHora: string, store: string, cancelado = false) {
  return { codigoControle, valor, dataHora, cancelado, associado: { nome: store } };
}

/** Every kind of entry that a statement may have. R$ 120.50 can be spent. */
export function walletOfTereza(): Credit[] {
  const receipt = { documentoFiscal: { numeroIdentificacao: 'NF4410' } };
  const atTheTill = (valor: number) => [use('T7001', valor, dateTime(-8), 'Borcelo Praia')];
  return [
    credit(1, 12.3, { made: -1, free: 1, ends: 31 }),
    { ...credit(2, 25, { made: -4, free: -2, ends: 28 }), ...receipt },
    { ...credit(3, 15.5, { made: -4, free: -2, ends: 28 }), ...receipt },
    {
      ...credit(4, 50, { made: -10, free: -10, ends: 50 }),
      campanhaCashback: { tipo: 'CREDITODIRETO', justificativa: 'Cortesia do atendimento' },
      debitos: [use('T7002', 9.9, dateTime(-6), 'Borcelo Centro', true)],
    },
    { ...credit(5, 12, { made: -15, free: -13, ends: 17 }), associado: null },
    { ...credit(6, 24, { made: -27, free: -25, ends: 5 }), saldo: 18, debitos: atTheTill(6) },
    { ...credit(7, 14, { made: -29, free: -27, ends: 3 }), saldo: 0, debitos: atTheTill(14) },
    credit(8, 7.4, { made: -45, free: -43, ends: -13 }),
  ];
}

export function available(wallet: Credit[]): number {
  return sum(usable(wallet), ({ saldo }) => saldo);
}

export function balanceOf(wallet: Credit[], usuario: string) {
  const coming = wallet.filter(({ dataDisponibilizacao }) => dataDisponibilizacao > day());
  const expiraEm = usable(wallet).at(0)?.dataExpiracao ?? day();
  const expiring = usable(wallet).filter(({ dataExpiracao }) => dataExpiracao === expiraEm);
  return {
    usuario,
    valorDisponivel: available(wallet),
    valorDisponibilizar: sum(coming, ({ saldo }) => saldo),
    disponibilizaEm: coming.map((one) => one.dataDisponibilizacao).sort()[0] ?? day(),
    valorExpirar: sum(expiring, ({ saldo }) => saldo),
    expiraEm,
  };
}

/** Takes an amount from the wallet. The money that expires first goes first. */
export function spend(wallet: Credit[], amount: number, code: string, store: string): void {
  let open = amount;
  for (const one of usable(wallet)) {
    const part = Math.min(open, one.saldo);
    if (part === 0) return;
    one.saldo = cents(one.saldo - part);
    one.debitos.push(use(code, part, moment(Date.now()), store));
    open = cents(open - part);
  }
}

/** Cancels the payments that were made under a code, and gives their money back. */
export function refund(wallet: Credit[], code: string): void {
  for (const one of wallet) {
    for (const debit of one.debitos.filter((use) => use.codigoControle === code && !use.cancelado)) {
      debit.cancelado = true;
      one.saldo = cents(one.saldo + debit.valor);
    }
  }
}

function usable(wallet: Credit[]): Credit[] {
  return wallet
    .filter((one) => one.saldo > 0 && one.dataDisponibilizacao <= day() && one.dataExpiracao >= day())
    .sort((a, b) => a.dataExpiracao.localeCompare(b.dataExpiracao));
}
