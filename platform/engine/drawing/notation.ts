/** Lays out and draws scores with Verovio. Needs no DOM: it runs in a worker, and in Node for the catalog service. */

import type { VerovioToolkit } from 'verovio/esm';
import type { VerovioModule } from 'verovio/wasm';
import type { Glyphs } from '../export/pdfTexts';
import { readGlyphs } from '../export/svgShapes';
import { FirstBars } from '../score/firstBars';
import { readScore, type Score } from '../score/score';
import type { ScoreInfo } from '../score/scoreInfo';
import { createTimeline } from '../sound/performance';
import type { Timeline } from '../sound/timeline';
import { type Layout, type Pages, ScrollMode } from './layout';
import { getBarsPerSection, drawSection } from './lineSections';
import { splitLineSvg, getSvgWidth } from './lineStretches';
import { isLongScore, countStaves } from './longScores';
import { readNotePositions, type Places, groupNotesByTime } from './notePositions';
import { type Opening, drawPageInView } from './opening';
import { addPageHeader } from './pageHeader';
import { getBarsByPage, getBarIndexesInSvg, drawPage, loadXml, loadScore, getVerovioOptions } from './toolkit';

/** Verovio's two modules, which the caller loads. */
export interface Verovio {
  module: VerovioModule;
  library: Pick<typeof import('verovio/esm'), 'VerovioToolkit' | 'enableLog' | 'LOG_ERROR'>;
}

export interface BarPage {
  /** Index of the written bar. A repeated bar appears several times with the same index. */
  index: number;
  quarter: number;
  /** Page number from 1, or 0 if it isn't known yet. */
  page: number;
}

interface DrawnPage extends Places {
  svg: string;
}

/** A page drawn before the whole score is laid out. `anchors` and `barPages` are empty until the score is read. */
type OpenedPage = Opening & DrawnPage & { barPages: BarPage[] };

export class Notation {
  private readonly toolkit: VerovioToolkit;
  /** A second toolkit, for excerpts of the score. */
  private excerptToolkit?: VerovioToolkit;
  private text?: string;
  private score?: Score;
  private played?: Timeline;
  /** Parts, key and line breaks of the document in the toolkit, to tell whether it has to be loaded again. */
  private loaded = '';
  /** SVGs of the stretches of an endless line, which take the place of pages. */
  private line?: string[];
  /** Replaces `line` for a long score, which is drawn in sections. */
  private longLine?: { layout: Layout; barsEach: number };
  private pageOfBar?: number[];

  constructor(private readonly verovio: Verovio) {
    verovio.library.enableLog(verovio.library.LOG_ERROR, verovio.module);
    this.toolkit = this.newToolkit();
  }

  /** Reads a score without laying it out. Throws if the text isn't a score. */
  read(xml: string): ScoreInfo {
    this.loaded = '';
    if (xml !== this.text) {
      this.text = this.score = this.played = undefined;
      this.score = readScore(xml);
      this.text = xml;
    }
    return this.opened().info;
  }

  /** Draws a single page from `bar` on, without changing the layout. `guess` is the last known number of pages. */
  opening(xml: string, layout: Layout, bar = 0, guess?: number): OpenedPage | undefined {
    // Only the first page can be drawn before the whole score is read.
    if (bar && xml !== this.text) this.read(xml);
    const score = xml === this.text ? this.opened() : undefined;
    const beginning = score ? { barCount: score.barLengths.length, read: () => score } : new FirstBars(xml);
    const opening = drawPageInView(this.forExcerpts(), beginning, layout, bar, guess);
    if (!opening) return undefined;
    if (!score) return { ...opening, ...readNotePositions(opening.svg, []), barPages: [] };
    const [from, to] = opening.span;
    const pageOf = (index: number) => (index >= from && index < to ? opening.page : 0);
    return { ...opening, ...this.placesIn(opening.svg), barPages: this.pagesOfBars(pageOf) };
  }

  layout(layout: Layout): Pages {
    const score = this.opened();
    const { length } = score.barLengths;
    const isOneLine = layout.scrollMode === ScrollMode.horizontal;
    this.pageOfBar = this.line = this.longLine = undefined;
    if (isOneLine && isLongScore(length, countStaves(score, layout.visibleParts))) {
      const barsEach = getBarsPerSection(score, layout);
      this.longLine = { layout, barsEach };
      return { pages: Math.ceil(length / barsEach) };
    }

    const options = getVerovioOptions(layout, score);
    // Other parts, another key or other line breaks need a new document. A new size only needs a new layout.
    const document = [layout.visibleParts.join(), layout.transpose, options.breaks].join('|');
    // `resetCache` measures the bars again. With their old widths, twice as many would be crammed into a line.
    if (this.loaded === document) {
      this.toolkit.setOptions(options);
      this.toolkit.redoLayout({ resetCache: true });
    } else {
      this.loaded = '';
      loadScore(this.toolkit, score, layout);
      this.loaded = document;
    }
    if (isOneLine) this.line = splitLineSvg(drawPage(this.toolkit, 1), layout);
    return { pages: this.line?.length ?? this.toolkit.getPageCount(), widths: this.line?.map(getSvgWidth) };
  }

  /** Returns what to play: all parts in the original key, whatever the layout shows. */
  timeline(): Timeline {
    return (this.played ??= createTimeline(this.opened()));
  }

  /** Returns the page of every bar, in playing order. */
  barPages(): BarPage[] {
    return this.pagesOfBars((index) => this.pageOf(index));
  }

  /** Returns the page of a bar. Within a multi-bar rest, only the first bar is drawn, so the others are on its page. */
  pageOf(wanted: number): number {
    const bar = Math.min(wanted, this.opened().barLengths.length - 1);
    if (!bar) return 1;
    if (this.longLine) return Math.floor(bar / this.longLine.barsEach) + 1;
    if (!this.pageOfBar) {
      const pages = this.line?.map(getBarIndexesInSvg) ?? getBarsByPage(this.toolkit);
      const drawn = new Map(pages.flatMap((bars, i) => bars.map((index) => [index, i + 1])));
      let page = 1;
      this.pageOfBar = this.opened().barLengths.map((_, index) => (page = drawn.get(index) ?? page));
    }
    return this.pageOfBar[bar]!;
  }

  svg(page: number): string {
    if (this.longLine) return drawSection(this.forExcerpts(), this.opened(), this.longLine.layout, page - 1);
    if (this.line) return this.line[page - 1] ?? '';
    const svg = drawPage(this.toolkit, page);
    return page === 1 ? addPageHeader(svg, this.opened().info) : svg;
  }

  page(page: number): DrawnPage {
    const svg = this.svg(page);
    return { svg, ...this.placesIn(svg) };
  }

  /** Creates a copy with its own toolkit, so that an export doesn't change the layout on screen. */
  copy(): Notation {
    const notation = new Notation(this.verovio);
    notation.score = this.opened();
    return notation;
  }

  /**
   * Returns the outlines of music signs that Verovio draws as text, such as notes in tempo marks and accidentals in
   * instrument names. To get them, draws the signs as fermatas in a new document, which replaces the loaded one.
   */
  glyphs(codes: string[]): Glyphs {
    if (!codes.length) return {};
    this.loaded = '';
    const marks = codes.map((code) => `<fermata tstamp="1" staff="1" glyph.auth="smufl" glyph.num="U+${code}"/>`);
    this.toolkit.setOptions({ breaks: 'auto' });
    loadXml(
      this.toolkit,
      '<mei xmlns="http://www.music-encoding.org/ns/mei" meiversion="5.0"><meiHead><fileDesc><titleStmt><title/></titleStmt>' +
        '<pubStmt/></fileDesc></meiHead><music><body><mdiv><score><scoreDef><staffGrp>' +
        '<staffDef n="1" lines="5" clef.shape="G" clef.line="2"/></staffGrp></scoreDef><section><measure n="1"><staff n="1"><layer n="1">' +
        `<note dur="1" oct="4" pname="c"/></layer></staff>${marks.join('')}</measure></section></score></mdiv></body></music></mei>`,
      'mei',
    );
    return Object.fromEntries([...readGlyphs(this.svg(1))].map(([reference, path]) => [reference.slice(1, 5), path]));
  }

  close() {
    this.toolkit.destroy();
    this.excerptToolkit?.destroy();
  }

  private pagesOfBars(pageOf: (index: number) => number): BarPage[] {
    return this.timeline().bars.map(({ index, quarter }) => ({ index, quarter, page: pageOf(index) }));
  }

  private placesIn(svg: string): Places {
    const drawn = new Set(getBarIndexesInSvg(svg));
    const played = this.timeline().bars.filter(({ index }) => drawn.has(index));
    return readNotePositions(svg, groupNotesByTime(this.opened(), played));
  }

  private newToolkit() {
    return new this.verovio.library.VerovioToolkit(this.verovio.module);
  }

  private forExcerpts() {
    return (this.excerptToolkit ??= this.newToolkit());
  }

  private opened(): Score {
    if (!this.score) throw new Error('no score is open');
    return this.score;
  }
}
