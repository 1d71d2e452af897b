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
import { readNotePositions, type PagePositions, groupNotesByTime } from './notePositions';
import { addPageHeader } from './pageHeader';
import { type SinglePage, drawPageInView } from './singlePage';
import { getBarsByPage, getBarIndexesInSvg, drawPage, loadXml, loadScore, getVerovioOptions } from './toolkit';

/** Verovio's two modules, which the caller loads. */
interface Verovio {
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

interface DrawnPage extends PagePositions {
  svg: string;
}

/** A page drawn before the whole score is laid out. `anchors` and `barPages` are empty until the score is read. */
type DrawnSinglePage = SinglePage & DrawnPage & { barPages: BarPage[] };

export class Notation {
  private readonly toolkit: VerovioToolkit;
  /** A second toolkit, for excerpts of the score. */
  private excerptToolkit?: VerovioToolkit;
  private xml?: string;
  private score?: Score;
  private cachedTimeline?: Timeline;
  /** Parts, key and line breaks of the document in the toolkit, to tell whether it has to be loaded again. */
  private loadedSettings = '';
  /** SVGs of the stretches of an endless line, which take the place of pages. */
  private lineSvgs?: string[];
  /** Replaces `lineSvgs` for a long score, which is drawn in sections. */
  private longLine?: { layout: Layout; barsPerSection: number };

  constructor(private readonly verovio: Verovio) {
    verovio.library.enableLog(verovio.library.LOG_ERROR, verovio.module);
    this.toolkit = this.createToolkit();
  }

  /** Reads a score without laying it out. Throws if the text isn't a score. */
  read(xml: string): ScoreInfo {
    this.loadedSettings = '';
    if (xml !== this.xml) {
      this.xml = this.score = this.cachedTimeline = undefined;
      this.score = readScore(xml);
      this.xml = xml;
    }
    return this.getOpenScore().info;
  }

  /** Draws a single page from `barIndex` on, without changing the layout. `knownPageCount` can be an estimate. */
  singlePage(xml: string, layout: Layout, barIndex = 0, knownPageCount?: number): DrawnSinglePage | undefined {
    // Only the first page can be drawn before the whole score is read.
    if (barIndex && xml !== this.xml) this.read(xml);
    const score = xml === this.xml ? this.getOpenScore() : undefined;
    const reader = score ? { barCount: score.barLengths.length, read: () => score } : new FirstBars(xml);
    const singlePage = drawPageInView(this.getExcerptToolkit(), reader, layout, barIndex, knownPageCount);
    if (!singlePage) return undefined;
    if (!score) return { ...singlePage, ...readNotePositions(singlePage.svg, []), barPages: [] };
    const [from, to] = singlePage.span;
    const getPage = (index: number) => (index >= from && index < to ? singlePage.page : 0);
    return { ...singlePage, ...this.readPositions(singlePage.svg), barPages: this.mapBarsToPages(getPage) };
  }

  layout(layout: Layout): Pages {
    const score = this.getOpenScore();
    const { length: barCount } = score.barLengths;
    const isEndlessLine = layout.scrollMode === ScrollMode.horizontal;
    this.lineSvgs = this.longLine = undefined;
    if (isEndlessLine && isLongScore(barCount, countStaves(score, layout.visibleParts))) {
      const barsPerSection = getBarsPerSection(score, layout);
      this.longLine = { layout, barsPerSection };
      return { pageCount: Math.ceil(barCount / barsPerSection) };
    }

    const options = getVerovioOptions(layout, score);
    // Other parts, another key or other line breaks need a new document. A new size only needs a new layout.
    const documentSettings = [layout.visibleParts.join(), layout.transpose, options.breaks].join('|');
    // `resetCache` measures the bars again. With their old widths, twice as many would be crammed into a line.
    if (this.loadedSettings === documentSettings) {
      this.toolkit.setOptions(options);
      this.toolkit.redoLayout({ resetCache: true });
    } else {
      this.loadedSettings = '';
      loadScore(this.toolkit, score, layout);
      this.loadedSettings = documentSettings;
    }
    if (isEndlessLine) this.lineSvgs = splitLineSvg(drawPage(this.toolkit, 1), layout);
    return { pageCount: this.lineSvgs?.length ?? this.toolkit.getPageCount(), widths: this.lineSvgs?.map(getSvgWidth) };
  }

  /** Returns what to play: all parts in the original key, whatever the layout shows. */
  timeline(): Timeline {
    return (this.cachedTimeline ??= createTimeline(this.getOpenScore()));
  }

  /** Returns the page of every bar, in playing order. */
  barPages(): BarPage[] {
    const { longLine } = this;
    if (longLine) return this.mapBarsToPages((index) => Math.floor(index / longLine.barsPerSection) + 1);
    const barIndexesByPage = this.lineSvgs?.map(getBarIndexesInSvg) ?? getBarsByPage(this.toolkit);
    const pageByDrawnBar = new Map(barIndexesByPage.flatMap((indexes, i) => indexes.map((index) => [index, i + 1])));
    // Within a multi-bar rest, only the first bar is drawn, so the others are on its page.
    let page = 1;
    const pageByBar = this.getOpenScore().barLengths.map((_, index) => (page = pageByDrawnBar.get(index) ?? page));
    return this.mapBarsToPages((index) => pageByBar[index]!);
  }

  svg(page: number): string {
    if (this.longLine)
      return drawSection(this.getExcerptToolkit(), this.getOpenScore(), this.longLine.layout, page - 1);
    if (this.lineSvgs) return this.lineSvgs[page - 1] ?? '';
    const svg = drawPage(this.toolkit, page);
    return page === 1 ? addPageHeader(svg, this.getOpenScore().info) : svg;
  }

  page(page: number): DrawnPage {
    const svg = this.svg(page);
    return { svg, ...this.readPositions(svg) };
  }

  /** Creates a copy with its own toolkit, so that an export doesn't change the layout on screen. */
  copy(): Notation {
    const notation = new Notation(this.verovio);
    notation.score = this.getOpenScore();
    return notation;
  }

  /**
   * Returns the outlines of music symbols that Verovio draws as text, such as notes in tempo marks and accidentals in
   * instrument names. To get them, draws the symbols as fermatas in a new document, which replaces the loaded one.
   */
  glyphs(codes: string[]): Glyphs {
    if (!codes.length) return {};
    this.loadedSettings = '';
    const fermatas = codes.map((code) => `<fermata tstamp="1" staff="1" glyph.auth="smufl" glyph.num="U+${code}"/>`);
    this.toolkit.setOptions({ breaks: 'auto' });
    loadXml(
      this.toolkit,
      '<mei xmlns="http://www.music-encoding.org/ns/mei" meiversion="5.0"><meiHead><fileDesc><titleStmt><title/></titleStmt>' +
        '<pubStmt/></fileDesc></meiHead><music><body><mdiv><score><scoreDef><staffGrp>' +
        '<staffDef n="1" lines="5" clef.shape="G" clef.line="2"/></staffGrp></scoreDef><section><measure n="1"><staff n="1"><layer n="1">' +
        `<note dur="1" oct="4" pname="c"/></layer></staff>${fermatas.join('')}</measure></section></score></mdiv></body></music></mei>`,
      'mei',
    );
    return Object.fromEntries([...readGlyphs(this.svg(1))].map(([reference, path]) => [reference.slice(1, 5), path]));
  }

  close() {
    this.toolkit.destroy();
    this.excerptToolkit?.destroy();
  }

  private mapBarsToPages(getPage: (index: number) => number): BarPage[] {
    return this.timeline().bars.map(({ index, quarter }) => ({ index, quarter, page: getPage(index) }));
  }

  private readPositions(svg: string): PagePositions {
    const drawnBarIndexes = new Set(getBarIndexesInSvg(svg));
    const playedBars = this.timeline().bars.filter(({ index }) => drawnBarIndexes.has(index));
    return readNotePositions(svg, groupNotesByTime(this.getOpenScore(), playedBars));
  }

  private createToolkit() {
    return new this.verovio.library.VerovioToolkit(this.verovio.module);
  }

  private getExcerptToolkit() {
    return (this.excerptToolkit ??= this.createToolkit());
  }

  private getOpenScore(): Score {
    if (!this.score) throw new Error('no score is open');
    return this.score;
  }
}
