import { Accordion } from './accordion';
import { type FaqEntry, listArticles, optionsMarket } from './questions';

const suggested = listArticles;
const theme = optionsMarket[0].entries;

it.each<[string, [FaqEntry[], number][], number[], number[]]>([
  [
    'a second tap closes',
    [
      [suggested, 1],
      [suggested, 1],
    ],
    [],
    [],
  ],
  [
    'another entry takes the place of the first',
    [
      [suggested, 1],
      [suggested, 2],
    ],
    [2],
    [],
  ],
  [
    'the same position in another list only forgets it',
    [
      [suggested, 2],
      [theme, 2],
    ],
    [],
    [],
  ],
  [
    'the tap after that opens',
    [
      [suggested, 2],
      [theme, 2],
      [theme, 2],
    ],
    [2],
    [2],
  ],
  [
    'another position in another list hides the first answer',
    [
      [suggested, 0],
      [theme, 3],
    ],
    [],
    [3],
  ],
])('%s', (_, taps, inSuggested, inTheme) => {
  const accordion = new Accordion();
  for (const [list, position] of taps) accordion.toggle(list, position);
  const answered = (list: FaqEntry[]) => [...list.keys()].filter((at) => accordion.showsAnswer(list[at], at));
  expect([answered(suggested), answered(theme)]).toEqual([inSuggested, inTheme]);
});
