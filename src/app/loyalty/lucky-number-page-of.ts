import { innerRecordsOf, recordOf } from '../shell/core/records-of';
import type { LuckyNumber, LuckyNumberPage } from './draw.model';

export function luckyNumberPageOf(answer: unknown): LuckyNumberPage {
  const page = recordOf<LuckyNumberPage>(answer);
  const lista = innerRecordsOf<LuckyNumber>(page.retorno?.lista, ({ numeroDaSorte }) => !!numeroDaSorte, {
    records: {
      numeroDaSorte: { texts: ['dataGeracao', 'dataHoraGeracao'], textsOrNumbers: ['numero', 'serie'] },
    },
  });
  return { ...page, total: Number(page.total) || 0, retorno: { lista } };
}
