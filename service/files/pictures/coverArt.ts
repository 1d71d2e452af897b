/** Draws the pictures of courses and the covers of songbooks. */

import type { Course, Songbook } from '../../records';
import { courseInstruments } from '../../seed/courseChoices';
import { escapeMarkup } from '../../text';
import { brandColors } from '../brandColors';
import { createSeededPicker, strongColors, svg } from './drawing';

/** Colors of motifs, which go with every color of the background. */
const motifColors = ['#FFF3DC', '#EFEBFF'];

type Picker = ReturnType<typeof createSeededPicker>;

const repeat = (count: number, draw: (i: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('');

/**
 * `currentColor` is the `color` that `drawMotif` sets on the group, so strokes and filled shapes
 * look the same.
 */
const getStrokeAttributes = (width: number) =>
  `fill="none" stroke="currentColor" stroke-width="${width}" stroke-linecap="round"`;

/**
 * Centers the lines around y = 180, the middle of the picture. Five lines with a gap of 30 are at
 * 120, 150, 180, 210 and 240. They start and end outside the picture, so their round ends aren't
 * visible.
 */
const drawLines = (count: number, gap: number) =>
  repeat(count, (i) => `<path d="M-40 ${180 + (i - (count - 1) / 2) * gap}H680" ${getStrokeAttributes(3)}/>`);

/**
 * Notes above the middle line have their stem on the left, pointing down, and all others on the
 * right, pointing up. For y = 150 it goes down to 246, and for y = 210 up to 114.
 */
const drawNote = (x: number, y: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="21" ry="15" transform="rotate(-20 ${x} ${y})"/>` +
  `<path d="M${y < 180 ? x - 18 : x + 18} ${y}v${y < 180 ? 96 : -96}" ${getStrokeAttributes(6)}/>`;

const drawStrings = (background: string, soundHoles: string) =>
  `<path d="M150-20c-40 110 50 130 50 200S110 300 150 400h340c40-100-50-150-50-220s90-90 50-200z" opacity=".3"/>` +
  `<path d="${soundHoles}" ${getStrokeAttributes(11)}/><path d="M290-10V370M310-10V370M330-10V370M350-10V370" stroke="${background}" stroke-width="3"/>` +
  `<path d="M270 214h100l-8 20h-84z"/>`;

/** Motifs for instruments, 640 × 360 pixels in size. Holes have the color `background`. */
const motifs: Record<string, (background: string, pick: Picker) => string> = {
  Piano: (background) => {
    // The keys extend beyond the picture, from x = -30 to 692, so that its sides stay covered when
    // the keyboard is rotated.
    const whiteKeys = repeat(11, (i) => `<rect x="${-30 + i * 66}" y="90" width="62" height="330" rx="8"/>`);
    // Each black key is centered on the gap after white key `i`: the first gap is from 32 to 36,
    // and the key from 14 to 54. The keyboard starts with a C, so there is none after 2, 6 and 9,
    // which are E, B and E.
    const blackKeys = repeat(11, (i) =>
      [2, 6, 9].includes(i) ? '' : `<rect x="${14 + i * 66}" y="80" width="40" height="180" rx="6"/>`,
    );
    return `<g transform="rotate(-9 320 180)">${whiteKeys}<g fill="${background}">${blackKeys}</g></g>`;
  },
  Violin: (background) =>
    drawStrings(background, 'M214 70c-40 10-40 60-4 84 38 26 44 84-6 100M426 70c40 10 40 60 4 84-38 26-44 84 6 100'),
  Cello: (background) =>
    drawStrings(
      background,
      'M230 40c-52 14-50 76-4 108 50 36 56 118-10 140M410 40c52 14 50 76 4 108-50 36-56 118 10 140',
    ),
  Guitar: (background) =>
    `<circle cx="320" cy="180" r="122"/><circle cx="320" cy="180" r="98" fill="${background}"/>${drawLines(6, 24)}`,
  // Each arc starts 26 higher than the one before and is 52 taller, so all are centered at y =
  // 180. The first goes from 150 to 210, and the last from 46 to 314.
  Voice: () =>
    repeat(
      5,
      (i) =>
        `<path d="M${130 + i * 62} ${150 - i * 26}q${44 + i * 8} ${30 + i * 26} 0 ${60 + i * 52}" ${getStrokeAttributes(15)}/>`,
    ),
  Flute: (background) => {
    // The additional 24 separates the first three holes from the other five, like the two hands of
    // a player.
    const holes = repeat(8, (i) => `<circle cx="${170 + i * 54 + (i > 2 ? 24 : 0)}" cy="180" r="15"/>`);
    return `<g transform="rotate(-18 320 180)"><rect x="-40" y="150" width="720" height="60" rx="30"/><g fill="${background}">${holes}</g></g>`;
  },
  Trumpet: (background) =>
    `<path d="M-40 164h410c80 0 120-40 150-112v256c-30-72-70-112-150-112H-40z"/>` +
    `<ellipse cx="520" cy="180" rx="34" ry="128" fill="${background}" opacity=".5"/>` +
    repeat(3, (i) => `<rect x="${190 + i * 46}" y="96" width="28" height="150" rx="14"/>`),
  Percussion: (background) =>
    `<circle cx="320" cy="190" r="128"/><circle cx="320" cy="190" r="108" fill="${background}" opacity=".28"/>` +
    `<path d="M70 40L330 176M570 40L310 176" ${getStrokeAttributes(16)}/>`,
  // The heights are 15 apart, half the gap between the lines, so each note is on a line or in a
  // space.
  Theory: (_, pick) =>
    drawLines(5, 30) + repeat(6, (i) => drawNote(70 + i * 100, pick([120, 135, 150, 165, 180, 195, 210, 225, 240]))),
};

/**
 * `name` must be a key of `motifs`, otherwise this throws an error.
 */
function drawMotif(name: string, background: string, pick: Picker): string {
  const color = pick(motifColors);
  return `<g fill="${color}" color="${color}">${motifs[name]!(background, pick)}</g>`;
}

export function drawCourseCover({ id, instrument }: Course): string {
  const pick = createSeededPicker(`course ${id}`);
  const background = pick(strongColors);
  // Instruments are numbered from 1, so instrument 1 is at index 0.
  const { name } = courseInstruments[instrument - 1]!;
  return svg(640, 360, `<rect width="640" height="360" fill="${background}"/>${drawMotif(name, background, pick)}`);
}

const familyMotifs: Record<string, string> = {
  Strings: 'Violin',
  Woodwinds: 'Flute',
  Brass: 'Trumpet',
  Keyboards: 'Piano',
};

/** Returns the motif of a songbook's last instrument, or a staff with notes if it has more than two instruments. */
function getMotif({ instruments }: Songbook): string {
  // Needs at least one instrument, since there is no motif for `undefined`.
  const family = instruments.at(-1)!;
  // A family without an entry in `familyMotifs` is itself used as the name of a motif.
  return instruments.length > 2 ? 'Theory' : (familyMotifs[family] ?? family);
}

/**
 * Fills each line with as many words as fit. With a limit of 15, “Piano Studies by Candlelight”
 * becomes “Piano Studies” and “by Candlelight”, because adding “by” to the first line would make
 * 16 characters. A word that is longer than the limit gets its own line and isn't split.
 */
function wrapText(text: string, maxLength: number): string[] {
  const wrappedLines: string[] = [];
  for (const word of text.split(' ')) {
    const line = wrappedLines.at(-1);
    if (line !== undefined && `${line} ${word}`.length <= maxLength)
      wrappedLines[wrappedLines.length - 1] = `${line} ${word}`;
    else wrappedLines.push(word);
  }
  return wrappedLines;
}

/**
 * `top` is the baseline of the first line, and the next ones follow at 1.12 times the font size.
 */
const drawText = (texts: string[], top: number, fontSize: number) =>
  texts
    .map(
      (text, i) => `<text x="28" y="${top + i * fontSize * 1.12}" font-size="${fontSize}">${escapeMarkup(text)}</text>`,
    )
    .join('');

export function drawSongbookCover(book: Songbook): string {
  const pick = createSeededPicker(`songbook ${book.id}`);
  const background = pick(strongColors);
  const titleLines = wrapText(book.name, 15);
  // The large size is for one or two lines with up to 12 characters. “Piano Studies” has 13, so
  // that title gets the small one.
  const fontSize = titleLines.length > 2 || titleLines.some((line) => line.length > 12) ? 38 : 44;
  // The composer moves down with the title: after two lines of size 38, the first baseline is at
  // 76 + 85.12 = 161.12. The view box cuts 60 off both sides of the motif, so that it fills the
  // lower part of the cover.
  return svg(
    360,
    480,
    `<rect width="360" height="480" fill="${background}"/>` +
      `<svg y="230" width="360" height="250" viewBox="60 0 520 361">${drawMotif(getMotif(book), background, pick)}</svg>` +
      `<path d="M9 0V480" stroke="${brandColors.ink}" stroke-width="2" opacity=".25"/>` +
      `<g fill="#FFF" font-family="Georgia, 'Times New Roman', serif">${drawText(titleLines, 70, fontSize)}` +
      `${drawText(wrapText(book.composer, 32), 76 + titleLines.length * fontSize * 1.12, 20)}</g>`,
  );
}
