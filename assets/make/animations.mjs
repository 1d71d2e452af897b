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
const createStaffLine = (row) => {
  const y = 390 + row * 16;
  const startTime = row * 0.02;
  return createGroup([
    createPaths(`M-20 ${y}C80 ${y - 50} 130 ${y - 40} 195 ${y}S310 ${y + 40} 410 ${y}`),
    createTrim(
      [
        [startTime, 0],
        [startTime + 0.34, 100],
      ],
      [
        [startTime + 0.16, 0],
        [startTime + 0.5, 100],
      ],
    ),
    createStroke(violet, 2),
  ]);
};

/** The start animation. It covers the logo of `index.html`, so it begins and ends with the same logo. */
const createStartAnimation = () =>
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
    { parts: [0, 1, 2, 3, 4].map(createStaffLine) },
    { position: [195, 422], parts: [createGroup([createRectangle([390, 844], 0), createFill(night)])] },
  ]);

const createRing = (time) => ({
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
const createLevelBar = (x, heights, color) => ({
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
const createSoundcheckAnimation = () =>
  createAnimation(300, 300, 3, [
    {
      position: [150, 150],
      scale: [260, 260],
      parts: [createGroup([getIconPaths('mic').map(createPaths), createStroke(white, 1.6)], { position: [-12, -12] })],
    },
    { position: [150, 150], parts: [createGroup([createEllipse(110), createFill(violet)])] },
    createRing(0.4),
    createRing(0.9),
    createRing(1.4),
    createLevelBar(20, [24, 40, 20, 52, 28], lavender),
    createLevelBar(38, [60, 34, 72, 40, 58], coral),
    createLevelBar(56, [38, 90, 50, 84, 44], amber),
    createLevelBar(244, [44, 82, 56, 92, 38], amber),
    createLevelBar(262, [56, 42, 74, 30, 62], coral),
    createLevelBar(280, [28, 50, 22, 42, 26], lavender),
  ]);

export const animations = { 'start.json': createStartAnimation, 'soundcheck.json': createSoundcheckAnimation };
