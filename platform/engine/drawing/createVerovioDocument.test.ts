/*
 * Draws small generated scores with Verovio and checks the SVG text that comes out. The tests
 * build MusicXML from the string helpers and pass it to `drawFirstPage`, so the whole path from
 * reading to rendering is covered rather than the generated document alone. Regular expressions
 * then count elements or read their positions in the SVG. The tests share one `Notation`, which
 * has to exist before the first drawing and is given a new score for each one.
 */
import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { beforeAll, expect, test } from 'vitest';
import { createDirectionXml, createMeterXml, createNoteXml, createScoreXml } from '../score/testScores';
import { PRINT_LAYOUT } from './layout';
import { Notation } from './notation';

let notation: Notation;
beforeAll(async () => {
  notation = new Notation({ module: await createModule(), library });
});

/**
 * Options in `layout` override those of `PRINT_LAYOUT`. The score has to be read before it is laid
 * out, and laid out before a page is rendered. Only page 1 is returned, so a test score has to fit
 * on it.
 */
function drawFirstPage(xml: string, layout = {}): string {
  notation.read(xml);
  notation.layout({ ...PRINT_LAYOUT, ...layout });
  return notation.svg(1);
}

/** Counts the drawn elements with a class. Skips the empty groups of hidden elements. */
const countElements = (svg: string, className: string) =>
  svg.split(new RegExp(`class="${className}"[^>]*>\\s*<\\w`)).length - 1;
/**
 * Durations count 12 units for a quarter note, so 6 is an eighth, 3 a sixteenth and 48 a full 4/4
 * bar.
 */
const C = createNoteXml('C5', 12);
const BAR = C.repeat(4);

/**
 * Takes one beam type for each note, separated by spaces, where "-" means an eighth without a
 * beam. The attributes are put in by replacing the bare `<note>` tag, so this relies on
 * `createNoteXml` writing that tag without attributes.
 */
const createEighthsXml = (beamTypes: string, attributes = '') =>
  beamTypes
    .split(' ')
    .map((beamType) =>
      createNoteXml('C5', 6, `<type>eighth</type>${beamType === '-' ? '' : `<beam number="1">${beamType}</beam>`}`),
    )
    .join('')
    .replaceAll('<note>', `<note${attributes}>`);

/**
 * A quarter's worth of sixteenths in which neither beam level is ever marked as ended.
 */
const SIXTEENTHS = ['begin', 'continue', 'continue', 'continue']
  .map((beamType) =>
    createNoteXml('C5', 3, `<type>16th</type><beam number="1">${beamType}</beam><beam number="2">${beamType}</beam>`),
  )
  .join('');
/** The same notes, but only the secondary beams continue after the last one. */
const SIXTEENTHS_WITH_END = SIXTEENTHS.replace(/(.*number="1">)continue/, '$1end');

// The last two columns are the expected numbers of beams and flags. With "begin -", the beam holds
// a single note, so `findBeamCorrections` removes its beam elements and both eighths get flags: 0
// beams, 2 flags. Hidden notes must leave neither.
test.each([
  ['ends together with its secondary beams', [SIXTEENTHS + SIXTEENTHS + createNoteXml('C5', 24)], 2, 0],
  ['ends even if its secondary beams continue', [SIXTEENTHS_WITH_END + SIXTEENTHS_WITH_END + C + C], 2, 0],
  ['ends where the next one starts', [createEighthsXml('begin continue begin continue') + C + C], 2, 0],
  ['ends before a note without a beam', [createEighthsXml('begin continue -') + createNoteXml('C5', 30)], 1, 1],
  ['ends at the bar line', [C + C + C + createEighthsXml('begin continue'), BAR], 1, 0],
  ['with a single note becomes a flag', [createEighthsXml('begin -') + C + C + C], 0, 2],
  ['over hidden notes isn’t drawn', [createEighthsXml('begin end', ' print-object="no"') + C + C + C], 0, 0],
])('a beam %s', (_, bars, beamCount, flagCount) => {
  const svg = drawFirstPage(createScoreXml(bars));
  expect([countElements(svg, 'beam'), countElements(svg, 'flag')]).toEqual([beamCount, flagCount]);
});

/** Returns the key signatures of all staves for each bar: "2#", "3b", "2n" for naturals that cancel a key, or "-". */
function getKeySignatures(svg: string): string[] {
  // The keys are the SMuFL code points with which the ids of Verovio's glyphs begin.
  const signByGlyph: Record<string, string> = { E260: 'b', E261: 'n', E262: '#' };
  // Splitting at the class name gives one piece for each bar. The first piece is what stands
  // before the first bar, so it is dropped. Staves are split the same way.
  return svg
    .split('class="measure"')
    .slice(1)
    .map((barSvg) =>
      barSvg
        .split('class="staff"')
        .slice(1)
        .map((staffSvg) => {
          const accidentals = [...staffSvg.matchAll(/class="keyAccid"[^>]*>\s*<use [^>]*#(\w{4})/g)];
          // The number of accidentals is followed by the sign of the first one, so two sharps
          // become "2#". The others are assumed to be of the same kind.
          return accidentals.length ? accidentals.length + signByGlyph[accidentals[0]![1]!]! : '-';
        })
        .join(' '),
    );
}

/**
 * Positive numbers are sharps, negative ones flats, and 0 has no accidentals.
 */
const createKeyXml = (fifths: number) => `<attributes><key><fifths>${fifths}</fifths></key></attributes>`;

// Each row lists the key XML by part and bar, the semitones to transpose, and one string per bar
// with the staves separated by spaces. In the fourth row, one flat moves up 2 semitones to one
// sharp, and two flats become no accidentals, which is drawn as the natural "1n". In the last row,
// one sharp raised by a semitone would need eight sharps, so flats are expected in both bars.
test.each([
  [
    'if only the second part changes its key',
    [
      [createKeyXml(2), '', ''],
      [createKeyXml(2), '', createKeyXml(-1)],
    ],
    0,
    ['2# 2#', '- -', '2# 1b'],
  ],
  ['if the file repeats the key', [[createKeyXml(2), createKeyXml(2)]], 0, ['2#', '-']],
  [
    'for a part that is written in a different key',
    [
      [createKeyXml(-2), createKeyXml(0)],
      [createKeyXml(0), createKeyXml(2)],
    ],
    0,
    ['2b -', '2n 2#'],
  ],
  [
    'for a part that is written in a different key, after transposing',
    [
      [createKeyXml(-1), createKeyXml(-2)],
      [createKeyXml(1), createKeyXml(0)],
    ],
    2,
    ['1# 3#', '1n 2#'],
  ],
  ['if transposing would require eight sharps', [[createKeyXml(0), createKeyXml(1)]], 1, ['5b', '4b']],
])('key signatures are correct %s', (_, parts, transpose, expected) => {
  // The key has to stand before the notes, because `mergeAttributes` only looks at what precedes a
  // bar's first note.
  const svg = drawFirstPage(createScoreXml(...parts.map((bars) => bars.map((barXml) => barXml + BAR))), { transpose });
  expect(getKeySignatures(svg)).toEqual(expected);
});

// The second bar starts with two `<attributes>` elements, one for the key and one for the time.
// Verovio reads only one, so without `mergeAttributes` a signature would be missing.
test('a bar with a new key and a new time signature shows both', () => {
  const timeXml = '<attributes><time><beats>2</beats><beat-type>4</beat-type></time></attributes>';
  const svg = drawFirstPage(createScoreXml([createKeyXml(1) + BAR, createKeyXml(2) + timeXml + C + C]));
  expect([getKeySignatures(svg), countElements(svg, 'meterSig')]).toEqual([['1#', '2#'], 1]);
});

/** Returns the texts of a class's elements in drawing order. Adds " below" if a text isn't above the top staff. */
function getTexts(svg: string, className: string): string[] {
  // The first path in a staff is its top line. In SVG, y grows downwards, so a smaller y than this
  // is above the staff.
  const staffTop = Number(/class="staff"[^>]*>\s*<path d="M\d+ (\d+)/.exec(svg)![1]);
  return svg
    .split(`class="${className}"`)
    .slice(1)
    .map((groupSvg) => {
      const [text, y] = /<text[^>]* y="(\d+)"[\s\S]*?<\/text>/.exec(groupSvg)!;
      // Removes whitespace along with the tags, which is why "With fire" is expected as
      // "Withfire".
      return text.replace(/<[^>]*>|\s+/g, '') + (Number(y) < staffTop ? '' : ' below');
    });
}

const createDynamicsXml = (sign: string) => `<dynamics><${sign}/></dynamics>`;
const createWordsXml = (text: string, extraXml = '') => createDirectionXml(`<words>${text}</words>`, extraXml);
const setPlacement = (placement: string, directionXml: string) =>
  directionXml.replace('<direction>', `<direction placement="${placement}">`);
const [P, F, CRESC] = [
  createDirectionXml(createDynamicsXml('p')),
  createDirectionXml(createDynamicsXml('f')),
  createWordsXml('cresc.'),
];

test.each([
  ['the same sign twice', P + P + C, 1],
  ['two different signs', F + P + C, 1],
  ['words and a sign', CRESC + P + C, 1],
  [
    'a sign before a note and one in its notations',
    P + createNoteXml('C5', 12, `<notations>${createDynamicsXml('p')}</notations>`),
    1,
  ],
  ['two signs close to each other', createDirectionXml(createDynamicsXml('f'), '<offset>3</offset>') + P + C, 1],
  ['words and a sign in one direction', createDirectionXml(`<words>poco</words>${createDynamicsXml('f')}`) + C + C, 1],
  ['signs at two different notes', P + C + P + C, 2],
])('dynamics are merged only if they belong to the same note: %s', (_, content, markCount) => {
  expect(countElements(drawFirstPage(createScoreXml([content + C + C + C])), 'dynam')).toBe(markCount);
});

test('dynamics are drawn at their note, even if the file also says how loud they are', () => {
  // Draws the same sign without and with a loudness and compares their x, so no fixed coordinate
  // is needed.
  const [x, xWithLoudness] = ['', '<sound dynamics="54"/>'].map((soundXml) => {
    const svg = drawFirstPage(createScoreXml([createDirectionXml(createDynamicsXml('p'), soundXml) + BAR]));
    return /class="dynam"[^>]*>\s*<use [^>]*translate\((\d+)/.exec(svg)![1];
  });
  expect(xWithLoudness).toBe(x);
});

test('“D.C.” at the end of a bar ends at the bar line', () => {
  const svg = drawFirstPage(createScoreXml([BAR + createWordsXml('D.C.', '<sound dacapo="yes"/>'), BAR]));
  // An end anchor makes the text finish at its x position instead of starting there.
  expect(svg).toMatch(/class="dir"[^>]*>\s*<text [^>]*text-anchor="end"/);
});

const SOUND = '<sound tempo="90"/>';
/**
 * Both parts contain "With fire" and "rit.", but only the second has "Lento". That mark is placed
 * below in the file, yet has to appear above the staff.
 */
const tempoScore = createScoreXml(
  [createWordsXml('With fire') + SOUND + BAR, setPlacement('below', createWordsXml('rit.')) + BAR, BAR],
  [
    createWordsXml('With fire') + SOUND + BAR,
    setPlacement('below', createWordsXml('rit.')) + BAR,
    setPlacement('below', createWordsXml('Lento', SOUND)) + BAR,
  ],
);

// An empty `visibleParts` shows all parts, because `createVerovioDocument` falls back to them when
// none is selected.
test.each([
  ['all parts', [], ['Withfire', 'Lento'], ['rit.']],
  ['only the second part', [1], ['Withfire', 'Lento'], ['rit.']],
])(
  'with %s visible, each tempo mark is drawn once, above the top staff',
  (_, visibleParts, tempoTexts, directionTexts) => {
    const svg = drawFirstPage(tempoScore, { visibleParts });
    expect([getTexts(svg, 'tempo'), getTexts(svg, 'dir')]).toEqual([tempoTexts, directionTexts]);
  },
);

test.each([
  ['part1verse1', 'part1verse2'],
  ['1', '1'],
])('verses numbered "%s" and "%s" are drawn on separate lines', (...names) => {
  const lyrics = names.map((name, i) => `<lyric number="${name}"><text>la${i}</text></lyric>`);
  const svg = drawFirstPage(createScoreXml([createNoteXml('C5', 48, lyrics.join(''))]));
  const yPositions = svg
    .split('class="syl"')
    .slice(1)
    .map((syllableSvg) => / y="(\d+)"/.exec(syllableSvg)![1]);
  expect(new Set(yPositions).size).toBe(2);
});

test('a verse that starts after another has ended uses the same line', () => {
  const createSungNoteXml = (...names: string[]) => {
    const lyrics = names.map((name) => `<lyric number="${name}"><text>la</text></lyric>`);
    return createNoteXml('C5', 48, lyrics.join(''));
  };
  const svg = drawFirstPage(
    createScoreXml([
      createSungNoteXml('part1verse1', 'part1verse2'),
      createSungNoteXml('part2verse1', 'part2verse2'),
      createSungNoteXml('chorus'),
    ]),
  );
  const yPositions = [...svg.matchAll(/class="syl"[^>]*>\s*<text[^>]* y="(\d+)"/g)].map(([, y]) => y);
  // Five syllables are drawn: two, two and one. Each has to lie on the line of the first or second
  // syllable, and the next check makes sure that these two lines differ.
  expect(yPositions).toEqual([0, 1, 0, 1, 0].map((index) => yPositions[index]));
  expect(new Set(yPositions).size).toBe(2);
});

const createVoiceXml = (voice: number, lyrics: string) =>
  lyrics
    .split(' ')
    .map((word) => createNoteXml('C5', 24, `<voice>${voice}</voice><lyric number="1"><text>${word}</text></lyric>`))
    .join('');

test.each([
  ['the same words are drawn once', 'la le', ['la', 'le']],
  ['different words get separate lines', 'lo le', ['la', 'lo', 'le', 'le']],
])('lyrics of two voices on one staff don’t overlap: %s', (_, secondLyrics, expected) => {
  // The backup of 48 units returns to the start of the bar, so both voices sing at the same time.
  const svg = drawFirstPage(
    createScoreXml([
      `${createVoiceXml(1, 'la le')}<backup><duration>48</duration></backup>${createVoiceXml(2, secondLyrics)}`,
    ]),
  );
  const positions = svg
    .split('class="syl"')
    .slice(1)
    .map((syllableSvg) => /<text x="(\d+)" y="(\d+)/.exec(syllableSvg)!.slice(1).join());
  // The texts are cut to two letters to drop the " below" that `getTexts` adds, and sorted because
  // the drawing order doesn't matter here.
  expect(
    getTexts(svg, 'syl')
      .map((text) => text.slice(0, 2))
      .sort(),
  ).toEqual(expected.toSorted());
  // As many different positions as syllables means that none is drawn on top of another.
  expect(new Set(positions).size).toBe(expected.length);
});

test.each([[[]], [[0]], [[1]]])(
  'repeat signs and the final bar line are drawn whichever parts are visible (visibleParts: %j)',
  (visibleParts) => {
    const createBarlineXml = (location: string, content: string) =>
      `<barline location="${location}">${content}</barline>`;
    const startRepeat = createBarlineXml('left', '<repeat direction="forward"/>');
    const endRepeat = createBarlineXml('right', '<repeat direction="backward"/>');
    const finalBarline = createBarlineXml('right', '<bar-style>light-heavy</bar-style>');
    // The end repeat is only in the first part, the start repeat and final bar line only in the
    // second. Whichever part is hidden, `findBarLines` has to collect them from both.
    const svg = drawFirstPage(
      createScoreXml([BAR, BAR + endRepeat, BAR], [BAR, startRepeat + BAR, BAR + finalBarline]),
      {
        visibleParts,
      },
    );
    const dotCount = svg.match(/<use [^>]*#E044/g)?.length ?? 0;
    const thickBarlines = svg
      .split('class="barLine"')
      .filter((groupSvg) => /stroke-width="(1[0-9]{2}|[89]\d)"/.test(groupSvg));
    // Two repeat signs with two dots each give 4 dots on one staff and 8 on two. The three thick
    // lines belong to the two repeats and the final bar line, and don't depend on the number of
    // staves.
    expect([dotCount, thickBarlines.length]).toEqual([visibleParts.length ? 4 : 8, 3]);
  },
);

test('a part that rests during a pickup has a rest for the whole bar', () => {
  // The meter allows 36 units, but the first part only fills 12. The second part's rest lasts 36
  // and has to be drawn as a whole-bar rest.
  const pickups = [createMeterXml(3, 4) + C, createMeterXml(3, 4) + createNoteXml('r', 36)];
  expect(countElements(drawFirstPage(createScoreXml(...pickups.map((pickup) => [pickup]))), 'mRest')).toBe(1);
});

const createMultiRestXml = (barCount: number) =>
  `<attributes><measure-style><multiple-rest>${barCount}</multiple-rest></measure-style></attributes>`;

test('a multi-bar rest is split at a new tempo', () => {
  // The file marks one rest of five bars. The hidden part's tempo in the third bar splits it into
  // rests of two and three bars.
  const silentBars = Array.from({ length: 5 }, (_, i) => (i ? '' : createMultiRestXml(5)) + createNoteXml('r', 48));
  const svg = drawFirstPage(createScoreXml(silentBars, [BAR, BAR, createWordsXml('Lento', SOUND) + BAR, BAR, BAR]), {
    visibleParts: [0],
  });
  expect([countElements(svg, 'multiRest'), getTexts(svg, 'tempo')]).toEqual([2, ['Lento']]);
});

/**
 * Each note is written as a whole note but lasts 24 units, half its written value, so the start
 * and stop notes fill one bar together.
 */
const createTremoloNoteXml = (type: string) =>
  createNoteXml(
    'C5',
    24,
    '<time-modification><actual-notes>2</actual-notes><normal-notes>1</normal-notes></time-modification>' +
      `<type>whole</type><notations><ornaments><tremolo type="${type}">3</tremolo></ornaments></notations>`,
  );

// In the second row, the file claims two bars of rest although the second bar has four notes. The
// file's `multiple-rest` is left out and rest lengths are found anew, so those notes stay visible.
test.each([
  ['of a tremolo', [createTremoloNoteXml('start') + createTremoloNoteXml('stop')], 2],
  ['after a multi-bar rest that is marked too long', [createMultiRestXml(2) + createNoteXml('r', 48), BAR], 4],
])('the notes %s are drawn', (_, bars, noteCount) => {
  expect(countElements(drawFirstPage(createScoreXml(bars)), 'note')).toBe(noteCount);
});
