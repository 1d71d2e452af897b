/** Pictures of courses and covers of songbooks. */
import { chooser, cloth, svg } from './drawing';
import type { Course, Songbook } from './records';

/** They go with every cloth. */
const inks = ['#FFF3DC', '#EFEBFF'];

/**
 * Within this module, this hides TypeScript's built-in `Pick`.
 */
type Pick = ReturnType<typeof chooser>;

const range = (count: number) => Array.from({ length: count }, (_, i) => i);

/** Each in 640 x 360, in the colour of its surroundings, with `back` for what is cut out. By the ids of the instruments. */
const motifs: ((back: string, pick: Pick) => string)[] = [
  (back) => `<g transform="rotate(-9 320 180)">${keys(back)}</g>`,
  (back) => strings(4, 'M214 70c-40 10-40 60-4 84 38 26 44 84-6 100M426 70c40 10 40 60 4 84-38 26-44 84 6 100', back),
  (back) => `<circle cx="320" cy="180" r="122"/><circle cx="320" cy="180" r="98" fill="${back}"/>${lines(6, 24, -40, 680)}`,
  () => range(5).map((i) => `<path d="M${130 + i * 62} ${150 - i * 26}q${44 + i * 8} ${30 + i * 26} 0 ${60 + i * 52}" ${stroke(15)}/>`).join(''),
  (back) =>
    `<g transform="rotate(-18 320 180)"><rect x="-40" y="150" width="720" height="60" rx="30"/>` +
    `<g fill="${back}">${range(8).map((i) => `<circle cx="${170 + i * 54 + (i > 2 ? 24 : 0)}" cy="180" r="15"/>`).join('')}</g></g>`,
  (back) => strings(4, 'M230 40c-52 14-50 76-4 108 50 36 56 118-10 140M410 40c52 14 50 76 4 108-50 36-56 118 10 140', back),
  (back) =>
    `<path d="M40 164h330c80 0 120-40 150-112v256c-30-72-70-112-150-112H40z"/><ellipse cx="520" cy="180" rx="34" ry="128" fill="${back}" opacity=".5"/>` +
    range(3).map((i) => `<rect x="${190 + i * 46}" y="96" width="28" height="150" rx="14"/>`).join(''),
  (back) =>
    `<circle cx="320" cy="190" r="128"/><circle cx="320" cy="190" r="108" fill="${back}" opacity=".28"/>` +
    `<path d="M70 40L330 176M570 40L310 176" ${stroke(16)}/>`,
  (_, pick) =>
    lines(5, 30, -40, 680) +
    range(6).map((i) => drawNote(70 + i * 100, pick([120, 135, 150, 165, 180, 195, 210, 225, 240]))).join(''),
];

/**
 * Takes its colour from the `color` attribute that `drawMotif` sets on the surrounding group. The
 * motifs can use this and the constants below, although they're declared later, because they only
 * run when a picture is drawn. Calling one while the module loads would throw an error.
 */
const stroke = (width: number) => `fill="none" stroke="currentColor" stroke-width="${width}" stroke-linecap="round"`;

/**
 * Horizontal lines, spaced evenly around the middle of the picture at y = 180. Five lines with a
 * gap of 30 are at 120, 150, 180, 210 and 240, which is why the notes pick heights from 120 to 240
 * in steps of 15: on a line or between two.
 */
const lines = (count: number, gap: number, from: number, to: number) =>
  range(count).map((i) => `<path d="M${from} ${180 + (i - (count - 1) / 2) * gap}H${to}" ${stroke(3)}/>`).join('');

/**
 * Notes above the middle line get a stem down on the left, the others a stem up on the right, so
 * that stems stay near the lines.
 */
const drawNote = (x: number, y: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="21" ry="15" transform="rotate(-20 ${x} ${y})"/>` +
  `<path d="M${y < 180 ? x - 18 : x + 18} ${y}v${y < 180 ? 96 : -96}" ${stroke(6)}/>`;

function keys(back: string): string {
  // Eleven keys from x = -30 to 692 reach beyond both edges, so the keyboard seems to go on
  // outside the picture.
  const white = range(11).map((i) => `<rect x="${-30 + i * 66}" y="90" width="62" height="330" rx="8"/>`);
  // Each is centred on the gap to the right of white key `i`. Leaving out 2, 6 and 9 gives the
  // usual groups of two and three. They must come after the white keys in the SVG to be painted
  // over them.
  const black = [0, 1, 3, 4, 5, 7, 8, 10].map((i) => `<rect x="${14 + i * 66}" y="80" width="40" height="180" rx="6" fill="${back}"/>`);
  return white.join('') + black.join('');
}

/**
 * The strings are 20 apart from x = 290, so four of them are centred on 320; another `count` would
 * need another start. The bridge comes last, to cover them.
 */
const strings = (count: number, holes: string, back: string) =>
  `<path d="M150-20c-40 110 50 130 50 200S110 300 150 400h340c40-100-50-150-50-220s90-90 50-200z" opacity=".3"/><path d="${holes}" ${stroke(11)}/>` +
  range(count).map((i) => `<path d="M${290 + i * 20}-10V370" stroke="${back}" stroke-width="3"/>`).join('') +
  `<path d="M270 214h100l-8 20h-84z"/>`;

/**
 * Instrument ids start at 1, the array at 0. An id without a motif throws an error here, so a new
 * instrument needs an entry in `motifs`.
 */
function drawMotif(instrument: number, back: string, pick: Pick): string {
  const ink = pick(inks);
  return `<g fill="${ink}" color="${ink}">${motifs[instrument - 1]!(back, pick)}</g>`;
}

export function drawCourse({ id, instrument }: Course): string {
  const pick = chooser(`course ${id}`);
  // Also passed to the motif, which paints its holes in this colour so that they look cut out.
  const back = pick(cloth);
  return svg(640, 360, `<rect width="640" height="360" fill="${back}"/>${drawMotif(instrument, back, pick)}`);
}

/** Which motif a book for these instruments carries; one for many has notes. */
const bookMotifs = new Map([['Piano', 1], ['Strings', 2], ['Guitar', 3], ['Voice', 4], ['Woodwinds', 5], ['Brass', 7], ['Keyboards', 1]]);

/** Lines of about the same length. */
function wrap(text: string, most: number): string[] {
  const wrapped: string[] = [];
  for (const word of text.split(' ')) {
    const line = wrapped.at(-1);
    // The length includes the space. With a limit of 15, "Songs of the Northern Sea" becomes
    // "Songs of the" and "Northern Sea". A single word that is longer than the limit gets its own
    // line and isn't split.
    if (line !== undefined && `${line} ${word}`.length <= most) wrapped[wrapped.length - 1] = `${line} ${word}`;
    else wrapped.push(word);
  }
  return wrapped;
}

/**
 * The ampersand must come first, otherwise the one in `&lt;` would be escaped again. Quotes stay
 * as they are, so this is for text between tags, not for attributes.
 */
const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

export function drawSongbook({ id, name, composer, instruments }: Songbook): string {
  const pick = chooser(`songbook ${id}`);
  const back = pick(cloth);
  const title = wrap(name, 15);
  // Smaller letters if the title has more than two lines or one with more than 12 characters.
  const size = title.length > 2 || title.some((line) => line.length > 12) ? 38 : 44;
  const write = (lines: string[], y: number, height: number, more = '') =>
    lines.map((line, i) => `<text x="28" y="${y + i * height * 1.12}" font-size="${height}" ${more}>${escape(line)}</text>`).join('');
  // The last instrument decides, so Voice and Piano give motif 1. Three or more instruments, an
  // unknown name or an empty list all end up at 9, the notes.
  const motif = (instruments.length < 3 && bookMotifs.get(instruments.at(-1)!)) || 9;
  // The nested `svg` shows the motif without 60 units on each side, scaled from 520 to 360. The
  // composer's position depends on the title: two lines of size 44 put it at 76 + 98.56 = 174.56,
  // above the motif at 230.
  return svg(
    360,
    480,
    `<rect width="360" height="480" fill="${back}"/>` +
      `<svg y="230" width="360" height="250" viewBox="60 0 520 361">${drawMotif(motif, back, pick)}</svg>` +
      `<path d="M9 0V480" stroke="#180036" stroke-width="2" opacity=".25"/><g fill="#FFF" font-family="Georgia, 'Times New Roman', serif">` +
      `${write(title, 70, size)}${write(wrap(composer, 32), 76 + title.length * size * 1.12, 20, 'opacity=".85"')}</g>`,
  );
}
