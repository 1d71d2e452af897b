/**
 * Cuts a score that is shown as an endless line into stretches of several bars, which are drawn as they come into view.
 * A single SVG of several megabytes would block the page.
 */

import { type Layout, getPageOptions } from './layout';

/** Width of a narrow bar in px, for a note size of 1. */
const BAR_WIDTH = 6;

/** SVG units per px, at a scale of 1 %. */
const UNITS_PER_PX = 1000;

/** A stretch has enough bars to fill the view. */
export const getBarsPerStretch = ({ width, noteSize }: Layout) =>
  Math.max(12, Math.ceil(width / (BAR_WIDTH * noteSize)));

export const getSvgWidth = (svg: string) => Number(svg.match(/viewBox="0 0 ([\d.]+)/)?.[1]);

/** Cuts the SVG of a line into one SVG for every `barsPerStretch` bars. */
export function splitLineSvg(svg: string, layout: Layout, barsPerStretch = getBarsPerStretch(layout)): string[] {
  // The last bar also contains the end of the SVG, with all closing tags.
  const [head = '', ...bars] = svg.split(/(?=<g id="[^"]+" class="measure">)/);
  const openingTagsEnd = head.indexOf('>', head.indexOf('class="system"')) + 1;
  const openingTags = head.slice(0, openingTagsEnd);
  const partNamesSvg = head.slice(openingTagsEnd);
  const styleSheet = bars.at(-1)?.match(/<style[\s\S]*<\/style>/)?.[0] ?? '';

  const [, innerWidth, innerHeight] = openingTags.match(/definition-scale"[^>]*viewBox="0 0 (\d+) (\d+)"/) ?? [];
  const [, marginX, marginY] = openingTags.match(/page-margin" transform="translate\((\d+), (\d+)\)/) ?? [];
  const scale = getPageOptions(layout).scale / UNITS_PER_PX;

  // Center the staves vertically, however far notes and marks reach above or below them.
  const middle = getStavesMiddle(bars[0] ?? '');
  const halfHeight = Math.max(middle + Number(marginY), Number(innerHeight) - middle - Number(marginY));

  // Each stretch starts where the staff lines of its first bar do. The first stretch also includes the margin.
  const firstBarIndexes = Array.from({ length: Math.ceil(bars.length / barsPerStretch) }, (_, i) => i * barsPerStretch);
  const edges = firstBarIndexes.map((barIndex, i) =>
    i ? Number(bars[barIndex]?.match(/<path d="M(\d+)/)?.[1]) : -Number(marginX),
  );
  edges.push(Number(innerWidth) - Number(marginX));

  return firstBarIndexes.map((barIndex, i) => {
    const width = edges[i + 1]! - edges[i]!;
    const resizedOpeningTags = openingTags
      .replace(/viewBox="0 0 [\d.]+ [\d.]+"/, `viewBox="0 0 ${width * scale} ${2 * halfHeight * scale}"`)
      .replace(/(definition-scale"[^>]*viewBox=")[^"]+/, `$10 0 ${width} ${2 * halfHeight}`)
      .replace(/(page-margin" transform="translate\()[^)]+/, `$1${-edges[i]!}, ${halfHeight - middle}`);
    const isLast = i === firstBarIndexes.length - 1;
    const barsSvg = bars.slice(barIndex, barIndex + barsPerStretch).join('');
    return (
      resizedOpeningTags +
      (i ? '' : partNamesSvg) +
      barsSvg +
      (isLast ? '' : `</g></g></svg>${i ? '' : styleSheet}</svg>`)
    );
  });
}

function getStavesMiddle(barSvg: string): number {
  const staffLinesSvg = [...barSvg.matchAll(/class="staff"[^>]*>((?:<path [^>]*>)+)/g)]
    .map(([, lines]) => lines)
    .join('');
  const yPositions = [...staffLinesSvg.matchAll(/d="M-?\d+ (-?\d+)/g)].map(([, y]) => Number(y));
  return Math.round(((yPositions[0] ?? 0) + (yPositions.at(-1) ?? 0)) / 2);
}
