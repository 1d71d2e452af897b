/** Draws the thumbnail that lists show for a score: its first bars. */

import { engrave } from '@platform/engine/files';

/** Layout of a thumbnail. It has the proportions of a page, but larger notes, which are readable in a list. */
const CARD = { width: 360, height: 504, margins: { top: 10, right: 22, bottom: 0, left: 22 } };

/** Matches titles, names of parts, lyrics and other texts, which would be too small to read. */
const TEXTS =
  /<(work|movement-title|identification|part-name|part-abbreviation|direction|harmony|lyric)[ >].*?<\/\1>/gs;

export async function drawThumbnail(xml: string): Promise<string> {
  const staffCount = xml.match(/<part |<staves>2/g)?.length ?? 1;
  const noteSize = [18, 18, 18, 13, 11, 11, 11][staffCount] ?? 9;
  const { pages } = await engrave(xml.replace(TEXTS, ''), { ...CARD, noteSize });
  return postprocessSvg(pages[0]!);
}

/** Adds a white background, since some viewers have none, and removes unused ids and classes. */
function postprocessSvg(svg: string): string {
  const [, drawingId = ''] = / id="(\w+)">/.exec(svg) ?? [];
  return svg
    .replaceAll(`-${drawingId}`, '')
    .replace(/<desc>.*?<\/desc>/, '')
    .replace(/ id="(?!E\w{3}")[^"]*"/g, '')
    .replace(/ class="(?!staff")[^"]*"/g, '')
    .replace(/<style.*?<\/style>/, '<style>path,polygon,ellipse{stroke:currentColor}</style>')
    .replace(/(<svg[^>]*>)/, '$1<rect width="100%" height="100%" fill="#fff"/>');
}
