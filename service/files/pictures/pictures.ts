/** Generates pictures, such as faces of users and covers of songbooks. The same id always gets the same picture. */

import { catalogueData } from '../../catalogueData';
import { db, queryFirstRow } from '../../database/database';
import { createRouter } from '../../http/request';
import { sendNotFoundPage } from '../../http/sendFile';
import { brandColors } from '../brandColors';
import { drawCourseCover, drawSongbookCover } from './coverArt';
import { createSeededPicker, strongColors, pastelColors, svg } from './drawing';

export const pictureRoutes = createRouter();

const skinColors = ['#F9D7C0', '#EDBB99', '#D19A73', '#A86F4C', '#7A4B32'];
const hairColors = ['#2A1B18', '#5B3A26', '#8C5A33', '#C98B4A', '#E3C07C', '#9A9AA6', '#B5482F'];

/** Hairstyles: the path behind the face, and the one in front of it. */
const hairstyles = [
  ['', 'M66 82c-4-34 12-52 34-52s38 18 34 52c-6-16-14-24-34-24s-28 8-34 24z'],
  [
    'M60 92c-6-44 12-64 40-64s46 20 40 64l4 52H56z',
    'M68 84c0-30 14-42 32-42s32 12 32 42c-8-20-18-28-40-28-12 4-20 12-24 28z',
  ],
  ['', 'M64 84c-8-40 18-60 44-54 24 0 34 24 28 54-4-10-8-18-16-24-16 8-38 6-46 2-6 6-8 12-10 22z'],
  ['M100 16a17 17 0 1 0 .1 0z', 'M66 84c-4-34 12-50 34-50s38 16 34 50c-4-14-16-26-34-26s-30 12-34 26z'],
  [
    'M58 78a20 20 0 0 1 12-34 30 30 0 0 1 60 0 20 20 0 0 1 12 34 18 18 0 0 1-10 26H68a18 18 0 0 1-10-26z',
    'M68 76c2-22 14-32 32-32s30 10 32 32c-10-12-18-16-32-16s-22 4-32 16z',
  ],
  ['M62 90c-4-42 12-58 38-58s42 16 38 58l-4 22H66z', 'M68 82c0-28 12-40 32-40s32 12 32 40c-20-8-44-8-64 0z'],
];
const glasses = [
  '',
  '',
  `<g fill="none" stroke="${brandColors.ink}" stroke-width="2.5"><circle cx="87" cy="87" r="9"/><circle cx="113" cy="87" r="9"/><path d="M96 86q4-3 8 0"/></g>`,
];

/**
 * The name seeds the picker, so no choice about a face has to be stored. Each pick advances the
 * same state and takes it modulo the length of the list. Adding a pick or changing the length of a
 * list therefore changes the faces of existing users.
 */
function drawFace(name: string): string {
  const pick = createSeededPicker(name);
  const [background, skinColor, hairColor, shirtColor] = [
    pick(pastelColors),
    pick(skinColors),
    pick(hairColors),
    pick(strongColors),
  ];
  const [backHair, frontHair] = pick(hairstyles) as [string, string];
  // SVG paints shapes in the order they are written. The back hair has to come before the neck and
  // face, and the front hair after the glasses, so that it falls over them.
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="${background}"/><path d="${backHair}" fill="${hairColor}"/>` +
      `<path d="M32 200c0-42 26-58 68-58s68 16 68 58z" fill="${shirtColor}"/><path d="M86 118h28v28q-14 14-28 0z" fill="${skinColor}"/>` +
      `<path d="M86 126q14 12 28 0v8q-14 12-28 0z" fill="${brandColors.ink}" opacity=".12"/>` +
      `<ellipse cx="100" cy="88" rx="32" ry="38" fill="${skinColor}"/>${pick(glasses)}<path d="${frontHair}" fill="${hairColor}"/>` +
      `<g fill="${brandColors.ink}"><circle cx="87" cy="88" r="3"/><circle cx="113" cy="88" r="3"/></g>` +
      `<path d="M90 106q10 9 20 0" fill="none" stroke="${brandColors.ink}" stroke-width="3" stroke-linecap="round"/>`,
  );
}

/** Draws a waving staff with a few notes on it. */
function drawCover(name: string, width: number, height: number): string {
  const pick = createSeededPicker(name);
  const [randomColor, foreground] = [pick(strongColors), pick(pastelColors)];
  // The quiz's picture is shown in the app's tour, so it has the brand's color.
  const background = name === 'quiz' ? brandColors.violet : randomColor;
  const [amplitude, phase] = [pick([18, 26, 34]), pick([0, 1, 2, 3, 4, 5])];
  const gap = height / 14;
  const getY = (x: number, lineIndex: number) =>
    height * 0.34 + lineIndex * gap + amplitude * Math.sin((x / width) * 5 + phase);
  // 41 points make 40 straight segments that include both edges. At a width of 800 they are 20
  // apart, close enough to look like a curve.
  const xs = Array.from({ length: 41 }, (_, i) => (i * width) / 40);
  const lines = [0, 1, 2, 3, 4].map(
    (lineIndex) => `<path d="M${xs.map((x) => `${x.toFixed(0)} ${getY(x, lineIndex).toFixed(1)}`).join('L')}"/>`,
  );
  // A width of 800 gives 9 notes, since 800 / 90 is about 8.9, and a width of 300 gives 3. The
  // offset adds at most 24, so the last note of the wide cover is at x 794 or less.
  const notes = Array.from({ length: Math.round(width / 90) }, (_, i) => {
    const x = 50 + i * 90 + pick([0, 12, 24]);
    // Whole numbers put the note on a line, and halves between two. Its shape is drawn for a gap
    // of 20, so gap / 20 fits it to the staff.
    const transform = `translate(${x} ${getY(x, pick([0.5, 1, 1.5, 2, 2.5, 3, 3.5])).toFixed(1)}) scale(${(gap / 20).toFixed(2)})`;
    return `<g transform="${transform}"><ellipse rx="12" ry="9" transform="rotate(-22)"/><path d="M8-2h3v-58h-3z"/></g>`;
  });
  return svg(
    width,
    height,
    `<rect width="${width}" height="${height}" fill="${background}"/><circle cx="${pick([0.15, 0.5, 0.85]) * width}" cy="${height}" r="${height * 0.8}" fill="${foreground}" opacity=".14"/>` +
      `<g fill="none" stroke="${foreground}" stroke-width="1.5" opacity=".7">${lines.join('')}</g><g fill="${foreground}">${notes.join('')}</g>`,
  );
}

/** Checks whether a user or an artist exists. Users are named by their id, artists as in "artist-1". */
function isKnown(name: string): boolean {
  // "artist-12" gives the prefix and "12", while "12" alone gives no prefix. Other names match
  // nothing, which leaves the id undefined.
  const [, artistPrefix, id] = /^(artist-)?(\d+)$/.exec(name) ?? [];
  if (artistPrefix) return catalogueData.artists.has(Number(id));
  return Boolean(queryFirstRow(db.selectFrom('users').select('id').where('id', '=', Number(id))));
}

const drawIfFound = <T>(found: T | undefined, draw: (found: T) => string) => found && draw(found);

/**
 * The keys have to match the kinds in the route's pattern below. A function returns undefined for
 * a name without a picture, which the route answers with the not found page.
 */
const drawByKind = new Map<string, (name: string) => string | undefined>([
  ['avatars', (name) => (isKnown(name) ? drawFace(name) : undefined)],
  ['covers', (name) => (name === 'quiz' || isKnown(name) ? drawCover(name, 800, 300) : undefined)],
  [
    'hubs',
    (name) =>
      [...catalogueData.hubs.values()].some(({ icon }) => icon === name) ? drawCover(name, 300, 300) : undefined,
  ],
  ['courses', (name) => drawIfFound(catalogueData.courses.get(Number(name)), drawCourseCover)],
  ['songbooks', (name) => drawIfFound(catalogueData.songbooks.get(Number(name)), drawSongbookCover)],
]);

pictureRoutes.get('/files/:kind{avatars|covers|hubs|courses|songbooks}/:name', (c) => {
  const { kind, name } = c.req.param();
  // "artist-1.svg" becomes "artist-1", so the ending is neither looked up nor part of the seed.
  const drawing = drawByKind.get(kind)?.(name.replace(/\.svg$/, ''));
  if (!drawing) return sendNotFoundPage(c);
  return c.body(drawing, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' });
});
