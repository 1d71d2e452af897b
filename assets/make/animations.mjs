import { nameOutline, palette } from './drawing.mjs';
import { animation, block, drawn, fill, group, outlines, oval, stroke } from './lottie.mjs';
import { sign } from './signs.mjs';

const { amber, coral, lavender, mint, violet, white } = palette;

/** Grows out of nothing, a little too far, and settles. */
const pop = (time, size = 100) => [
  [time, [0, 0]],
  [time + 0.3, [size * 1.12, size * 1.12]],
  [time + 0.5, [size, size]],
];

const note = (x, y, color, time) => ({
  position: [x, y],
  scale: pop(time),
  parts: [group([oval(20, 14), fill(color)], { turn: -22 }), group([outlines('M8.5-3V-52'), stroke(color, 3)])],
});

const staffLine = (row) => {
  const y = 560 + row * 20;
  return group([
    outlines(`M-20 ${y}C80 ${y - 60} 150 ${y - 40} 215 ${y}S340 ${y + 40} 410 ${y - 30}`),
    drawn([
      [row * 0.08, 0],
      [0.9 + row * 0.08, 100],
    ]),
    stroke(violet, 2),
  ]);
};

/** The app opens: a staff is drawn, notes settle on it, and the name appears. */
const start = () =>
  animation(390, 844, 3, [
    {
      position: [195, 330],
      scale: pop(1.1, 420),
      // Each part has its own fill: where they overlap, one fill for all would leave holes.
      parts: [
        group(
          sign('logo').map((part) => group([outlines(part), fill(white)])),
          { position: [-12, -12] },
        ),
      ],
    },
    {
      position: [
        [1.5, [195, 458]],
        [2.1, [195, 440]],
      ],
      opacity: [
        [1.5, 0],
        [2.1, 100],
      ],
      parts: [group([outlines(nameOutline(0, 0, 52)), fill(white)], { position: [-72, 0] })],
    },
    note(70, 570, coral, 0.5),
    note(150, 556, mint, 0.65),
    note(245, 622, amber, 0.8),
    note(325, 590, lavender, 0.95),
    { parts: [0, 1, 2, 3, 4].map(staffLine) },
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
  parts: [group([oval(160), stroke(violet, 3)])],
});

/** How loud it is, bar by bar: five swings of each. */
const level = (x, heights, color) => ({
  position: [x, 150],
  parts: [
    group([
      block([[0, [8, 8]], ...heights.map((height, index) => [0.4 + index * 0.45, [8, height]]), [2.9, [8, 8]]], 4),
      fill(color),
    ]),
  ],
});

/** The microphone listens. */
const soundcheck = () =>
  animation(300, 300, 3, [
    {
      position: [150, 150],
      scale: [260, 260],
      parts: [group([sign('mic').map(outlines), stroke(white, 1.6)], { position: [-12, -12] })],
    },
    { position: [150, 150], parts: [group([oval(110), fill(violet)])] },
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
