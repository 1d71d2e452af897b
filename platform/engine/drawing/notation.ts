/** Verovio behind a few calls, without a DOM: in a worker for the app, straight in Node for the catalogue's files. */

import type { VerovioToolkit } from 'verovio/esm';
import type { VerovioModule } from 'verovio/wasm';
import type { Glyphs } from '../export/pdf';
import { readGlyphs } from '../export/svgShapes';
import { readScore, type Score } from '../score/score';
import type { ScoreInfo } from '../score/scoreInfo';
import { timelineOf } from '../sound/performance';
import type { Timeline } from '../sound/timeline';
import { barIndex, cleanDocument } from './cleanDocument';
import { drawnPlaces, type Places, stepsOf } from './drawnPlaces';
import { type Layout, pageFormat, ScrollMode } from './layout';
import { cutLine, widthOf } from './lineStretches';
import { roomBelowTitle, withHeader } from './pageHeader';
import { transposeOption } from './transposition';

/** Verovio's two files as they are, loaded at run time. */
export interface Verovio {
  module: VerovioModule;
  library: Pick<typeof import('verovio/esm'), 'VerovioToolkit' | 'enableLog' | 'LOG_ERROR'>;
}

export interface Pages {
  pages: number;
  /** px; only in one endless line. */
  widths?: number[];
}

export interface BarPage {
  quarter: number;
  page: number;
}

interface DrawnPage extends Places {
  svg: string;
}

/** The same score gets the same ids whenever it's loaded. */
const ID_SEED = 1;
/** Square px that a bar of one staff takes at least, as a rule, for a note size of 1. */
const BAR_AREA = 45;
/** The first page is settled when so many bars stand behind it. */
const BARS_BEHIND = 4;

export class Notation {
  private readonly toolkit: VerovioToolkit;
  /** For the first bars alone. */
  private openingToolkit?: VerovioToolkit;
  private score?: Score;
  private played?: Timeline;
  /** Which parts, key and breaks the toolkit holds. */
  private loaded = '';
  /** In one endless line its stretches take the place of pages. */
  private line?: string[];
  private pageOfBar?: number[];

  constructor(private readonly verovio: Verovio) {
    verovio.library.enableLog(verovio.library.LOG_ERROR, verovio.module);
    this.toolkit = this.newToolkit();
  }

  /** Takes a score, and lays nothing out yet. Throws when the text is no score. */
  read(xml: string): ScoreInfo {
    this.score = this.played = undefined;
    this.loaded = '';
    this.score = readScore(xml);
    return this.score.info;
  }

  /**
   * The first page, made from the first bars alone: lines and pages are filled from the front, so the rest doesn't
   * change it. Nothing for a score that is laid out as quickly as a whole, or in one line, where every bar has a say in
   * the distance of the staves. The number of pages is a guess.
   */
  opening(layout: Layout): { svg: string; pages: number } | undefined {
    if (layout.scrollMode === ScrollMode.horizontal) return undefined;
    const score = this.opened();
    const { width, height, noteSize, visibleParts } = layout;
    const staves = score.parts
      .filter((_, id) => !visibleParts.length || visibleParts.includes(id))
      .reduce((sum, { bars }) => sum + Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1, 0);
    const guess = Math.ceil((width * height) / (BAR_AREA * noteSize ** 2 * Math.max(1, staves))) + BARS_BEHIND;
    const toolkit = (this.openingToolkit ??= this.newToolkit());
    for (let count = guess; count < score.barLengths.length / 2; count *= 2) {
      toolkit.setOptions(this.options(layout));
      load(toolkit, cleanDocument(score, visibleParts, count));
      const behind = barsByPage(toolkit).slice(1).flat();
      if (behind.length < BARS_BEHIND) continue;
      const pages = Math.ceil(score.barLengths.length / behind[0]!);
      return { svg: withHeader(draw(toolkit, 1), score.info), pages };
    }
    return undefined;
  }

  layout(layout: Layout): Pages {
    const options = this.options(layout);
    this.toolkit.setOptions(options);
    // Other parts, another key or other breaks need a new load; size and page format only a new layout.
    const document = [layout.visibleParts.join(), options.transpose, options.breaks].join('|');
    // The bars are measured anew: with the widths of the layout before, twice as many are crammed into a line.
    if (this.loaded === document) this.toolkit.redoLayout({ resetCache: true });
    else {
      this.loaded = '';
      load(this.toolkit, cleanDocument(this.opened(), layout.visibleParts));
      this.loaded = document;
    }
    this.pageOfBar = undefined;
    this.line = layout.scrollMode === ScrollMode.horizontal ? cutLine(draw(this.toolkit, 1)) : undefined;
    return { pages: this.line?.length ?? this.toolkit.getPageCount(), widths: this.line?.map(widthOf) };
  }

  /** What sounds: all parts in the written key, whatever is drawn. */
  timeline(): Timeline {
    return (this.played ??= timelineOf(this.opened()));
  }

  /** The page of every bar in playing order. */
  barPages(): BarPage[] {
    return this.timeline().bars.map(({ index, quarter }) => ({ quarter, page: this.pageOf(index) }));
  }

  svg(page: number): string {
    if (this.line) return this.line[page - 1] ?? '';
    const svg = draw(this.toolkit, page);
    return page === 1 ? withHeader(svg, this.opened().info) : svg;
  }

  page(page: number): DrawnPage {
    const svg = this.svg(page);
    const bars = this.timeline().bars.filter(({ index }) => this.pageOf(index) === page);
    return { svg, ...drawnPlaces(svg, stepsOf(this.opened(), bars)) };
  }

  /** A second toolkit with the same score: an export leaves the layout on the screen alone. */
  copy(): Notation {
    const notation = new Notation(this.verovio);
    notation.score = this.opened();
    return notation;
  }

  /**
   * Outlines of music signs that Verovio draws as text (tempo notes, accidentals in names). It draws a fermata
   * with a given glyph as an outline. Replaces the loaded document.
   */
  glyphs(codes: string[]): Glyphs {
    if (!codes.length) return {};
    const marks = codes.map((code) => `<fermata tstamp="1" staff="1" glyph.auth="smufl" glyph.num="U+${code}"/>`);
    this.toolkit.setOptions({ transpose: '', breaks: 'auto' });
    load(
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
    this.openingToolkit?.destroy();
  }

  private newToolkit() {
    return new this.verovio.library.VerovioToolkit(this.verovio.module);
  }

  private opened(): Score {
    if (!this.score) throw new Error('no score is open');
    return this.score;
  }

  private options(layout: Layout) {
    const { info } = this.opened();
    return {
      ...pageFormat(layout),
      bottomMarginHeader: roomBelowTitle(info),
      transpose: transposeOption(info.key, layout.transpose),
    };
  }

  /** The bars in a rest of several bars aren't drawn: they are on the page of its first one. */
  private pageOf(bar: number): number {
    if (!this.pageOfBar) {
      const pages = this.line?.map((svg) => barsIn(svg, /<g id="(\w+)" class="measure"/g)) ?? barsByPage(this.toolkit);
      const drawn = new Map(pages.flatMap((bars, i) => bars.map((index) => [index, i + 1])));
      let page = 1;
      this.pageOfBar = this.opened().barLengths.map((_, index) => (page = drawn.get(index) ?? page));
    }
    return this.pageOfBar[bar]!;
  }
}

/** Left to itself Verovio would guess the format, and read others that can bring pictures and scripts along. */
function load(toolkit: VerovioToolkit, xml: string, inputFrom = 'musicxml') {
  toolkit.setOptions({ inputFrom, xmlIdSeed: ID_SEED });
  if (!toolkit.loadData(xml)) throw new Error('score not readable');
}

/** Verovio sets an ending's bracket above every group of staves, and has no option against it: the top one is kept. */
const draw = (toolkit: VerovioToolkit, page: number) =>
  toolkit.renderToSVG(page).replace(/(?<=<\/g>)<g class="voltaBracket">.*?<\/g>/gs, '');

const barsIn = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, id = '']) => barIndex(id));

/** Read from the whole score at once: asking for each bar takes ten times as long. */
const barsByPage = (toolkit: VerovioToolkit): number[][] =>
  toolkit
    .getMEI({ scoreBased: false })
    .split('<page ')
    .slice(1)
    .map((page) => barsIn(page, /<measure [^>]*xml:id="([^"]+)"/g));
