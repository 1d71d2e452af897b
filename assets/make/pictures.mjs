// The app's pictures by file name, each with its drawing and the pixel density of the file.

import {
  placeShapes,
  drawCenteredIcon,
  drawRectangle,
  drawCircle,
  drawText,
  drawLogo,
  getAppNameOutline,
  drawMusicNote,
  pictureColors,
  createSvg,
  drawStaff,
} from './drawing.mjs';
import { drawScoreWall } from './scoreWall.mjs';

const { amber, coral, ink, lavender, lilac, mint, night, violet, white } = pictureColors;

/**
 * Each entry holds an icon name for getIconPaths and the color of the circle behind the icon. The
 * entries become files through drawHub, at the top of `pictures`.
 */
const hubs = {
  'hub_for_you.png': ['sparkles', lavender],
  'blue-star.png': ['star', lavender],
  'christmas.png': ['tree-pine', mint],
  'electronics.png': ['audio-waveform', lavender],
  'folk.png': ['banjo', amber],
  'hub_guitar.png': ['guitar', amber],
  'halloween.png': ['ghost', coral],
  'keyboard.png': ['keyboard-music', lavender],
  'marching-percussion.png': ['snare', coral],
  'percussion.png': ['drum', coral],
  'piano_courses.png': ['piano', lavender],
  'saxophone.png': ['saxophone', amber],
  'strings.png': ['violin', coral],
  'trumpet.png': ['trumpet', amber],
  'videogameandtv.png': ['gamepad-2', mint],
  'voice.png': ['mic-vocal', coral],
  'woodwinds.png': ['clarinet', mint],
  'brass.png': ['horn', amber],
  'new-for-you.png': ['bell-plus', lavender],
  'disney.png': ['castle', mint],
  'kivoclass.png': ['school', mint],
};

/**
 * The circle fills the whole square and the corners stay transparent. The icon's box of 34 has a
 * diagonal of about 48, so it fits inside the circle's diameter of 64. The file is 192 pixels
 * wide.
 */
const drawHub = ([name, circleColor]) => ({
  density: 3,
  svg: createSvg(64, 64, drawCircle(32, 32, 32, circleColor), drawCenteredIcon(name, 32, 32, 34, ink, 1.6)),
});

/** Illustrates a feature with an icon on a card, in front of a wavy staff. */
function drawFeature(width, height, name, circleColor, { backdrop } = {}) {
  // Nearly all lengths derive from the shorter side, so the motif keeps its proportions in wide
  // and square pictures. For 320 by 260, size is 260, the circle's radius is 104 and the card is
  // about 109 wide.
  const size = Math.min(width, height);
  const [x, y] = [width / 2, height / 2];
  const cardSize = size * 0.42;
  // Later parts cover earlier ones, so the card and its shadow must follow the staff and the
  // notes. The staff starts 0.07 above the center and its lines span 4 × 0.035 = 0.14, which
  // centers it behind the card. Without a backdrop the first part is undefined, which join turns
  // into empty text. The shadow's color adds two alpha digits to `ink`, which works only if that
  // is a six-digit hex color.
  return createSvg(
    width,
    height,
    backdrop && drawRectangle(0, 0, width, height, backdrop),
    drawCircle(x, y, size * 0.4, circleColor),
    drawStaff({
      endX: width,
      y: y - size * 0.07,
      gap: size * 0.035,
      amplitude: size * 0.07,
      wavelength: width * 0.9,
      color: violet,
      weight: size * 0.005,
    }),
    drawMusicNote(x - size * 0.4, y - size * 0.02, size * 0.028, ink, { flag: true }),
    drawMusicNote(x + size * 0.36, y + size * 0.08, size * 0.028, ink),
    drawMusicNote(x + size * 0.43, y - size * 0.02, size * 0.028, violet, { flag: true }),
    drawRectangle(x - cardSize / 2 + 3, y - cardSize / 2 + 8, cardSize, cardSize, `${ink}18`, cardSize * 0.2),
    drawRectangle(x - cardSize / 2, y - cardSize / 2, cardSize, cardSize, white, cardSize * 0.2),
    drawCenteredIcon(name, x, y, cardSize * 0.6, ink, 1.4),
  );
}

/**
 * Draws three wavy staves at fixed fractions of the height. They start and end 10 units outside
 * the picture, so that their round line ends aren't visible, and the different phases keep the
 * waves from running in parallel.
 */
const drawRibbons = (width, height, color) =>
  [0.1, 0.44, 0.78].map((position, index) =>
    drawStaff({
      startX: -10,
      endX: width + 10,
      y: height * position,
      gap: 11,
      amplitude: 42,
      wavelength: width * 1.1,
      phase: index * 1.9,
      color,
    }),
  );

/**
 * Positions are fractions of the picture, so one list serves the phone and the tablet format,
 * while the notes keep their size of 9. At a width of 390, the first note is at 62.4. The white
 * rectangle is needed because the files are JPEGs, which can't be transparent.
 */
const drawNoteBackground = (width, height) =>
  createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, white),
    drawRibbons(width, height, '#ECE8FF'),
    [
      [0.16, 0.17, lavender],
      [0.82, 0.09, coral],
      [0.28, 0.53, mint],
      [0.74, 0.47, lavender],
      [0.55, 0.84, amber],
      [0.1, 0.87, lavender],
    ].map(([x, y, color], index) => drawMusicNote(width * x, height * y, 9, color, { flag: index % 2 === 0 })),
  );

/**
 * Has no background, so the PNG stays transparent around the notes. Here the notes grow with the
 * height: 12.1 for 220 and 16.5 for 300. The staff stops 4 units before each side, which leaves
 * room for its round line ends.
 */
const drawNotes = (width, height) =>
  createSvg(
    width,
    height,
    drawStaff({
      startX: 4,
      endX: width - 4,
      y: height * 0.28,
      gap: height * 0.11,
      amplitude: height * 0.05,
      wavelength: width,
      color: lavender,
      weight: 2,
    }),
    [
      [0.12, 0.62, violet],
      [0.28, 0.5, coral],
      [0.44, 0.66, amber],
      [0.6, 0.44, ink],
      [0.76, 0.56, mint],
      [0.9, 0.4, violet],
    ].map(([x, y, color], index) =>
      drawMusicNote(width * x, height * y, height * 0.055, color, { flag: index % 3 === 0 }),
    ),
  );

/** Draws a notification. Its text consists of notes, so that it needs no translation. */
const drawNotification = (x, y, color, iconName, steps) =>
  placeShapes(x, y, [
    drawRectangle(2, 5, 268, 68, `${ink}14`, 18),
    drawRectangle(0, 0, 268, 68, white, 18),
    drawRectangle(14, 14, 40, 40, color, 11),
    iconName ? drawCenteredIcon(iconName, 34, 34, 23, ink, 1.8) : drawLogo(21, 21, 26, white),
    drawStaff({ startX: 68, endX: 250, y: 20, gap: 7, color: lavender, weight: 1 }),
    steps.map((step, index) =>
      drawMusicNote(86 + index * 29, 48 - step * 3.5, 3.8, index === 5 ? violet : ink, { up: step < 4 }),
    ),
  ]);

/** Draws a phone with notifications. It's in the middle, because some screens cut off the sides of the picture. */
function drawPhone(width, height) {
  // Half of the phone's width of 240 is subtracted to center it. The notifications are 268 wide
  // and start at x - 44 or x + 16, so they stick out by 44 on the left or on the right.
  const [x, y] = [width / 2 - 120, height * 0.16];
  // The phone is as tall as the picture but starts at 16% of its height, so its lower end is cut
  // off. The notifications follow every 80 units and are 68 tall, which leaves gaps of 12. The
  // second one passes no icon and therefore shows the logo.
  return createSvg(
    width,
    height,
    drawRectangle(0, 0, width, height, lilac),
    drawRibbons(width, height, lavender),
    drawRectangle(x, y, 240, height, ink, 38),
    drawRectangle(x + 7, y + 7, 226, height, violet, 32),
    drawRectangle(x + 88, y + 18, 64, 16, ink, 8),
    drawText('19:00', width / 2, y + 98, 60, white),
    drawNotification(x - 44, y + 122, amber, 'bell-ring', [0, 2, 4, 7, 4, 2]),
    drawNotification(x + 16, y + 202, violet, undefined, [5, 5, 6, 7, 7, 6]),
    drawNotification(x - 44, y + 282, mint, 'sparkles', [1, 3, 2, 5, 3, 6]),
  );
}

/** Draws a row of books that stands on the bottom edge of the picture. */
function drawBooks(width, height) {
  // Each book has a color, a thickness and a height. The icon list below is matched by index, so a
  // new book needs an icon at the same position there.
  const spines = [
    [violet, 58, 262],
    [mint, 44, 226],
    [coral, 64, 286],
    [night, 40, 244],
    [amber, 54, 270],
    [lavender, 48, 214],
  ];
  // The books are placed from right to left, and this variable carries the left edge from one to
  // the next. Their order in the list therefore decides their place.
  let x = width - 34;
  return createSvg(
    width,
    height,
    spines.map(([color, thickness, spineHeight], index) => {
      // Moves before drawing, because a rectangle starts at its left edge. With a width of 390, x
      // goes from 356 to 295 for the first book and to 248 for the second. The sixth ends up at
      // 30, so more or thicker books need a wider picture.
      x -= thickness + 3;
      const y = height - spineHeight;
      // The two dark covers need white details. A new dark color has to be added here, or its
      // lines and icon are drawn in `ink`.
      const hasLightText = color === night || color === violet;
      // The cover is 20 units taller than the visible book, so its rounded lower corners lie below
      // the picture and the book seems to stand on the edge.
      return [
        drawRectangle(x, y, thickness, spineHeight + 20, color, 5),
        drawRectangle(x + 8, y + 24, thickness - 16, 5, hasLightText ? white : ink, 2.5),
        drawRectangle(x + 8, y + 35, thickness - 16, 3, hasLightText ? white : ink, 1.5),
        drawCenteredIcon(
          ['music', 'piano', 'violin', 'guitar', 'trumpet', 'drum'][index],
          x + thickness / 2,
          height - 52,
          24,
          hasLightText ? white : ink,
        ),
      ];
    }),
  );
}

/**
 * Draws two areas that rise from left to right, the second in front of the first. Each curve is
 * closed through the two bottom corners, so everything below it is filled. All points are
 * fractions of the size: at a height of 669, the rear curve starts at about 415 and ends at about
 * 40.
 */
const drawWave = (width, height) =>
  createSvg(
    width,
    height,
    `<path d="M0 ${height * 0.62}C${width * 0.3} ${height * 0.42} ${width * 0.46} ${height * 0.66} ${width * 0.7} ${height * 0.4}S${width * 0.9} ${height * 0.1} ${width} ${height * 0.06}V${height}H0z" fill="${lilac}"/>`,
    `<path d="M0 ${height * 0.8}C${width * 0.34} ${height * 0.6} ${width * 0.5} ${height * 0.8} ${width * 0.74} ${height * 0.56}S${width * 0.94} ${height * 0.32} ${width} ${height * 0.3}V${height}H0z" fill="${lavender}"/>`,
  );

/**
 * Uses fixed coordinates, so changing the size doesn't move the parts. The heart is drawn on a
 * 24-unit grid and scaled by 12.5 to 300, which puts its center at 184 + 150 = 334, the same as
 * the circles. The logo, 96 wide from 286, is centered there too.
 */
const thanksPicture = createSvg(
  669,
  824,
  drawCircle(334, 390, 300, '#ECE4FF'),
  drawCircle(334, 390, 210, white),
  `<g transform="translate(184 246) scale(12.5)"><path d="M2 9.5a5.5 5.5 0 0 1 9.6-3.7.56.56 0 0 0 .8 0A5.5 5.5 0 0 1 22 9.5c0 2.3-1.5 4-3 5.5l-5.5 5.3a2 2 0 0 1-3 0L5 15c-1.5-1.5-3-3.2-3-5.5" fill="${violet}"/></g>`,
  drawLogo(286, 332, 96, white),
  [
    [96, 230, coral, true],
    [580, 250, ink, true],
    [120, 590, mint, false],
    [560, 560, amber, true],
    [330, 730, violet, true],
  ].map(([x, y, color, flag]) => drawMusicNote(x, y, 15, color, { flag })),
);

/** Picture of the system settings that highlights the switch for access to the storage. */
const storageSwitch = createSvg(
  280,
  150,
  drawRectangle(2, 5, 276, 140, `${ink}14`, 18),
  drawRectangle(0, 0, 276, 140, white, 18),
  drawRectangle(18, 20, 96, 9, '#D5D0DC', 4.5),
  [52, 98].map((y, index) => [
    drawRectangle(18, y - 2, 30, 30, index ? lavender : mint, 8),
    drawCenteredIcon(index ? 'folder' : 'bell', 33, y + 13, 18),
    drawRectangle(60, y + 8, index ? 110 : 74, 9, ink, 4.5),
    drawRectangle(218, y + 1, 42, 24, index ? violet : '#D5D0DC', 12),
    drawCircle(index ? 248 : 230, y + 13, 9, white),
  ]),
  drawRectangle(8, 88, 260, 46, 'none', 12).replace('/>', ` stroke="${violet}" stroke-width="2"/>`),
);

/**
 * The color applies only to the name, while the logo stays violet. The logo ends at 27 and the
 * name starts at 32. The name is path data, so converting the picture needs no installed font.
 */
const drawWordmark = (color) =>
  createSvg(145, 28, drawLogo(0, 1, 27, violet), `<path d="${getAppNameOutline(32, 23.5, 31)}" fill="${color}"/>`);

/**
 * make.mjs relies on this drawing's form: it removes the first whole-number rx to get square
 * corners, and it computes the density from a width of 64. Keep the rectangle first, its radius
 * whole and the width unchanged, or adapt saveHomeScreenIcons too.
 */
export const appIcon = createSvg(64, 64, drawRectangle(0, 0, 64, 64, violet, 15), drawLogo(10, 9, 44, white));

/**
 * The density multiplies the drawing's size when make.mjs saves it: the wordmark of 145 by 28
 * becomes 580 by 112 at density 4. The extension selects the format, so a drawing for a .jpg file
 * must cover its whole area. The drawings are made as soon as this module is imported, and an
 * entry below replaces a hub with the same file name.
 */
export const pictures = {
  ...Object.fromEntries(Object.entries(hubs).map(([fileName, hub]) => [fileName, drawHub(hub)])),

  'vellora_2.png': { density: 4, svg: drawWordmark(ink) },
  'vellora_logo.png': { density: 6, svg: drawWordmark(ink) },

  'tour_first_step.png': { density: 2, svg: drawScoreWall(lavender) },
  'tour_first_step_experimental.png': { density: 2, svg: drawScoreWall(`${ink}30`) },
  'animation-background.jpg': { density: 2, svg: drawNoteBackground(390, 844) },
  'animation-background-tablet.jpg': { density: 2, svg: drawNoteBackground(1024, 768) },
  'fancyNoteHeads.png': { density: 3, svg: drawNotes(340, 220) },
  'fancyNoteHeads-tablet.png': { density: 2, svg: drawNotes(680, 300) },
  'setNotificationToPlayImage.png': { density: 3, svg: drawFeature(320, 260, 'bell-ring', amber) },
  'push_notification_illustration.jpg': { density: 2, svg: drawPhone(640, 520) },
  'push_notification_illustration_tablet.jpg': { density: 2, svg: drawPhone(1500, 520) },
  'say_thanks.png': { density: 2, svg: thanksPicture },

  'autograde_onboarding_1.png': { density: 3, svg: drawFeature(360, 360, 'mic', coral) },
  'autograde_onboarding_2.png': { density: 3, svg: drawFeature(360, 360, 'audio-waveform', mint) },
  'autograde_onboarding_3.png': { density: 3, svg: drawFeature(360, 360, 'headphones', amber) },
  'autograde_onboarding_4.png': { density: 3, svg: drawFeature(360, 360, 'scissors', lavender) },

  'ebooks_wave.png': { density: 2, svg: drawWave(390, 669) },
  'ebooks_books.png': { density: 2, svg: drawBooks(390, 428) },
  'feedback_confirm.png': { density: 3, svg: drawFeature(240, 200, 'message-circle-heart', mint) },
  'storage_settings.png': { density: 3, svg: storageSwitch },
};
