// Building blocks for the pictures, as SVG: shapes, staves, notes, icons and text.

import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { getIconPaths } from './iconPaths.mjs';
import { brandColors, colors, ink } from './tokens.mjs';

const require = createRequire(import.meta.url);
const { parse } = require('opentype.js');

export const pictureColors = {
  ink,
  violet: brandColors.accentBrand,
  lilac: brandColors.additionalDefaultSubdued,
  lavender: '#D9D3FF',
  mint: brandColors.additionalBeginnerSubdued,
  amber: brandColors.additionalIntermediateSubdued,
  coral: brandColors.additionalAdvancedSubdued,
  white: colors.white,
  night: brandColors.splash,
};

export const createSvg = (width, height, ...parts) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${parts.flat(9).join('')}</svg>`;

export const placeShapes = (x, y, parts, { scale = 1, rotation = 0 } = {}) =>
  `<g transform="translate(${x} ${y}) rotate(${rotation}) scale(${scale})">${[parts].flat(9).join('')}</g>`;

export const drawRectangle = (x, y, width, height, fill, radius = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`;

export const drawCircle = (x, y, radius, fill) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`;

/** Draws the five lines of a staff. With `amplitude`, they are wavy. */
export function drawStaff({
  startX = 0,
  endX,
  y,
  gap = 10,
  amplitude = 0,
  wavelength = 400,
  phase = 0,
  color = pictureColors.lavender,
  weight = 1.5,
}) {
  const getWaveOffset = (x) => amplitude * Math.sin((x / wavelength) * 2 * Math.PI + phase);
  const xs = Array.from({ length: 81 }, (_, index) => startX + ((endX - startX) * index) / 80);
  return [0, 1, 2, 3, 4].map((lineIndex) => {
    const points = xs.map((x) => `${x.toFixed(1)} ${(y + lineIndex * gap + getWaveOffset(x)).toFixed(1)}`).join('L');
    return `<path d="M${points}" fill="none" stroke="${color}" stroke-width="${weight}" stroke-linecap="round"/>`;
  });
}

/** Draws a note with its head at `x` and `y`. All its lengths are proportional to `size`. */
export function drawMusicNote(x, y, size, color = pictureColors.ink, { flag = false, up = true } = {}) {
  const stemX = up ? 1.05 : -1.05;
  const stemEndY = up ? -6.2 : 6.2;
  const flagPath = up ? 'c.3 2 2.6 2.4 2 5' : 'c.3-2 2.6-2.4 2-5';
  return placeShapes(
    x,
    y,
    [
      `<ellipse rx="1.25" ry=".9" transform="rotate(-22)" fill="${color}"/>`,
      `<path d="M${stemX} ${up ? -0.3 : 0.3}V${stemEndY}${flag ? flagPath : ''}" fill="none" stroke="${color}" stroke-width=".32" stroke-linecap="round"/>`,
    ],
    { scale: size },
  );
}

export function drawCenteredIcon(name, x, y, size, color = pictureColors.ink, weight = 1.5) {
  const paths = getIconPaths(name).map((d) => `<path d="${d}"/>`);
  return `<g transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})" fill="none" stroke="${color}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round">${paths.join('')}</g>`;
}

export const drawLogo = (x, y, size, color) =>
  placeShapes(
    x,
    y,
    getIconPaths('logo').map((d) => `<path d="${d}" fill="${color}"/>`),
    { scale: size / 24 },
  );

const displayFace = parse(
  readFileSync(require.resolve('@fontsource/instrument-serif/files/instrument-serif-latin-400-normal.woff')).buffer,
);

const getGlyphs = (text) => text.split('').map((letter) => displayFace.charToGlyph(letter));
const getAdvance = (glyph, size) => (glyph.advanceWidth / displayFace.unitsPerEm) * size;

const getOutline = (text, x, y, size) =>
  getGlyphs(text)
    .map((glyph) => {
      const path = glyph.getPath(x, y, size).toPathData(2);
      x += getAdvance(glyph, size);
      return path;
    })
    .join('');

/** Returns the app's name as path data. `y` is the baseline of the text. */
export const getAppNameOutline = (x, y, size) => getOutline('Vellora', x, y, size);

/** Draws a line of text in the display font, centered on `x`. */
export function drawText(text, x, y, size, color) {
  const width = getGlyphs(text).reduce((sum, glyph) => sum + getAdvance(glyph, size), 0);
  // Draw in the font's own units and scale the result. At other sizes, opentype.js 2.0.0 returned NaN for some points.
  const path = `<path d="${getOutline(text, 0, 0, displayFace.unitsPerEm)}" fill="${color}"/>`;
  return placeShapes(x - width / 2, y, path, { scale: size / displayFace.unitsPerEm });
}
