import { expect, test } from 'vitest';
import { getPlayingOrder } from './repeats';
import { readScore } from './score';
import { note, createScoreXml } from './testScores';

/** `|:` and `:|` (`:|3`: three times), `|.` for a final bar line, `[1` and `1]` for an ending, and the names of jumps. */
function signOf(word: string): string {
  const barline = (side: string, inside: string) => `<barline location="${side}">${inside}</barline>`;
  if (word === '|:') return barline('left', '<repeat direction="forward"/>');
  if (word === '|.') return barline('right', '<bar-style>light-heavy</bar-style>');
  if (word.startsWith(':|')) return barline('right', `<repeat direction="backward" times="${word.slice(2)}"/>`);
  if (word.startsWith('[')) return barline('left', `<ending number="${word.slice(1)}" type="start"/>`);
  if (word.endsWith(']')) return barline('right', `<ending number="${word.slice(0, -1)}" type="stop"/>`);
  return word && `<sound ${word}="yes"/>`;
}

const orderOf = (bars: string[]) =>
  getPlayingOrder(readScore(createScoreXml(bars.map((bar) => note('C4', 12) + bar.split(' ').map(signOf).join('')))));

test.each<[string, string[], string]>([
  ['once', ['', '|:', ':|', ''], '012123'],
  ['three times', ['', ':|3'], '010101'],
  ['one after the other, their starts unmarked', [':|', '', ':|', ':|'], '00121233'],
  ['two endings, and another repeat behind them', ['', '[1 1] :|', '[2 2]', ':|'], '010233'],
  ['an ending closed without its number', ['', '[1 ] :|', '[2 ]', ''], '01023'],
  ['an ending that is never closed', ['', '[1', ':|', '[2'], '01203'],
  ['an ending that is only closed', ['', '] :|', '[2 2]'], '0102'],
  ['a bracket shorter than its ending', ['', '[1 1]', ':|', '[2 2]'], '01203'],
  ['a first ending alone', ['', '[1 1] :|', ''], '0102'],
  ['an ending for two passes', ['', '[1,2 1,2] :|', '[3 3]'], '010102'],
  ['a last ending that begins the next repeat', ['', '[1 1] :|', '[2 2] |:', ':|'], '0102323'],
  ['brackets without a repeat', ['', '[1 1]', '[2 2]'], '012'],
  ['da capo al fine, the second time without repeats', [':|', 'fine', 'dacapo'], '001201'],
  ['da capo through the last ending', ['', '[1 1] :|', '[2 2] fine', 'dacapo'], '0102302'],
  ['a movement behind another, its repeat without a start', ['', '|.', '', ':|'], '012323'],
  ['a da capo in a later movement', ['|.', 'fine |.', '', 'dacapo |.', ''], '012314'],
  ['a dal segno in a later movement', ['segno', '|.', 'segno fine', 'dalsegno'], '01232'],
  ['dal segno al coda', ['', 'segno tocoda', 'dalsegno', 'coda'], '01213'],
])('the way through the bars: %s', (_, bars, expected) => {
  expect(orderOf(bars).join('')).toBe(expected);
});

test('days of music in a small file are refused', () => {
  expect(() => orderOf(Array.from({ length: 400 }, () => ':|99'))).toThrow('more than');
});
