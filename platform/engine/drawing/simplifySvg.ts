import { transformPath, type PathStep } from '../export/svgPath';
import { readGlyphs } from '../export/svgShapes';

/** Classes to keep, because the style sheet or the page's code uses them. */
const USED_CLASSES = 'definition-scale|page-margin|pgHead|ending|fing|reh|tempo|dir|dynam|mNum|label';
const GLYPH = /<use xlink:href="([^"]+)" transform="translate\((-?\d+), (-?\d+)\) scale\(([\d.]+), [\d.]+\)"\/>/g;
const BEAM = /<polygon points="([^"]*)"\/>/g;
const LINE = /<path d="([^"]*)" stroke-width="(\d+)"\/>/g;
const SIBLINGS = new RegExp(`(?:${[GLYPH, BEAM, LINE].map(({ source }) => source).join('|')})+`, 'g');
/** Maximum number of glyphs in a path. Browsers process a whole path, even if only part of it is visible. */
const MAX_GLYPHS_PER_PATH = 60;

/**
 * Reduces the number of elements, so that browsers draw the page faster: removes groups and merges neighbors into
 * paths. Also removes the style sheet, because the app has its own.
 */
export function simplifySvg(svg: string): string {
  const getOutline = createOutlineGetter(svg);
  const strippedSvg = svg
    .replace(/<defs>[\s\S]*?<\/defs>/, '')
    .replace(/<style[^>]*>#[^<]*<\/style>/, '')
    .replace(/ id="[^"]*"(?= class=)/g, '')
    .replace(new RegExp(` class="(?!${USED_CLASSES})[^"]*"`, 'g'), '');
  return removePlainGroups(strippedSvg).replace(SIBLINGS, (siblings) => mergeSiblings(siblings, getOutline));
}

function removePlainGroups(svg: string): string {
  const areGroupsKept: boolean[] = [];
  return svg.replace(/<g( [^>]*)?>|<\/g>|<g\/>/g, (tag: string, attributes?: string) => {
    if (tag.endsWith('/>')) return '';
    if (tag === '</g>') return areGroupsKept.pop() ? tag : '';
    areGroupsKept.push(!!attributes?.trim());
    return attributes?.trim() ? tag : '';
  });
}

function mergeSiblings(siblings: string, getOutline: (reference: string, scale: string) => string): string {
  const glyphPaths = [...siblings.matchAll(GLYPH)].map(
    ([, reference = '', x, y, scale = '']) => `M${x} ${y}${getOutline(reference, scale)}`,
  );
  const linePathByWidth = new Map<string, string>();
  for (const [, linePath = '', width = ''] of siblings.matchAll(LINE))
    linePathByWidth.set(width, (linePathByWidth.get(width) ?? '') + linePath);
  const beamPath = [...siblings.matchAll(BEAM)].map(([, points]) => `M${points}Z`).join('');
  const paths = beamPath ? [beamPath] : [];
  for (let i = 0; i < glyphPaths.length; i += MAX_GLYPHS_PER_PATH)
    paths.push(glyphPaths.slice(i, i + MAX_GLYPHS_PER_PATH).join(''));
  return (
    paths.map((path) => `<path d="${path}"/>`).join('') +
    [...linePathByWidth].map(([width, linePath]) => `<path d="${linePath}" stroke-width="${width}"/>`).join('')
  );
}

/** Returns a function that gets the outline of a glyph, as a path relative to the glyph's position. */
function createOutlineGetter(svg: string): (reference: string, scale: string) => string {
  const glyphs = readGlyphs(svg);
  const outlines = new Map<string, string>();
  return (reference, scale) => {
    const key = reference + scale;
    const factor = Number(scale);
    const outline =
      outlines.get(key) ??
      toRelativePath(transformPath(glyphs.get(reference) ?? [], { x: 0, y: 0, scaleX: factor, scaleY: factor }));
    outlines.set(key, outline);
    return outline;
  };
}

function toRelativePath(path: PathStep[]): string {
  let [x, y, startX, startY] = [0, 0, 0, 0];
  return path
    .map(([command, ...coordinates]) => {
      if (command === 'Z') {
        [x, y] = [startX, startY];
        return 'z';
      }
      const roundedCoordinates = coordinates.map(Math.round);
      const offsets = roundedCoordinates.map((value, i) => value - (i % 2 ? y : x));
      [x, y] = roundedCoordinates.slice(-2) as [number, number];
      if (command === 'M') [startX, startY] = [x, y];
      return command.toLowerCase() + offsets.join(' ');
    })
    .join('');
}
