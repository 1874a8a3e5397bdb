import { foundRecordOf, innerRecordsOf } from '../shell/core/records-of';
import type { LuckyNumber, LuckyNumberPage } from './draw.model';

export function luckyNumberPageOf(answer: unknown): LuckyNumberPage {
  const page = foundRecordOf<LuckyNumberPage>(answer);
  const lista = innerRecordsOf<LuckyNumber>(page?.retorno?.lista, ({ numeroDaSorte }) => !!numeroDaSorte, {
    records: {
      numeroDaSorte: { dates: ['dataGeracao', 'dataHoraGeracao'], textsOrNumbers: ['numero', 'serie'] },
    },
  });
  return { paginas: Number(page?.paginas) || 0, total: Number(page?.total) || 0, retorno: { lista } };
}
