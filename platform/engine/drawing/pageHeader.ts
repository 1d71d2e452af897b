/** Draws title, subtitle and composer on the first page. Verovio leaves room for them, but only draws the title. */

import type { ScoreInfo } from '../score/scoreInfo';
import { escapeXml } from '../score/xml';

/** Font sizes and distances below the title, in Verovio's units. */
const TITLE = { size: 607, below: 0 };
const SUBTITLE = { size: 440, below: 590 };
const COMPOSER = { size: 380, below: 640 };

/** Returns the space below the title, for Verovio's option `bottomMarginHeader`. */
export const getSpaceBelowTitle = (info: ScoreInfo) => (getSubtitle(info) ? 13 : 7);

export function addPageHeader(svg: string, info: ScoreInfo): string {
  return svg.replace(/(<g [^>]*class="pgHead[^>]*>)([\s\S]*?)<\/g>/, (header, start: string, content: string) => {
    const [, x, y] = content.match(/x="(\d+)" y="(\d+)"/) ?? [];
    if (!x || !y) return header;
    const width = Number(x) * 2;
    const createTextLine = (text: string, { size, below }: typeof TITLE, textAnchor: string) =>
      text &&
      `<text x="${textAnchor === 'end' ? width : x}" y="${Number(y) + below}" text-anchor="${textAnchor}" font-size="0px">` +
        `<tspan font-size="${Math.min(size, Math.floor(width / estimateWidth(text)))}px">${escapeXml(text)}</tspan></text>`;
    const subtitle = getSubtitle(info);
    const composerStyle = { ...COMPOSER, below: COMPOSER.below + (subtitle ? SUBTITLE.below : 0) };
    const textSvg =
      createTextLine(info.title, TITLE, 'middle') +
      createTextLine(subtitle, SUBTITLE, 'middle') +
      createTextLine(info.composer, composerStyle, 'end');
    return textSvg ? `${start}${textSvg}</g>` : header;
  });
}

const getSubtitle = ({ title, subtitle }: ScoreInfo) => (subtitle === title ? '' : subtitle);

/** Estimates the width of a text in em. Chinese and Japanese characters are twice as wide as letters. */
const estimateWidth = (text: string) => text.length / 2 + (text.match(/[\u2e80-\uffff]/g)?.length ?? 0) / 2;
