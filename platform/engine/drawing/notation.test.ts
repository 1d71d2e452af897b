import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { beforeAll, expect, test } from 'vitest';
import { PIANO, QUARTET, sampleScore } from '../score/sampleScore';
import { type Layout, Notation, ScrollMode } from './notation';
import { transposeOption } from './transposition';

const PAGE: Layout = {
  width: 800,
  height: 1100,
  noteSize: 16,
  scrollMode: ScrollMode.page,
  fitMode: 0,
  transpose: 0,
  visibleParts: [],
  margins: { top: 16, right: 20, bottom: 16, left: 20 },
};
const LINE = { ...PAGE, scrollMode: ScrollMode.horizontal };
const quartet = sampleScore({ bars: 40, parts: QUARTET });

let notation: Notation;
beforeAll(async () => {
  notation = new Notation({ module: await createModule(), library });
});

const allPages = (pages: number) => Array.from({ length: pages }, (_, page) => notation.page(page + 1));

test.each([
  ['pages', PAGE],
  ['one endless line', LINE],
  ['another key', { ...PAGE, transpose: 3 }],
  ['two of four parts', { ...PAGE, visibleParts: [0, 2] }],
])('in %s every bar and every step of the music has its place, once and in order', (_, layout) => {
  notation.open(quartet, PAGE);
  const pages = allPages(notation.layout(layout).pages);
  const timeline = notation.timeline();
  expect(pages.flatMap(({ bars }) => bars.map(({ index }) => index))).toEqual(Array.from({ length: 40 }, (__, i) => i));
  const shown = layout.visibleParts.length
    ? timeline.notes.filter(({ part }) => layout.visibleParts.includes(part))
    : timeline.notes;
  const beginnings = [...new Set(shown.map(({ quarter }) => quarter))];
  expect(pages.flatMap(({ anchors }) => anchors.map(({ quarter }) => quarter))).toEqual(beginnings);
  for (const { anchors, bars } of pages) {
    for (const { x, top } of anchors)
      expect(bars.some((bar) => bar.top === top && bar.left <= x && bar.right >= x)).toBe(true);
  }
});

test('size, parts and mode change the layout, and what sounds stays the same', () => {
  const { pages } = notation.open(quartet, PAGE);
  const before = notation.timeline();
  expect(notation.layout({ ...PAGE, noteSize: 32 }).pages).toBeGreaterThan(pages);
  expect(notation.layout({ ...PAGE, visibleParts: [0] }).pages).toBeLessThan(pages);
  expect(notation.layout(LINE).widths).toHaveLength(4);
  notation.layout({ ...PAGE, transpose: -2, visibleParts: [1] });
  expect(notation.timeline()).toEqual(before);
  expect(before.duration).toBe(80);
});

test('a phone that is turned there and back shows the same page', () => {
  const phone = { ...PAGE, width: 390, height: 844, noteSize: 12 };
  const { pages } = notation.open(sampleScore({ bars: 40 }), phone);
  const places = allPages(pages);
  notation.layout({ ...phone, width: 844, height: 390 });
  expect(allPages(notation.layout(phone).pages).map(({ bars }) => bars)).toEqual(places.map(({ bars }) => bars));
});

test('the lines that a score asks for are drawn however it was drawn before', () => {
  const broken = quartet.replaceAll(/<measure number="(\d*[05])">/g, '$&<print new-system="yes"/>');
  const firstBars = () =>
    allPages(notation.layout({ ...PAGE, fitMode: 1 }).pages).flatMap(({ bars }) =>
      bars.filter(({ left }) => left < 60).map(({ index }) => index),
    );
  notation.open(broken, { ...PAGE, fitMode: 1 });
  const asked = firstBars();
  expect(asked).toEqual([4, 9, 14, 19, 24, 29, 34, 39]);
  notation.open(broken, PAGE);
  notation.layout(LINE);
  expect(firstBars()).toEqual(asked);
});

const back = (ending = '') => `<barline location="right">${ending}<repeat direction="backward"/></barline>`;
const ending = (number: number, type: string) => `<ending number="${number}" type="${type}"/>`;
const left = (inside: string) => `<barline location="left">${inside}</barline>`;

test.each<[string, string[], number[]]>([
  ['once', ['', back(), '', ''], [0, 1, 0, 1, 2, 3]],
  ['one after the other, their starts unmarked', [back(), '', back(), back()], [0, 0, 1, 2, 1, 2, 3, 3]],
  [
    'with two endings, and another behind them',
    [
      '',
      left(ending(1, 'start')) + back(ending(1, 'stop')),
      left(ending(2, 'start')) + `<barline location="right">${ending(2, 'stop')}</barline>`,
      back(),
    ],
    [0, 1, 0, 2, 3, 3],
  ],
])('repeats are played out: %s', (_, signs, expected) => {
  const plain = sampleScore({ bars: 4, parts: [{ ...PIANO, clefs: ['G2'] }] });
  notation.open(
    signs.reduce(
      (xml, sign, bar) =>
        xml.replace(new RegExp(`(<measure number="${bar + 1}">.*?)</measure>`), `$1${sign}</measure>`),
      plain,
    ),
    PAGE,
  );
  const { bars } = notation.timeline();
  expect(bars.map(({ index }) => index)).toEqual(expected);
  expect(bars.map(({ sec }) => sec)).toEqual(expected.map((__, i) => i * 2));
});

test('the notes of a part alone stand at the times at which they sound', () => {
  const repeated = sampleScore({ bars: 4, parts: QUARTET }).replaceAll(
    /<measure number="[24]">.*?(?=<\/measure>)/g,
    `$&${back()}`,
  );
  notation.open(repeated, PAGE);
  const pages = notation.barPages();
  notation.layout({ ...PAGE, visibleParts: [2] });
  expect(notation.barPages().map(({ quarter }) => quarter)).toEqual(pages.map(({ quarter }) => quarter));
  expect(pages).toHaveLength(8);
});

test('drums sound as what they are, also behind a grace note', () => {
  const hit = (drum: string, more = '') =>
    `<note>${more}<unpitched/><duration>12</duration><instrument id="${drum}"/><type>quarter</type></note>`;
  const kit = ['Bass', 'Snare', 'Hat'].map(
    (id, i) => `<midi-instrument id="${id}"><midi-unpitched>${[37, 39, 43][i]}</midi-unpitched></midi-instrument>`,
  );
  notation.open(
    `<score-partwise><part-list><score-part id="P1"><part-name>Kit</part-name>${kit.join('')}</score-part></part-list><part id="P1">` +
      '<measure number="1"><attributes><divisions>12</divisions><clef><sign>percussion</sign></clef></attributes>' +
      hit('Bass') +
      hit('Hat', '<chord/>') +
      hit('Hat') +
      hit('Snare', '<grace/>').replace(/<duration>.*?<\/duration>/, '') +
      hit('Snare') +
      hit('Bass') +
      `${back()}</measure></part></score-partwise>`,
    PAGE,
  );
  const { notes } = notation.timeline();
  const once = [36, 42, 42, 38, 38, 36];
  expect(notes.map(({ pitch }) => pitch)).toEqual([...once, ...once]);
});

test('the first page names title, subtitle and composer, whatever title page the file brings', () => {
  const credit = '<credit page="1"><credit-words>Study</credit-words></credit>';
  const titled = sampleScore({ bars: 2 })
    .replace('</work>', '</work><movement-title>In &lt;C&gt;</movement-title>')
    .replace('<part-list>', `${credit}<part-list>`);
  notation.open(titled, PAGE);
  const head = notation.svg(1).match(/class="pgHead[\s\S]*?<\/g>/)?.[0];
  expect([...head!.matchAll(/>([^<]+)</g)].map(([, text]) => text)).toEqual(['Study', 'In &lt;C&gt;', 'Made by rule']);
});

test.each([
  [0, 1, 'A1'], // C major: up a semitone is C sharp major,
  [0, -1, '-A1'], // down again C flat major
  [1, 3, 'm3'],
  [-3, 12, 'P8'],
])('from %i fifths by %i semitones is the interval %s', (fifths, semitones, interval) => {
  expect(transposeOption(fifths, semitones)).toBe(interval);
});

test.each(['<score-partwise/>', '<score-partwise><part-list/></score-partwise>'])(
  'refuses a score that holds no music: %.40s',
  (xml) => {
    expect(() => [notation.open(xml, PAGE), notation.timeline()]).toThrow();
    expect(notation.open(quartet, PAGE).pages).toBeGreaterThan(1);
  },
);
