import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { beforeAll, expect, test } from 'vitest';
import { type Layout, Notation, ScrollMode } from './notation';
import { PIANO, QUARTET, sampleScore } from './sampleScore';
import { transposeOption } from './transposition';

const PAGE: Layout = {
  width: 800, height: 1100, noteSize: 16, scrollMode: ScrollMode.page, fitMode: 0, transpose: 0, visibleParts: [],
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
  const shown = layout.visibleParts.length ? timeline.notes.filter(({ part }) => layout.visibleParts.includes(part)) : timeline.notes;
  const beginnings = [...new Set(shown.map(({ quarter }) => quarter))];
  expect(pages.flatMap(({ anchors }) => anchors.map(({ quarter }) => quarter))).toEqual(beginnings);
  for (const { anchors, bars } of pages) {
    for (const { x, top } of anchors) expect(bars.some((bar) => bar.top === top && bar.left <= x && bar.right >= x)).toBe(true);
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
  const firstBars = () => allPages(notation.layout({ ...PAGE, fitMode: 1 }).pages).flatMap(({ bars }) => bars.filter(({ left }) => left < 60).map(({ index }) => index));
  notation.open(broken, { ...PAGE, fitMode: 1 });
  const asked = firstBars();
  expect(asked).toEqual([4, 9, 14, 19, 24, 29, 34, 39]);
  notation.open(broken, PAGE);
  notation.layout(LINE);
  expect(firstBars()).toEqual(asked);
});

test('repeats are played out', () => {
  const repeated = sampleScore({ bars: 4, parts: [{ ...PIANO, clefs: ['G2'] }] })
    .replace('</measure><measure number="3">', '<barline location="right"><repeat direction="backward"/></barline></measure><measure number="3">');
  notation.open(repeated, PAGE);
  expect(notation.timeline().bars.map(({ index, sec }) => [index, sec])).toEqual([[0, 0], [1, 2], [0, 4], [1, 6], [2, 8], [3, 10]]);
});

test.each([
  [0, 1, 'A1'], // C major: up a semitone is C sharp major,
  [0, -1, '-A1'], // down again C flat major
  [1, 3, 'm3'],
  [-3, 12, 'P8'],
])('from %i fifths by %i semitones is the interval %s', (fifths, semitones, interval) => {
  expect(transposeOption(fifths, semitones)).toBe(interval);
});

test.each(['<score-partwise/>', '<score-partwise><part-list/></score-partwise>'])('refuses a score that holds no music: %.40s', (xml) => {
  expect(() => [notation.open(xml, PAGE), notation.timeline()]).toThrow();
  expect(notation.open(quartet, PAGE).pages).toBeGreaterThan(1);
});
