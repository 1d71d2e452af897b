/*
 * Tests `readShapes` on a page engraved from a sample score and on small handwritten SVGs. In the
 * handwritten ones the inner and outer `viewBox` are equally wide, so the scale is 1 and
 * coordinates come out as written.
 */
import { expect, test } from 'vitest';
import { PRINT_LAYOUT } from '../drawing/layout';
import { engrave } from '../files';
import { createSampleScoreXml } from '../score/sampleScore';
import { readShapes } from './svgShapes';

test('bar numbers start at the left margin', async () => {
  const [page = ''] = (await engrave(createSampleScoreXml({ bars: 40 }))).pages;
  const numbers = readShapes(page).textLines.filter(({ runs }) => /^\d+$/.test(runs.map(({ text }) => text).join('')));
  expect(numbers.length).toBeGreaterThan(3);
  for (const { x } of numbers) expect(Math.abs(x - PRINT_LAYOUT.margins.left)).toBeLessThan(2);
});

test('an arpeggio is rotated upright, and the frame around a text has no fill', () => {
  const arpeggioSvg = '<g transform="rotate(-90.0 10,50)"><path d="M10 50 L30 50"/></g>';
  const frameSvg = '<rect stroke-width="2" fill-opacity="0" x="1" y="1" width="8" height="8"/>';
  const { outlines } = readShapes(
    `<svg viewBox="0 0 99 99"><svg class="definition-scale" viewBox="0 0 99 99">${arpeggioSvg}${frameSvg}</svg></svg>`,
  );
  const [wave, box] = outlines;
  // The end point lies 20 right of the center (10, 50). At -90 degrees the sine is -1, so y
  // becomes 50 - 20 = 30. Rounding hides the tiny error of the cosine.
  expect(wave!.path.map(([command, ...coordinates]) => [command, ...coordinates.map(Math.round)])).toEqual([
    ['M', 10, 50],
    ['L', 10, 30],
  ]);
  expect(box).toMatchObject({ fill: undefined, stroke: { width: 2 } });
});

test('whitespace, soft hyphens and accents are read as a browser shows them', () => {
  const textSvg = '<text x="5" y="9">\n  l’a\u00admour  du\u00a0re\u0301fe\u0301re\u0301 </text>';
  const [line] = readShapes(
    `<svg viewBox="0 0 99 99"><svg class="definition-scale" viewBox="0 0 99 99">${textSvg}</svg></svg>`,
  ).textLines;
  // The last space stays, because only the start of a line is trimmed.
  expect(line!.runs.map((run) => run.text)).toEqual(['l’amour du référé ']);
});
