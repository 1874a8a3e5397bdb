/*
 * Checks how raw credits become statement lines: which ones are merged, how they are named and
 * ordered, and which filter shows them. `credit` makes a full record from a few differences, and
 * `told` runs `statementLines` at a fixed time and shortens each line to a text that is easy to
 * compare.
 */
import { describe, expect, it } from 'vitest';
import type { CashbackTransaction } from '../../../checkout/cashback.model';
import { type StatementFilter, statementLines } from './statement-lines';

/**
 * Has no zone and is read as local time, like the T23:59 that `statementLines` appends to a last
 * day.
 */
const noon = '2026-05-10T12:00';

/**
 * By default a released, unspent credit of 10 from receipt NF1, so two plain records fall into one
 * line. The spread is shallow and comes last: a test that changes `associado` replaces the whole
 * object.
 */
function credit(differs: object = {}): CashbackTransaction {
  return {
    id: 1,
    valor: 10,
    saldo: 10,
    dataCriacao: '2026-05-01',
    dataHoraCriacao: '2026-05-01T09:00',
    dataDisponibilizacao: '2026-05-03',
    dataExpiracao: '2026-06-01',
    descricao: 'Compra',
    associado: { nome: 'Centro' },
    documentoFiscal: { numeroIdentificacao: 'NF1' },
    campanhaCashback: { tipo: 'PRODUTO', justificativa: '' },
    debitos: [],
    ...differs,
  };
}

/**
 * The control code is fixed, so uses spread into several records count as one payment.
 */
const use = (valor: number, cancelado = false) => ({
  debitos: [{ codigoControle: 'T1', valor, cancelado, dataHora: '2026-05-05T10:00', associado: null }],
});

/**
 * Under "A expirar" the text ends with the rest, since `valor` would still tell the full credit
 * there.
 */
const told = (records: object[], filter: StatementFilter = 'Tudo', now = noon) =>
  statementLines(records.map(credit), filter, Date.parse(now)).map(
    (line) => `${line.tipoTransaction} ${line.title} ${filter === 'A expirar' ? line.saldo : line.valor}`,
  );

describe('the statement', () => {
  it.each([
    {
      what: 'credits of one receipt are one line, named by the first',
      records: [{ valor: 0.1 }, { valor: '0.2', associado: { nome: 'Praia' } }],
      lines: ['Crédito Centro 0.3'],
    },
    {
      what: 'one payment from two credits is one line, and its first use says whether it was cancelled',
      records: [use(4, true), use(2)],
      lines: ['Cancelado Centro 6', 'Crédito Centro 20'],
    },
    {
      what: 'an expired rest stands at its last day',
      records: [{ saldo: 4, dataExpiracao: '2026-05-08', ...use(6) }],
      lines: ['Expirado Centro 4', 'Utilizado Centro 6', 'Crédito Centro 10'],
    },
    {
      what: 'what was spent never expires',
      records: [{ saldo: 0, dataExpiracao: '2026-05-08' }],
      lines: ['Crédito Centro 10'],
    },
    {
      what: 'a credit of an unknown kind only expires',
      records: [{ campanhaCashback: null, associado: null, dataExpiracao: '2026-05-08', ...use(1) }],
      lines: ['Expirado Compra 10'],
    },
    {
      what: 'credits without a receipt stay apart, and one without a date goes last',
      records: [
        { documentoFiscal: null, debitos: null, dataHoraCriacao: null, valor: 1 },
        { documentoFiscal: null, valor: 2 },
      ],
      lines: ['Crédito Centro 2', 'Crédito Centro 1'],
    },
  ])('$what', ({ records, lines }) => {
    // The second row traced: both credits share NF1, so 10 + 10 gives 20, and both uses share T1,
    // so 4 + 2 gives 6. The use of 5 May stands above the credit of 1 May.
    expect(told(records)).toEqual(lines);
  });

  it('tells what is left of all credits of a receipt, also when the first is spent', () => {
    // The spent credit is dropped before the grouping, so the receipt's line is named and summed
    // from the second one alone.
    expect(told([{ saldo: 0, ...use(10) }, { saldo: 3.5 }], 'A expirar')).toEqual(['Crédito Centro 3.5']);
    expect(told([{ saldo: 0 }], 'A expirar')).toEqual([]);
  });

  it('tells each credit of a receipt by its own date', () => {
    const dated = [
      { valor: 7, saldo: 7, dataExpiracao: '2026-05-09' },
      { valor: 5, saldo: 5, dataExpiracao: '2026-06-01' },
      { valor: 2, saldo: 2, dataExpiracao: '2026-07-01' },
    ];
    // This filter adds the expiry date to the grouping key, so 5 and 2 aren't summed. The 7 ran
    // out the day before `noon`.
    expect(told(dated, 'A expirar')).toEqual(['Crédito Centro 5', 'Crédito Centro 2']);
  });

  it('shows a credit that is not yet released only as being processed', () => {
    const coming = [{ dataDisponibilizacao: '2026-05-12' }];
    expect(told(coming, 'Processando')).toEqual(['Crédito Centro 10']);
    // The rest and the expiry would both do, but the release on 12 May still lies ahead.
    expect(told(coming, 'A expirar')).toEqual([]);
  });

  it('lets a credit expire in the last minute of its last day', () => {
    const last = [{ dataExpiracao: '2026-05-10' }];
    expect(told(last, 'Tudo', '2026-05-10T23:58')).toEqual(['Crédito Centro 10']);
    // The comparison is `now >= 23:59`, so one minute earlier nothing has expired. The credit's
    // own line stays beside the expired one.
    expect(told(last, 'Tudo', '2026-05-10T23:59')).toEqual(['Expirado Centro 10', 'Crédito Centro 10']);
  });
});
