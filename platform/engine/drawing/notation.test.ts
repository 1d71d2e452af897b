/*
 * Runs the score drawing against the real Verovio module and checks page counts, positions of bars
 * and notes, and pieces of the SVG. One shared `notation` is created before the tests, and most of
 * them put their own small generated score into it with `openScore`. What a test sees therefore
 * depends on the last `read` and `layout` call, so a test has to open its score before it asks for
 * pages, times or SVGs. The last table needs no drawing and checks the choice of keys alone.
 */
import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { beforeAll, expect, test } from 'vitest';
import { PIANO_INSTRUMENT, QUARTET_INSTRUMENTS, createSampleScoreXml } from '../score/sampleScore';
import {
  createDirectionXml,
  createNoteXml,
  createScoreXml,
  createMeterXml,
  TRIPLET_RATIO_XML,
} from '../score/testScores';
import { type Layout, ScrollMode } from './layout';
import { Notation } from './notation';
import { simplifySvg } from './simplifySvg';
import { createKeyTransposer } from './transposition';

/**
 * The other layouts are variations of this one. An empty `visibleParts` stands for all parts, and
 * the left margin also matters for the hairpin test, which adds it to the drawn x positions.
 */
const PAGE_LAYOUT: Layout = {
  width: 800,
  height: 1100,
  noteSize: 16,
  scrollMode: ScrollMode.page,
  fitMode: 0,
  transpose: 0,
  visibleParts: [],
  margins: { top: 16, right: 20, bottom: 16, left: 20 },
};
const LINE_LAYOUT = { ...PAGE_LAYOUT, scrollMode: ScrollMode.horizontal };
const quartetXml = createSampleScoreXml({ bars: 40, parts: QUARTET_INSTRUMENTS });

let notation: Notation;
beforeAll(async () => {
  notation = new Notation({ module: await createModule(), library });
});

/**
 * `read` keeps the parsed score if the text is the same, but it forgets the loaded settings. The
 * layout here thus loads the document afresh, while a later direct call of `notation.layout` can
 * reuse it.
 */
function openScore(xml: string, layout = PAGE_LAYOUT) {
  notation.read(xml);
  return notation.layout(layout);
}

/**
 * Pages count from 1, so index 0 asks for page 1.
 */
const getPages = (pageCount: number) => Array.from({ length: pageCount }, (_, page) => notation.page(page + 1));

test.each([
  ['pages', PAGE_LAYOUT],
  ['one endless line', LINE_LAYOUT],
  ['another key', { ...PAGE_LAYOUT, transpose: 3 }],
  ['two of four parts', { ...PAGE_LAYOUT, visibleParts: [0, 2] }],
])('the positions of bars and notes are complete and in the right order in a layout with %s', (_, layout) => {
  // Opening with the plain page layout first means that the layout under test is reached by a
  // change, as it is when a reader switches settings.
  openScore(quartetXml, PAGE_LAYOUT);
  const pages = getPages(notation.layout(layout).pageCount);
  const timeline = notation.timeline();
  expect(pages.flatMap(({ bars }) => bars.map(({ index }) => index))).toEqual(Array.from({ length: 40 }, (__, i) => i));
  const visibleNotes = layout.visibleParts.length
    ? timeline.notes.filter(({ part }) => layout.visibleParts.includes(part))
    : timeline.notes;
  // Parts that play together share one anchor, so each start time counts once. The set keeps the
  // order of the timeline, which makes this a check of the order too.
  const noteStarts = [...new Set(visibleNotes.map(({ quarter }) => quarter))];
  expect(pages.flatMap(({ anchors }) => anchors.map(({ quarter }) => quarter))).toEqual(noteStarts);
  for (const { anchors, bars } of pages) {
    // An anchor has to lie within a bar of its own line, which is why `top` must match as well as
    // x.
    for (const { x, top } of anchors)
      expect(bars.some((bar) => bar.top === top && bar.left <= x && bar.right >= x)).toBe(true);
  }
});

// With 12 divisions to a quarter, the second part has rests at 0, 1 and 2 in a bar that lasts one
// quarter. The next bar starts at quarter 1, so only 0 and 1 may remain as anchors.
test('the cursor skips rests beyond the end of the bar', () => {
  openScore(
    createScoreXml(
      [createMeterXml(1, 4) + createNoteXml('C4', 12), createNoteXml('D4', 12)],
      [createMeterXml(1, 4) + createNoteXml('r', 12).repeat(3), createNoteXml('r', 12)],
    ),
  );
  expect(notation.page(1).anchors.map(({ quarter }) => quarter)).toEqual([0, 1]);
});

test('changing the note size, parts, scroll mode or key affects the layout, but not the timeline', () => {
  const { pageCount } = openScore(quartetXml, PAGE_LAYOUT);
  const timeline = notation.timeline();
  expect(notation.layout({ ...PAGE_LAYOUT, noteSize: 32 }).pageCount).toBeGreaterThan(pageCount);
  expect(notation.layout({ ...PAGE_LAYOUT, visibleParts: [0] }).pageCount).toBeLessThan(pageCount);
  // Widths are returned only for an endless line that is split into stretches, one width for each
  // stretch.
  expect(notation.layout(LINE_LAYOUT).widths).toHaveLength(4);
  notation.layout({ ...PAGE_LAYOUT, transpose: -2, visibleParts: [1] });
  expect(notation.timeline()).toEqual(timeline);
  expect(timeline.duration).toBe(80);
});

test('rotating a phone to landscape and back restores the same pages', () => {
  const phone = { ...PAGE_LAYOUT, width: 390, height: 844, noteSize: 12 };
  const { pageCount } = openScore(createSampleScoreXml({ bars: 40 }), phone);
  const originalPages = getPages(pageCount);
  notation.layout({ ...phone, width: 844, height: 390 });
  // Compares indexes and boxes of the bars. The landscape layout in between must leave no trace in
  // them.
  expect(getPages(notation.layout(phone).pageCount).map(({ bars }) => bars)).toEqual(
    originalPages.map(({ bars }) => bars),
  );
});

/**
 * Adds a line break to bars 5, 10 and so on up to 40, in every part. Since indexes start at 0,
 * these are the bars 4, 9 up to 39.
 */
const xmlWithLineBreaks = quartetXml.replaceAll(/<measure number="(\d*[05])">/g, '$&<print new-system="yes"/>');

test.each<[string, string, Layout]>([
  [
    'staves that are taller than the page',
    createSampleScoreXml({ bars: 12, parts: [...QUARTET_INSTRUMENTS, PIANO_INSTRUMENT] }),
    { ...PAGE_LAYOUT, width: 844, height: 300 },
  ],
  ['its own line breaks and more lines than fit on a page', xmlWithLineBreaks, { ...PAGE_LAYOUT, fitMode: 1 }],
])('no page is cut off at the bottom in a score with %s', (_, xml, layout) => {
  const pages = getPages(openScore(xml, layout).pageCount);
  // Guards against passing by shrinking: at a width of 800, the first page must still have a bar
  // that reaches beyond 640.
  expect(Math.max(...pages[0]!.bars.map(({ right }) => right))).toBeGreaterThan(layout.width * 0.8);
  for (const { height, bars, anchors } of pages) {
    for (const { bottom } of bars) expect(bottom).toBeLessThan(height);
    for (const { x, top } of anchors)
      expect(bars.some((bar) => bar.top === top && bar.left <= x && bar.right >= x)).toBe(true);
  }
});

test('the line breaks of the score file are used again after other layouts', () => {
  // Lays the score out again on each call. Bars that start left of 60 count as line starts; bar 0
  // begins further right, so it's missing from the expected list.
  const getLineStarts = () =>
    getPages(notation.layout({ ...PAGE_LAYOUT, fitMode: 1 }).pageCount).flatMap(({ bars }) =>
      bars.filter(({ left }) => left < 60).map(({ index }) => index),
    );
  openScore(xmlWithLineBreaks, { ...PAGE_LAYOUT, fitMode: 1 });
  const lineStarts = getLineStarts();
  expect(lineStarts).toEqual([4, 9, 14, 19, 24, 29, 34, 39]);
  openScore(xmlWithLineBreaks, PAGE_LAYOUT);
  notation.layout(LINE_LAYOUT);
  expect(getLineStarts()).toEqual(lineStarts);
});

const REPEAT = '<barline location="right"><repeat direction="backward"/></barline>';

// Bars 2 and 4 end with a repeat, so the bars are played as 1 2 1 2 3 4 3 4, which makes eight
// entries. The lazy match stops before the closing tag, where the repeat is inserted.
test('hiding parts doesn’t change the times of repeated bars', () => {
  const xml = createSampleScoreXml({ bars: 4, parts: QUARTET_INSTRUMENTS }).replaceAll(
    /<measure number="[24]">.*?(?=<\/measure>)/g,
    `$&${REPEAT}`,
  );
  openScore(xml, PAGE_LAYOUT);
  const barPages = notation.barPages();
  notation.layout({ ...PAGE_LAYOUT, visibleParts: [2] });
  expect(notation.barPages().map(({ quarter }) => quarter)).toEqual(barPages.map(({ quarter }) => quarter));
  expect(barPages).toHaveLength(8);
});

const createOctaveLineXml = (type: string) => createDirectionXml(`<octave-shift type="${type}" size="8"/>`);
/** Returns the first 20 glyphs, with their vertical distance from the first one. */
function getGlyphs(svg: string) {
  // Keeps only the four-character code of each reference. Heights are relative to the first glyph,
  // so a page may sit higher or lower as a whole and still match.
  const glyphs = [...svg.matchAll(/xlink:href="#(\w{4})[^"]*" transform="translate\(\d+, (\d+)\)/g)].slice(0, 20);
  return glyphs.map(([, code, y]) => [code, Number(y) - Number(glyphs[0]![2])]);
}

test.each<[string, Layout]>([
  ['pages', PAGE_LAYOUT],
  ['one long page, in another key', { ...PAGE_LAYOUT, scrollMode: ScrollMode.vertical, transpose: 2 }],
  ['two parts on a phone', { ...PAGE_LAYOUT, width: 390, height: 700, noteSize: 12, visibleParts: [1, 3] }],
])('the first page, drawn from the first bars alone, looks the same as in the full layout: %s', (_, layout) => {
  // Removes the ids, so that only what is drawn gets compared.
  const normalizeSvg = (svg = '') => simplifySvg(svg).replace(/ id="\w+"/g, '');
  const xml = createSampleScoreXml({ bars: 90, parts: QUARTET_INSTRUMENTS });
  // Has to come before `openScore`: a text that isn't open yet is drawn from its first bars, an
  // open one from the parsed score.
  const singlePage = notation.singlePage(xml, layout);
  openScore(xml, layout);
  expect(normalizeSvg(singlePage?.svg)).toBe(normalizeSvg(notation.svg(1)));
});

test('a later page, drawn from its own bars alone, has the same signs and times as in the full layout', () => {
  const xml = createScoreXml(
    Array.from({ length: 700 }, (_, barIndex) => {
      const keyXml = '<key><fifths>-3</fifths></key><clef><sign>F</sign><line>4</line></clef>';
      // Key, clef and octave line change once and are never repeated or ended. A page around bar
      // 400 can only look right if the excerpt carries them over from bars 100 and 200.
      const changeXml =
        { 0: createMeterXml(3, 4), 100: `<attributes>${keyXml}</attributes>`, 200: createOctaveLineXml('down') }[
          barIndex
        ] ?? '';
      return changeXml + createNoteXml('B3', 24, '<type>half</type>') + createNoteXml('E5', 12, '<type>quarter</type>');
    }),
  );
  openScore(xml);
  // Without repeats, entry 400 is bar 400. The excerpt then starts at the first bar of that page,
  // because another start would shift all glyphs.
  const expectedPage = notation.page(notation.barPages()[400]!.page);
  const singlePage = notation.singlePage(xml, PAGE_LAYOUT, expectedPage.bars[0]!.index)!;
  expect(getGlyphs(singlePage.svg)).toEqual(getGlyphs(expectedPage.svg));
  expect(singlePage.bars[0]!.index).toBe(expectedPage.bars[0]!.index);
  expect(singlePage.anchors[0]!.quarter).toBe(expectedPage.anchors[0]!.quarter);
});

test('a score on one long line is drawn in sections, with the staff at the same height in each', () => {
  const highNoteXml = createNoteXml('C8', 48, '<type>whole</type>');
  const xml = createScoreXml(
    Array.from({ length: 600 }, (_, barIndex) => (barIndex === 500 ? highNoteXml : createNoteXml('C5', 48))),
  );
  const { pageCount } = openScore(xml, LINE_LAYOUT);
  const sections = getPages(pageCount);
  expect(sections.flatMap(({ bars }) => bars.map(({ index }) => index))).toEqual(
    Array.from({ length: 600 }, (_, i) => i),
  );
  // Measures the staff from the middle of its section, so sections may differ in height. The very
  // high note in bar 500 must not move the staff.
  expect(
    new Set(sections.flatMap(({ height, bars }) => bars.map(({ top }) => Math.round(top - height / 2)))).size,
  ).toBe(1);
  const singlePage = notation.singlePage(xml, LINE_LAYOUT, 500)!;
  expect(singlePage.bars).toEqual(sections[singlePage.page - 1]!.bars);
});

/**
 * Looks at page 1 only, and counts an element only if the name is its whole class attribute.
 * Splitting gives one piece more than there are matches.
 */
const countElements = (className: string) => notation.svg(1).split(`class="${className}"`).length - 1;
const [C, WHOLE] = [createNoteXml('C4', 12), createNoteXml('C4', 48)];
const createEndingXml = (number: string, type: string, side: string) =>
  `<barline location="${side}"><ending number="${number}" type="${type}"/></barline>`;
/**
 * The first bar announces the length of the rest, but every bar is still written: a count of 3
 * gives one bar with the attribute and two plain ones.
 */
const createRestBars = (barCount: number) => [
  `<attributes><measure-style><multiple-rest>${barCount}</multiple-rest></measure-style></attributes>${createNoteXml('r', 48)}`,
  ...Array.from({ length: barCount - 1 }, () => createNoteXml('r', 48)),
];

// The numbers follow from 12 divisions to a quarter: 18 is a dotted quarter and 6 an eighth, hence
// one dot and one flag. Three bars of rest and a whole note leave two drawn measures.
test.each<[string, string, Record<string, number>]>([
  [
    'a score without attributes',
    createScoreXml([createNoteXml('C4', 1)]).replace(/<attributes>.*<\/attributes>/, ''),
    { note: 1, clef: 1 },
  ],
  ['notes without a type', createScoreXml([createNoteXml('C4', 18) + createNoteXml('C4', 6)]), { dots: 1, flag: 1 }],
  [
    'a whole rest in 3/4',
    createScoreXml([createMeterXml(3, 4) + createNoteXml('r', 36, '<type>whole</type>')]),
    { mRest: 1 },
  ],
  [
    'a tie marked only for playback',
    createScoreXml([createNoteXml('C4', 48, '<tie type="start"/>'), createNoteXml('C4', 48, '<tie type="stop"/>')]),
    { tie: 1 },
  ],
  [
    'no tie without an end',
    createScoreXml([
      createNoteXml('C4', 48, '<notations><tied type="start"/></notations>'),
      createNoteXml('D4', 48),
      WHOLE,
    ]),
    { tie: 0 },
  ],
  [
    'accidentals that the file leaves out',
    createScoreXml([createNoteXml('F#4', 12) + createNoteXml('F4', 12)]),
    { accid: 2 },
  ],
  ['a multi-bar rest', createScoreXml([...createRestBars(3), WHOLE]), { multiRest: 1, measure: 2 }],
  [
    'no multi-bar rest while another part plays',
    createScoreXml(createRestBars(2), [WHOLE, WHOLE]),
    { multiRest: 0, note: 2 },
  ],
  [
    'only one bracket for an ending that all parts contain, even if its end has no number',
    createSampleScoreXml({ bars: 2, parts: [QUARTET_INSTRUMENTS[0]!, PIANO_INSTRUMENT, PIANO_INSTRUMENT] }).replaceAll(
      '<measure number="2">',
      `$&${createEndingXml('1', 'start', 'left')}${createEndingXml('', 'stop', 'right')}`,
    ),
    { voltaBracket: 1, measure: 2 },
  ],
])('draws %s', (_, xml, expected) => {
  openScore(xml);
  expect(Object.fromEntries(Object.keys(expected).map((className) => [className, countElements(className)]))).toEqual(
    expected,
  );
});

// Offsets count in divisions from the start of the storing bar, and a bar has 48. From bar 2,
// which starts at 96, -84 leads to 12 in bar 0 and -24 to 72 in bar 1. An end at 9999 is held in
// the last bar.
test.each([
  ['it ends in the next bar', 0, [0, 72], [0, 1]],
  ['the file stores it in an earlier bar', 0, [60, 120], [1, 2]],
  ['the file stores it in a later bar', 2, [-84, -24], [0, 1]],
  ['its end lies beyond the last bar', 1, [60, 9999], [2, 2]],
])('a hairpin is drawn in the right bars if %s', (_, storedBarIndex, [start, stop], expected) => {
  const createWedgeXml = (type: string, offset = 0) =>
    createDirectionXml(`<wedge type="${type}"/>`, `<offset>${offset}</offset>`);
  const hairpinXml = createWedgeXml('crescendo', start) + createWedgeXml('stop', stop);
  openScore(createScoreXml([0, 1, 2].map((barIndex) => (barIndex === storedBarIndex ? hairpinXml : '') + C.repeat(4))));
  const { svg, width, bars } = notation.page(1);
  // The SVG has its own units. Dividing by this ratio and adding the left margin makes the hairpin
  // comparable with the bar positions, which are in pixels of the page.
  const unitsPerPixel = Number(/definition-scale"[^>]*viewBox="0 0 (\d+)/.exec(svg)![1]) / width;
  const points = /class="hairpin"[^>]*><polyline[^>]* points="([^"]+)/.exec(svg)![1]!;
  const xs = [...points.matchAll(/(\d+),/g)].map(([, x]) => Number(x) / unitsPerPixel + PAGE_LAYOUT.margins.left);
  // Compares x alone, so it relies on all three bars standing in one line.
  const getBarIndexAt = (x: number) => bars.findLast(({ left }) => left <= x)?.index;
  expect([getBarIndexAt(Math.min(...xs)), getBarIndexAt(Math.max(...xs))]).toEqual(expected);
});

test('a part can be hidden even if the file uses single quotes', () => {
  openScore(createScoreXml([C], [C + C]).replaceAll('"', "'"), { ...PAGE_LAYOUT, visibleParts: [1] });
  expect(countElements('note')).toBe(2);
});

// Six notes of 4 divisions last as long as two quarters. The fourth one starts at 12, together
// with the second quarter of the other part, so both must have the same x.
test('triplets that aren’t marked as tuplets are aligned with the other part', () => {
  const tripletsXml = createNoteXml('C5', 4, `<type>eighth</type>${TRIPLET_RATIO_XML}`).repeat(6);
  openScore(createScoreXml([tripletsXml], [C + C]));
  const getLeft = (id: string) => new RegExp(`id="${id}".*?translate\\((\\d+)`).exec(notation.svg(1))![1];
  expect(getLeft('p0n3')).toBe(getLeft('p1n1'));
});

// Only the first of the three resting bars is drawn. The whole note keeps index 3 and starts after
// three bars of four quarters, at 12.
test('bars after a multi-bar rest keep their indexes and times', () => {
  openScore(createScoreXml([...createRestBars(3), WHOLE]));
  const { bars, anchors } = notation.page(1);
  expect(bars.map(({ index }) => index)).toEqual([0, 3]);
  expect(anchors.map(({ quarter }) => quarter)).toEqual([0, 12]);
});

test('the first page shows title, subtitle and composer instead of the file’s credits', () => {
  const creditXml = '<credit page="1"><credit-words>Study</credit-words></credit>';
  const xml = createSampleScoreXml({ bars: 2 })
    .replace('</work>', '</work><movement-title>In &lt;C&gt;</movement-title>')
    .replace('<part-list>', `${creditXml}<part-list>`);
  openScore(xml, PAGE_LAYOUT);
  const headerSvg = notation.svg(1).match(/class="pgHead[\s\S]*?<\/g>/)?.[0];
  // "Study" must appear once, although the credit contains it too. The subtitle stays escaped
  // because the SVG source is compared, not its displayed text.
  expect([...headerSvg!.matchAll(/>([^<]+)</g)].map(([, text]) => text)).toEqual([
    'Study',
    'In &lt;C&gt;',
    'Made by rule',
  ]);
});

// A semitone up adds 7 fifths or takes away 5, which sound the same. For 2 and -3 fifths, adding
// gives 9 and 4, taking away gives -3 and -8, so each key gets the spelling that stays within
// seven signs.
test.each([
  [1, [0], [7]], // C major, a semitone up, is C sharp major
  [-1, [0], [-7]], // C major, a semitone down, is C flat major
  [3, [1], [-2]],
  [12, [-6], [-6]],
  [1, [0, 1], [-5, -4]], // G major would get eight sharps
  [1, [2, -3], [-3, 4]], // either spelling would give one of them eight signs or more
])('transposing by %i semitones changes keys of %j fifths to %j', (semitones, keys, expected) => {
  // The transposer is created once from all keys of a score, since the spelling of one key can
  // depend on the others: 0 alone becomes 7, but next to 1 it becomes -5.
  expect(keys.map(createKeyTransposer(semitones, { key: keys[0]!, keys }))).toEqual(expected);
});
