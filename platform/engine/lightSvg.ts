/** What the style sheet or the page looks for. */
const ASKED_FOR = 'definition-scale|page-margin|pgHead|ending|fing|reh|tempo|dir|dynam|mNum|label';

/**
 * The same drawing with a third of its elements, for each costs the browser time. Other groups go, and lines of one
 * width become one.
 */
export function lightSvg(svg: string): string {
  const plain = svg
    .replace(/<g id="([\dA-F]{4}-[^"]+)"><path ([^>]*)\/><\/g>/g, '<path id="$1" $2/>') // a sign of the music font
    .replace(/ id="[^"]*"(?= class=)/g, '')
    .replace(new RegExp(` class="(?!${ASKED_FOR})[^"]*"`, 'g'), '');
  return withoutIdleGroups(plain).replace(/(?:<use [^>]*\/>|<polygon [^>]*\/>|<path d="[^"]*" stroke-width="\d+"\/>)+/g, joinLines);
}

function withoutIdleGroups(svg: string): string {
  const isKept: boolean[] = [];
  return svg.replace(/<g( [^>]*)?>|<\/g>|<g\/>/g, (tag: string, attributes?: string) => {
    if (tag.endsWith('/>')) return '';
    if (tag === '</g>') return isKept.pop() ? tag : '';
    isKept.push(!!attributes);
    return attributes ? tag : '';
  });
}

function joinLines(siblings: string): string {
  const lines = new Map<string, string>();
  const others = siblings.replace(/<path d="([^"]*)" stroke-width="(\d+)"\/>/g, (_, line: string, width: string) => {
    lines.set(width, (lines.get(width) ?? '') + line);
    return '';
  });
  return others + [...lines].map(([width, line]) => `<path d="${line}" stroke-width="${width}"/>`).join('');
}
