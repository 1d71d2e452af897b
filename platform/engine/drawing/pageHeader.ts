/** Draws title, subtitle and composer on the first page. Verovio leaves room for them, but only draws the title. */

import type { ScoreInfo } from '../score/scoreInfo';
import { escapeXml } from '../score/xml';

/** Font sizes and distances below the title, in Verovio's units. */
const TITLE = { size: 607, below: 0 };
const SUBTITLE = { size: 440, below: 590 };
const COMPOSER = { size: 380, below: 640 };

/** Returns the space below the title, for Verovio's option `bottomMarginHeader`. */
export const getSpaceBelowTitle = (info: ScoreInfo) => (subtitleOf(info) ? 13 : 7);

export function addPageHeader(svg: string, info: ScoreInfo): string {
  return svg.replace(/(<g [^>]*class="pgHead[^>]*>)([\s\S]*?)<\/g>/, (header, start: string, drawn: string) => {
    const [, x, y] = drawn.match(/x="(\d+)" y="(\d+)"/) ?? [];
    if (!x || !y) return header;
    const width = Number(x) * 2;
    const line = (text: string, { size, below }: typeof TITLE, anchor: string) =>
      text &&
      `<text x="${anchor === 'end' ? width : x}" y="${Number(y) + below}" text-anchor="${anchor}" font-size="0px">` +
        `<tspan font-size="${Math.min(size, Math.floor(width / emsOf(text)))}px">${escapeXml(text)}</tspan></text>`;
    const subtitle = subtitleOf(info);
    const composer = { ...COMPOSER, below: COMPOSER.below + (subtitle ? SUBTITLE.below : 0) };
    const lines =
      line(info.title, TITLE, 'middle') + line(subtitle, SUBTITLE, 'middle') + line(info.composer, composer, 'end');
    return lines ? `${start}${lines}</g>` : header;
  });
}

const subtitleOf = ({ title, subtitle }: ScoreInfo) => (subtitle === title ? '' : subtitle);

/** Estimates the width of a text in em. Chinese and Japanese characters are twice as wide as letters. */
const emsOf = (text: string) => text.length / 2 + (text.match(/[\u2e80-\uffff]/g)?.length ?? 0) / 2;
