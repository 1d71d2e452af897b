// Draws the background of the welcome screen: a wall of scores and instruments, as a seamless tile.

import { VerovioToolkit } from 'verovio/esm';
import createModule from 'verovio/wasm';
import {
  placeShapes,
  drawCenteredIcon,
  drawRectangle,
  drawCircle,
  drawText,
  pictureColors,
  createSvg,
  drawStaff,
} from './drawing.mjs';

const { amber, coral, ink, lavender, mint, night, violet, white } = pictureColors;
/**
 * Waiting for the WebAssembly module here means that importing this module takes until the
 * engraver is ready. The tunes share this one instance, so the options and music of one call stay
 * in it until the next call replaces them.
 */
const engraver = new VerovioToolkit(await createModule());

/** Tunes in the public domain: composer, time signature, unit note length, key, and the notes in ABC notation. */
const tunes = {
  'Minuet in G': [
    'Petzold',
    '3/4',
    '1/8',
    'G',
    'd2 GA Bc|d2 G2 G2|e2 cd ef|g2 G2 G2|c2 dc BA|B2 cB AG|F2 GA BG|A6|d2 GA Bc|d2 G2 G2|',
  ],
  'Für Elise': [
    'Beethoven',
    '3/8',
    '1/16',
    'C',
    'e^deB=dc|A2 z CEA|B2 z E^GB|c2 z Ee^d|e^deB=dc|A2 z CEA|B2 z EcB|A2 z Bcd|e3 Gfe|d3 Fed|',
  ],
  'Prelude in C': [
    'Bach',
    '2/4',
    '1/16',
    'C',
    'CEGc eGce|CEGc eGce|CDAd fAdf|CDAd fAdf|B,DGd fGdf|B,DGd fGdf|CEGc eGce|CEGc eGce|CEAe aAea|CEAe aAea|',
  ],
  Greensleeves: [
    'Traditional',
    '6/8',
    '1/8',
    'C',
    'c2d e>fe|d2B G>AB|c2A A>^GA|B2^G E2A|c2d e>fe|d2B G>AB|c>BA ^G>^FG|A3 A3|g3 g>^fe|d2B G>AB|',
  ],
  'Ode to Joy': ['Beethoven', '4/4', '1/4', 'G', 'BBcd|dcBA|GGAB|B>A A2|BBcd|dcBA|GGAB|A>G G2|AABG|A B/c/ BG|'],
  'A Little Night Music': [
    'Mozart',
    '4/4',
    '1/8',
    'G',
    "g2 zd g2 zd|gdgb d'2 z2|c'2 za c'2 za|c'afa d2 z2|g2 g3 bag|gf f3 ac'f|ag g3 bag|gf f3 ac'f|gg gf gg ba|bb d'c' d'2 z2|",
  ],
};

/**
 * With the gap, a column takes 186 + 14 = 200 units, so three columns fill the 600 units of the
 * picture's width.
 */
const cardWidth = 186;
const gap = 14;
const radius = 14;

/** Renders a tune as SVG, with two bars on each line. */
function renderTune([, meter, unit, key, notes], width, height) {
  // Takes the bars in pairs and ends each line but the last with `$`, which marks a line break in
  // ABC. Ten bars become five lines. The pattern needs two complete bars, so a single bar left at
  // the end would be dropped.
  const wrappedNotes = notes.match(/[^|]+\|[^|]+\|/g).join('$\n');
  // The options come before the music, because `inputFrom` decides how it is read. `encoded` keeps
  // the line breaks marked with `$`. A seed that depends on the tune keeps the generated ids the
  // same from run to run.
  engraver.setOptions({
    inputFrom: 'abc',
    breaks: 'encoded',
    header: 'none',
    footer: 'none',
    pageWidth: width * 5,
    pageHeight: height * 5,
    pageMarginTop: 10,
    pageMarginBottom: 0,
    pageMarginLeft: 4,
    pageMarginRight: 4,
    spacingSystem: 0,
    justifyVertically: true,
    minLastJustification: 0,
    svgViewBox: true,
    xmlIdSeed: notes.length,
  });
  engraver.loadData(`X:1\nT:Tune\nM:${meter}\nL:${unit}\nK:${key}\n${wrappedNotes}\n`);
  // Takes the first page, so music that doesn't fit on it would be missing. With `svgViewBox`, the
  // drawing scales to the size set here. The replacement changes the first `<svg ` tag, which is
  // the outer one.
  return engraver.renderToSVG(1).replace('<svg ', `<svg width="${width}" height="${height}" fill="${ink}" `);
}

const createScoreCard = (title) => ({
  height: 262,
  draw: () => [
    drawRectangle(0, 0, cardWidth, 262, white, radius),
    drawText(title, cardWidth / 2, 32, 20, ink),
    drawText(tunes[title][0], cardWidth / 2, 45, 10, violet),
    placeShapes(13, 52, renderTune(tunes[title], cardWidth - 26, 200)),
  ],
});

const createInstrumentCard = (name, height, background) => ({
  height,
  draw: () => {
    const [x, y, isDark] = [cardWidth / 2, height / 2, background === night];
    return [
      drawRectangle(0, 0, cardWidth, height, background, radius),
      drawStaff({
        endX: cardWidth,
        y: y - 16,
        gap: 8,
        amplitude: 16,
        wavelength: 240,
        phase: height,
        color: isDark ? violet : white,
        weight: 1.2,
      }),
      drawCircle(x, y, height * 0.34, isDark ? violet : white),
      drawCenteredIcon(name, x, y, height * 0.44, isDark ? white : ink, 1.3),
    ];
  },
});

const keyboardCard = {
  height: 148,
  // The white keys are 23 apart. The black ones are centered on the gaps between them and drawn
  // later, to lie on top. Key 3 has none on its left, like F on a piano, which makes the amber
  // keys C, E and G.
  draw: () => [
    drawRectangle(0, 0, cardWidth, 148, night, radius),
    [0, 1, 2, 3, 4, 5, 6].map((key) =>
      drawRectangle(13 + key * 23, 14, 21.5, 120, [0, 2, 4].includes(key) ? amber : white, 4),
    ),
    [1, 2, 4, 5, 6].map((key) => drawRectangle(5.2 + key * 23, 10, 14, 76, night, 3)),
  ],
};

/** Columns of the wall. They must have the same height, so that the picture can be repeated. */
const columns = [
  [
    createScoreCard('Für Elise'),
    createInstrumentCard('violin', 172, coral),
    createScoreCard('Greensleeves'),
    createInstrumentCard('mic-vocal', 148, night),
  ],
  [
    createInstrumentCard('guitar', 172, amber),
    createScoreCard('Minuet in G'),
    keyboardCard,
    createScoreCard('Prelude in C'),
  ],
  [
    createScoreCard('A Little Night Music'),
    createInstrumentCard('trumpet', 148, mint),
    createScoreCard('Ode to Joy'),
    createInstrumentCard('saxophone', 172, lavender),
  ],
];

export const drawScoreWall = (shadow) =>
  createSvg(
    600,
    900,
    columns.map((cards, columnIndex) => {
      // Starting half a gap above the picture puts the first card at 7. Cards of 844 in total and
      // three gaps of 14 then end at 893, which leaves 7 below. Repeated tiles thus meet with a
      // full gap of 14.
      let bottom = -gap / 2;
      return cards.map(({ height, draw }) => {
        const top = bottom + gap;
        bottom = top + height;
        return placeShapes(gap / 2 + columnIndex * (cardWidth + gap), top, [
          drawRectangle(0, 3, cardWidth, height, shadow, radius),
          draw(),
        ]);
      });
    }),
  );
