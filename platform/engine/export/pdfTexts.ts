/**
 * Writes the texts of a PDF. Latin-1 texts use the built-in font Times. Other Latin, Greek and Cyrillic texts use an
 * embedded font with the same widths. Music symbols become outlines, and all other scripts become pictures.
 */

import type { jsPDF } from 'jspdf';
import { drawPath } from './pdfPath';
import { transformPath, type PathStep } from './svgPath';
import type { TextLine, TextRun } from './svgShapes';

/** Outlines of the music font by character code, such as "E1D5". The font size is 1000 units. */
export type Glyphs = Record<string, PathStep[]>;

/** Reads one of the app's font files by name. */
export type ReadFont = (fileName: string) => Promise<Uint8Array>;

/** Text that a PDF's built-in fonts can show. */
const BUILT_IN_FONT_TEXT = /^[\u0020-\u00ff\u2013\u2014\u2018-\u201d\u2022\u2026\u20ac]*$/;
/** Latin, Greek and Cyrillic text without combining accents, which a PDF wouldn't place correctly. */
const EUROPEAN_TEXT = /^[\u0020-\u02ff\u0370-\u052f\u1e00-\u1fff\u2010-\u2044\u20ac\u2116]*$/;
const EUROPEAN_FONT = 'Tinos';

/** Accidentals in titles and instrument names, with their characters in the music font. */
const ACCIDENTALS: Record<string, string> = { '♭': '\ue260', '♮': '\ue261', '♯': '\ue262' };
const MUSIC_SYMBOLS = /([\ue000-\uf8ff♭♮♯])/;
/** A space between music symbols, such as a note and its dot. It's dropped, since the music font's space is tiny. */
const BLANK_BETWEEN_SYMBOLS = /([\ue000-\uf8ff]) (?=[\ue000-\uf8ff])/g;
const getGlyphCode = (symbol: string) => (ACCIDENTALS[symbol] ?? symbol).codePointAt(0)!.toString(16).toUpperCase();

/** Returns the codes of all music symbols in the pages' texts. */
export function findMusicSymbols(pages: string[]): string[] {
  const symbols = pages.flatMap((svg) => svg.match(new RegExp(MUSIC_SYMBOLS, 'g')) ?? []);
  return [...new Set(symbols.map(getGlyphCode))];
}

/** Resolution of texts that become pictures, high enough for printing. */
const PIXELS_PER_POINT = 5;

/** A text run or a part of one, measured and ready to draw. */
interface TextFragment {
  width: number;
  draw(x: number, y: number): void;
}

export class PdfTextWriter {
  /** Whether a font has failed to load. If so, no other font is requested, so that the export doesn't wait again. */
  private isFontMissing = false;

  constructor(
    private readonly pdf: jsPDF,
    private readonly glyphs: Glyphs,
    private readonly readFont: ReadFont,
  ) {}

  async draw({ x, y, anchor, runs }: TextLine) {
    const fragments: TextFragment[] = [];
    for (const run of runs)
      for (const text of run.text.replace(BLANK_BETWEEN_SYMBOLS, '$1').split(MUSIC_SYMBOLS).filter(Boolean))
        fragments.push(await this.createFragment({ ...run, text }));
    const width = fragments.reduce((sum, fragment) => sum + fragment.width, 0);
    let currentX = x - (anchor === 'end' ? width : anchor === 'middle' ? width / 2 : 0);
    for (const fragment of fragments) {
      fragment.draw(currentX, y);
      currentX += fragment.width;
    }
  }

  private async createFragment(run: TextRun): Promise<TextFragment> {
    if (MUSIC_SYMBOLS.test(run.text)) return this.createSymbolFragment(run);
    if (BUILT_IN_FONT_TEXT.test(run.text)) return this.createTextFragment(run, 'times');
    if (EUROPEAN_TEXT.test(run.text) && (await this.loadEuropeanFont(run)))
      return this.createTextFragment(run, EUROPEAN_FONT);
    return this.createPictureFragment(run);
  }

  private createSymbolFragment({ text, size, color }: TextRun): TextFragment {
    const outline = this.glyphs[getGlyphCode(text)] ?? [];
    const scale = size / 1000;
    const getMaxCoordinate = (axis: -2 | -1) =>
      Math.max(0, ...outline.map((step) => Number(step.at(axis)) || 0)) * scale;
    // The font's accidentals are made for staves. In a text, move them up to the baseline and add some space.
    const [lift, padding] = text in ACCIDENTALS ? [getMaxCoordinate(-1), size / 20] : [0, 0];
    return {
      width: getMaxCoordinate(-2) + 2 * padding,
      draw: (x, y) => {
        this.pdf.setFillColor(color);
        drawPath(this.pdf, transformPath(outline, { x: x + padding, y: y - lift, scaleX: scale, scaleY: scale }));
        this.pdf.fill();
      },
    };
  }

  private createTextFragment(run: TextRun, fontName: string): TextFragment {
    const { pdf } = this;
    const selectFont = () => pdf.setFont(fontName, getFontStyle(run)).setFontSize(run.size).setTextColor(run.color);
    selectFont();
    return {
      width: pdf.getStringUnitWidth(run.text, { doKerning: false }) * run.size, // texts in the PDF have no kerning
      draw: (x, y) => void selectFont().text(run.text, x, y),
    };
  }

  /** Loads the font in the style of the run, if it isn't loaded yet. Resolves to false if that fails. */
  private async loadEuropeanFont(run: TextRun): Promise<boolean> {
    const style = getFontStyle(run);
    if (this.pdf.getFontList()[EUROPEAN_FONT]?.includes(style)) return true;
    if (this.isFontMissing) return false;
    const fileName = `tinos-${style}.ttf`;
    try {
      const bytes = await this.readFont(fileName);
      this.pdf.addFileToVFS(fileName, Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
      this.pdf.addFont(fileName, EUROPEAN_FONT, style);
      return true;
    } catch (error) {
      console.warn('A font for the PDF could not be read.', error);
      this.isFontMissing = true;
      return false;
    }
  }

  /** Draws text with the device's fonts. Leaves it out if there is no `OffscreenCanvas`, as in Node. */
  private async createPictureFragment({ text, size, color, bold, italic }: TextRun): Promise<TextFragment> {
    if (typeof OffscreenCanvas === 'undefined') return { width: 0, draw: () => {} };
    // Round up: at a fractional font size, the characters would be closer together than on the screen.
    const sizeInPixels = Math.ceil(size * PIXELS_PER_POINT);
    const scale = size / sizeInPixels;
    const font = `${italic ? 'italic' : ''} ${bold ? 'bold' : ''} ${sizeInPixels}px Times, serif`;
    const measuringContext = new OffscreenCanvas(1, 1).getContext('2d')!;
    measuringContext.font = font;
    const { width } = measuringContext.measureText(text);
    const canvas = new OffscreenCanvas(Math.ceil(width + sizeInPixels / 2), Math.ceil(sizeInPixels * 1.5));
    const context = canvas.getContext('2d')!;
    Object.assign(context, { font, fillStyle: color });
    context.fillText(text, 0, sizeInPixels);
    const image = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
    return {
      width: width * scale,
      draw: (x, y) => void this.pdf.addImage(image, 'PNG', x, y - size, canvas.width * scale, canvas.height * scale),
    };
  }
}

const getFontStyle = ({ bold, italic }: TextRun) => `${bold ? 'bold' : ''}${italic ? 'italic' : ''}` || 'normal';
