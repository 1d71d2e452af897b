/**
 * A score in one endless line is a single picture of several megabytes, which would hold up the page. Cut into stretches
 * of some bars, each a picture of its own, it's drawn as it comes into view.
 */
const BARS = 12;

export const widthOf = (svg: string) => Number(svg.match(/viewBox="0 0 ([\d.]+)/)?.[1]);

export function cutLine(svg: string): string[] {
  // The last bar has the rest of the drawing behind it, which ends all that is open.
  const [head = '', ...bars] = svg.split(/(?=<g id="[^"]+" class="measure">)/);
  const systemStart = head.indexOf('>', head.indexOf('class="system"')) + 1;
  const opening = head.slice(0, systemStart);
  const names = head.slice(systemStart);
  const font = bars.at(-1)?.match(/<style[\s\S]*<\/style>/)?.[0] ?? '';

  const height = opening.match(/viewBox="0 0 [\d.]+ ([\d.]+)"/)?.[1];
  const [, innerWidth, innerHeight] = opening.match(/definition-scale"[^>]*viewBox="0 0 (\d+) (\d+)"/) ?? [];
  const [, marginX, marginY] = opening.match(/page-margin" transform="translate\((\d+), (\d+)\)/) ?? [];
  const scale = widthOf(opening) / Number(innerWidth);

  // A stretch begins where the staff lines of its first bar do, the very first one with the margin.
  const starts = Array.from({ length: Math.ceil(bars.length / BARS) }, (_, i) => i * BARS);
  const edges = starts.map((bar, i) => (i ? Number(bars[bar]?.match(/<path d="M(\d+)/)?.[1]) : -Number(marginX)));
  edges.push(Number(innerWidth) - Number(marginX));

  return starts.map((bar, i) => {
    const width = edges[i + 1]! - edges[i]!;
    const frame = opening
      .replace(/viewBox="0 0 [\d.]+ [\d.]+"/, `viewBox="0 0 ${width * scale} ${height}"`)
      .replace(/(definition-scale"[^>]*viewBox=")[^"]+/, `$10 0 ${width} ${innerHeight}`)
      .replace(/(page-margin" transform="translate\()[^)]+/, `$1${-edges[i]!}, ${marginY}`);
    const isLast = i === starts.length - 1;
    const music = bars.slice(bar, bar + BARS).join('');
    return frame + (i ? '' : names) + music + (isLast ? '' : `</g></g></svg>${i ? '' : font}</svg>`);
  });
}
