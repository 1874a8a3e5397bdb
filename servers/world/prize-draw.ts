import { dateTime, day } from './dates.ts';

interface ScratchCard {
  id: number;
  /** Null before it is scratched, and when it lost. */
  premio: { valor: number } | null;
  entrega: boolean;
  raspada: { dataRaspada: string | null };
}

/** What one person holds in the birthday programme and the prize draw. */
export function noPrizes() {
  return {
    termsAccepted: false,
    luckyNumbers: [] as ReturnType<typeof luckyNumber>[],
    vouchers: [] as ReturnType<typeof voucher>[],
    scratchCards: [] as ScratchCard[],
    giftCards: [] as { dataCriada: string; premio: { valor: number } }[],
  };
}

/** Two cards are still to be scratched, one has won and one has lost. Numbers and vouchers fill more than a page. */
export function prizesOfTereza(): ReturnType<typeof noPrizes> {
  const cards = [1, 2, 3, 4].map((id): ScratchCard => ({
    id,
    premio: null,
    entrega: false,
    raspada: { dataRaspada: null },
  }));
  for (const card of cards.slice(2)) scratch(card);
  cards[2].entrega = true;
  return {
    termsAccepted: true,
    luckyNumbers: Array.from({ length: 27 }, (_, index) => luckyNumber(index)),
    vouchers: Array.from({ length: 12 }, (_, index) => voucher(index)),
    scratchCards: cards,
    giftCards: [
      { dataCriada: day(-3), premio: { valor: 50 } },
      { dataCriada: day(-12), premio: { valor: 25.5 } },
    ],
  };
}

/** Cards with an odd id win. A second scratch changes nothing. */
export function scratch(card: ScratchCard): void {
  card.raspada.dataRaspada ??= day();
  card.premio = card.id % 2 === 1 ? { valor: 10 } : null;
}

function luckyNumber(index: number) {
  return {
    numeroDaSorte: {
      numero: String(10_000 + (((index + 1) * 38_239) % 90_000)),
      serie: String(1 + (index % 9)).padStart(2, '0'),
      dataGeracao: day(-1 - index),
      dataHoraGeracao: dateTime(-1 - index),
    },
  };
}

function voucher(index: number) {
  return {
    nome: 'Vale-compra',
    valor: [20, 50, 12.5][index % 3],
    codAutorizacao: String(481_516 + index * 2_342),
    situacao: index === 2 || index === 11 ? 'UTILIZADO' : 'DISPONIVEL',
    dataRegistro: dateTime(-1 - 2 * index),
  };
}
