import type { CashbackTransaction } from '../../../checkout/cashback.model';
import { amountOf } from '../../../products/product-of';
import { innerRecordsOf } from '../../../shell/core/records-of';
import { sumOf } from '../../../shell/widgets/money';

export const statementFilters = ['Tudo', 'Processando', 'A expirar'] as const;
export type StatementFilter = (typeof statementFilters)[number];

/** One line of the wallet's statement. */
interface CashbackStatementItem {
  tipoTransaction: 'Crédito' | 'Crédito Direto' | 'Utilizado' | 'Cancelado' | 'Expirado';
  title: string;
  valor: number;
  /** What is left of a credit. */
  saldo?: number;
  /** The date that is shown. */
  dataCriacao?: string;
  /** The date that decides the line's place. */
  dataOrdernacao?: string;
  dataDisponibilizacao?: string;
  dataExpiracao?: string;
}

/** A payment that drew on a credit. */
type Use = CashbackTransaction['debitos'][number];

/** The lines that a filter shows, newest first. Those without a readable date come last. */
export function statementLines(
  records: CashbackTransaction[],
  filter: StatementFilter,
  now = Date.now(),
): CashbackStatementItem[] {
  const placeOf = ({ dataOrdernacao }: CashbackStatementItem) => timeOf(dataOrdernacao) || 0;
  return linesOf(records, filter, now).sort((one, other) => placeOf(other) - placeOf(one));
}

function linesOf(records: CashbackTransaction[], filter: StatementFilter, now: number) {
  switch (filter) {
    case 'Tudo':
      return [...expired(records, now), ...credits(records), ...uses(records)];
    case 'Processando': {
      const coming = records.filter((record) => timeOf(record.dataDisponibilizacao) > now);
      return credits(coming, 'dataDisponibilizacao');
    }
    case 'A expirar': {
      const spendable = records.filter((record) => canBeSpent(record, now));
      return credits(spendable, 'dataExpiracao');
    }
  }
}

function canBeSpent(
  { dataDisponibilizacao, dataExpiracao, saldo }: CashbackTransaction,
  now: number,
): boolean {
  return timeOf(dataDisponibilizacao) < now && timeOf(dataExpiracao) > now && sum([saldo]) !== 0;
}

function timeOf(date?: string): number {
  return Date.parse(date ?? '');
}

/** The rests of expired credits. A credit expires in the last minute of its last day, by the phone's clock. */
function expired(records: CashbackTransaction[], now: number): CashbackStatementItem[] {
  return records
    .filter(
      ({ saldo, dataExpiracao }) => saldo > 0 && now >= Date.parse(`${dataExpiracao?.slice(0, 10)}T23:59`),
    )
    .map((record) => ({
      tipoTransaction: 'Expirado',
      title: storeOf(record),
      valor: sum([record.saldo]),
      dataCriacao: record.dataCriacao,
      dataOrdernacao: record.dataExpiracao,
    }));
}

/** The credits of one receipt are one line. Where the line names a date, each date has a line of its own. */
function credits(
  records: CashbackTransaction[],
  date?: 'dataDisponibilizacao' | 'dataExpiracao',
): CashbackStatementItem[] {
  const keyOf = (record: CashbackTransaction) => {
    const receipt = record.documentoFiscal?.numeroIdentificacao;
    return receipt && [receipt, date && record[date]].join();
  };
  return [...directCredits(records), ...grouped(ofKind(records, 'PRODUTO'), keyOf).map(credit)];
}

function directCredits(records: CashbackTransaction[]): CashbackStatementItem[] {
  return ofKind(records, 'CREDITODIRETO').map((record) => ({
    ...credit([record]),
    tipoTransaction: 'Crédito Direto',
    title: record.campanhaCashback.justificativa,
  }));
}

function credit(group: CashbackTransaction[]): CashbackStatementItem {
  const [first] = group;
  return {
    tipoTransaction: 'Crédito',
    title: storeOf(first),
    valor: sum(group.map(({ valor }) => valor)),
    saldo: sum(group.map(({ saldo }) => saldo)),
    dataCriacao: first.dataCriacao,
    dataOrdernacao: first.dataHoraCriacao,
    dataDisponibilizacao: first.dataDisponibilizacao,
    dataExpiracao: first.dataExpiracao,
  };
}

/** What was paid from the wallet. One payment at a till may draw on several credits, but is one line. */
function uses(records: CashbackTransaction[]): CashbackStatementItem[] {
  const all = ofKind(records, 'PRODUTO', 'CREDITODIRETO').flatMap((record) =>
    innerRecordsOf<Use>(record.debitos).map((use) => ({ ...use, record })),
  );
  return grouped(all, (use) => use.codigoControle).map((group) => {
    const [first] = group;
    return {
      tipoTransaction: first.cancelado ? 'Cancelado' : 'Utilizado',
      title: first.associado?.nome || storeOf(first.record),
      valor: sum(group.map(({ valor }) => valor)),
      dataCriacao: first.dataHora,
      dataOrdernacao: first.dataHora,
    };
  });
}

function ofKind(records: CashbackTransaction[], ...kinds: string[]): CashbackTransaction[] {
  return records.filter((record) => kinds.includes(record.campanhaCashback?.tipo));
}

/** Entries with the same key together. One without a key is a group of its own. */
function grouped<T>(entries: T[], keyOf: (entry: T) => string | undefined): T[][] {
  const groups = new Map<unknown, T[]>();
  for (const entry of entries) {
    const key = keyOf(entry) || entry;
    groups.set(key, [...(groups.get(key) ?? []), entry]);
  }
  return [...groups.values()];
}

function storeOf({ associado, descricao }: CashbackTransaction): string {
  return associado?.nome || descricao || '';
}

function sum(amounts: unknown[]): number {
  return sumOf(...amounts.map(amountOf));
}
