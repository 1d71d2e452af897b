import { pictureColors } from './drawing.mjs';
import { getIconPaths } from './iconPaths.mjs';
import {
  createAnimation,
  createRectangle,
  createTrim,
  createFill,
  createGroup,
  createPaths,
  createEllipse,
  createStroke,
} from './lottie.mjs';

const { amber, coral, lavender, night, violet, white } = pictureColors;

/** Draws a staff line that runs across the screen like a wave, behind the logo. */
const staffLine = (row) => {
  const y = 390 + row * 16;
  const began = row * 0.02;
  return createGroup([
    createPaths(`M-20 ${y}C80 ${y - 50} 130 ${y - 40} 195 ${y}S310 ${y + 40} 410 ${y}`),
    createTrim(
      [
        [began, 0],
        [began + 0.34, 100],
      ],
      [
        [began + 0.16, 0],
        [began + 0.5, 100],
      ],
    ),
    createStroke(violet, 2),
  ]);
};

/** The start animation. It covers the logo of `index.html`, so it begins and ends with the same logo. */
const start = () =>
  createAnimation(390, 844, 0.6, [
    {
      position: [195, 422],
      scale: [
        [0, [420, 420]],
        [0.25, [480, 480]],
        [0.55, [420, 420]],
      ],
      // Fill each part separately. A shared fill would leave holes where the parts overlap.
      parts: [
        createGroup(
          getIconPaths('logo').map((part) => createGroup([createPaths(part), createFill(white)])),
          { position: [-12, -12] },
        ),
      ],
    },
    { parts: [0, 1, 2, 3, 4].map(staffLine) },
    { position: [195, 422], parts: [createGroup([createRectangle([390, 844], 0), createFill(night)])] },
  ]);

const ring = (time) => ({
  position: [150, 150],
  scale: [
    [time, [60, 60]],
    [time + 1.3, [150, 150]],
  ],
  opacity: [
    [time, 0],
    [time + 0.2, 70],
    [time + 1.3, 0],
  ],
  parts: [createGroup([createEllipse(160), createStroke(violet, 3)])],
});

/** Draws one bar of the level meter. Its height changes to each of `heights` in turn. */
const level = (x, heights, color) => ({
  position: [x, 150],
  parts: [
    createGroup([
      createRectangle(
        [[0, [8, 8]], ...heights.map((height, index) => [0.4 + index * 0.45, [8, height]]), [2.9, [8, 8]]],
        4,
      ),
      createFill(color),
    ]),
  ],
});

/** Animation of the soundcheck: a microphone that is listening. */
const soundcheck = () =>
  createAnimation(300, 300, 3, [
    {
      position: [150, 150],
      scale: [260, 260],
      parts: [createGroup([getIconPaths('mic').map(createPaths), createStroke(white, 1.6)], { position: [-12, -12] })],
    },
    { position: [150, 150], parts: [createGroup([createEllipse(110), createFill(violet)])] },
    ring(0.4),
    ring(0.9),
    ring(1.4),
    level(20, [24, 40, 20, 52, 28], lavender),
    level(38, [60, 34, 72, 40, 58], coral),
    level(56, [38, 90, 50, 84, 44], amber),
    level(244, [44, 82, 56, 92, 38], amber),
    level(262, [56, 42, 74, 30, 62], coral),
    level(280, [28, 50, 22, 42, 26], lavender),
  ]);

export const animations = { 'start.json': start, 'soundcheck.json': soundcheck };
