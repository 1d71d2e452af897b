/*
 * Checks the playing order of bars with repeats, endings and jumps. Each case lists the signs of
 * its bars in a short notation, which is turned into a one-part score, read, and passed to
 * `getPlayingOrder`.
 */
import { expect, test } from 'vitest';
import { getPlayingOrder } from './repeats';
import { readScore } from './score';
import { createNoteXml, createScoreXml } from './testScores';

/**
 * Returns the MusicXML of a sign: `|:` and `:|` for a repeat (`:|3` if it's played three times), `|.` for a final bar
 * line, `[1` and `1]` for the start and end of a first ending, or the name of a jump.
 */
function createSignXml(sign: string): string {
  const createBarlineXml = (side: string, content: string) => `<barline location="${side}">${content}</barline>`;
  if (sign === '|:') return createBarlineXml('left', '<repeat direction="forward"/>');
  if (sign === '|.') return createBarlineXml('right', '<bar-style>light-heavy</bar-style>');
  // A plain `:|` leaves `times` empty, and the bars are then played twice.
  if (sign.startsWith(':|'))
    return createBarlineXml('right', `<repeat direction="backward" times="${sign.slice(2)}"/>`);
  if (sign.startsWith('[')) return createBarlineXml('left', `<ending number="${sign.slice(1)}" type="start"/>`);
  if (sign.endsWith(']')) return createBarlineXml('right', `<ending number="${sign.slice(0, -1)}" type="stop"/>`);
  // An empty sign adds nothing. Jumps have the value "yes", so a segno and a dal segno match by
  // name.
  return sign && `<sound ${sign}="yes"/>`;
}

/**
 * Signs come after the note even if they belong to the start of the bar, since `location` decides
 * where they apply.
 */
const getBarOrder = (signsByBar: string[]) =>
  getPlayingOrder(
    readScore(
      createScoreXml(signsByBar.map((signs) => createNoteXml('C4', 12) + signs.split(' ').map(createSignXml).join(''))),
    ),
  );

// Each digit is the index of a written bar, so a case can't have more than ten bars. In "01213",
// bar 1 ignores its "to coda" at first. Bar 2 jumps back to the segno in bar 1, whose "to coda"
// now leads to bar 3.
test.each<[string, string[], string]>([
  ['a repeat', ['', '|:', ':|', ''], '012123'],
  ['a repeat that is played three times', ['', ':|3'], '010101'],
  ['consecutive repeats without start signs', [':|', '', ':|', ':|'], '00121233'],
  ['two endings, followed by another repeat', ['', '[1 1] :|', '[2 2]', ':|'], '010233'],
  ['endings that are closed without their number', ['', '[1 ] :|', '[2 ]', ''], '01023'],
  ['endings that are never closed', ['', '[1', ':|', '[2'], '01203'],
  ['a first ending without a start', ['', '] :|', '[2 2]'], '0102'],
  ['a first ending whose bracket stops before the repeat sign', ['', '[1 1]', ':|', '[2 2]'], '01203'],
  ['a first ending without a second one', ['', '[1 1] :|', ''], '0102'],
  ['an ending for the first two passes', ['', '[1,2 1,2] :|', '[3 3]'], '010102'],
  ['a second ending that starts the next repeat', ['', '[1 1] :|', '[2 2] |:', ':|'], '0102323'],
  ['a third ending that starts the next repeat', ['', '[1 1] :|', '[2 2] :|', '[3 3] |: :|', ''], '01020334'],
  ['a repeat after a second ending that contains one', ['', '[1 1] :|', '[2 |: :|', '2]', ':|'], '010223434'],
  ['endings without a repeat sign', ['', '[1 1]', '[2 2]'], '012'],
  ['a da capo al fine, after which repeats are ignored', [':|', 'fine', 'dacapo'], '001201'],
  [
    'a da capo al fine, after which only the last ending is played',
    ['', '[1 1] :|', '[2 2] fine', 'dacapo'],
    '0102302',
  ],
  ['a repeat without a start sign in the second movement', ['', '|.', '', ':|'], '012323'],
  ['a da capo in a later movement', ['|.', 'fine |.', '', 'dacapo |.', ''], '012314'],
  ['a dal segno in a later movement', ['segno', '|.', 'segno fine', 'dalsegno'], '01232'],
  ['a dal segno al coda', ['', 'segno tocoda', 'dalsegno', 'coda'], '01213'],
])('bars are played in the right order with %s', (_, signsByBar, expected) => {
  expect(getBarOrder(signsByBar).join('')).toBe(expected);
});

// Each bar is a repeat of its own, as it follows another repeat sign. Played 99 times each, 400
// bars would make 39,600, above the limit of 30,000.
test('repeats that add up to too many bars are rejected', () => {
  expect(() => getBarOrder(Array.from({ length: 400 }, () => ':|99'))).toThrow('more than');
});
