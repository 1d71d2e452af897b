/** Verovio behind a few calls, without a DOM: in a worker for the app, straight in Node for the catalogue's files. */

import type { TimemapStep, VerovioToolkit } from 'verovio/esm';
import type { VerovioModule } from 'verovio/wasm';
import type { Glyphs } from '../export/pdf';
import { readGlyphs } from '../export/svgShapes';
import { keepParts, type ScoreInfo, scoreInfo } from '../score/scoreInfo';
import { buildTimeline, type Timeline, writtenId } from '../sound/timeline';
import { drawnPlaces, type Places, type Step } from './drawnPlaces';
import { cutLine, stretchOfBar, widthOf } from './lineStretches';
import { roomBelowTitle, withHeader, withoutCredits } from './pageHeader';
import { withRepeatStarts } from './repeats';
import { transposeOption } from './transposition';

/** Verovio's two files as they are, loaded at run time. */
export interface Verovio {
  module: VerovioModule;
  library: Pick<typeof import('verovio/esm'), 'VerovioToolkit' | 'enableLog' | 'LOG_ERROR'>;
}

export const ScrollMode = { horizontal: 0, vertical: 1, page: 2 } as const;

export interface Margins {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

/** How a score is drawn; lengths in px. */
export interface Layout {
  width: number;
  height: number;
  noteSize: number;
  /** One endless line (0), one endless page (1), pages (2). */
  scrollMode: number;
  /** Lines broken to fit (0) or as the score has them (1). */
  fitMode: number;
  /** Semitones from the original key. */
  transpose: number;
  /** Ids of the parts drawn; none means all. */
  visibleParts: number[];
  margins: Margins;
}

/** A4, as it is printed. */
export const PRINT: Layout = {
  width: 840,
  height: 1188,
  noteSize: 13,
  scrollMode: ScrollMode.page,
  fitMode: 0,
  transpose: 0,
  visibleParts: [],
  margins: { top: 50, right: 50, bottom: 50, left: 50 },
};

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

/** Note size 12 gives a staff 22 px high: three or four bars a line on a phone. */
const SCALE_PER_SIZE = 2.5;
/** The same score gets the same ids whenever it's loaded. */
const ID_SEED = 1;
/** Verovio refuses more. */
const MAX_MARGIN = 500;

interface PagedStep extends Step {
  bar?: string;
  page: number;
}

export class Notation {
  private readonly toolkit: VerovioToolkit;
  private xml = '';
  /** The same score in Verovio's own format, which it reads in half the time. Written when the first reload comes. */
  private mei = '';
  private info?: ScoreInfo;
  /** Which parts, key and breaks the toolkit holds. */
  private loaded = '';
  private parts = '';
  private transposed = '';
  private readonly timemaps = new Map<string, TimemapStep[]>();
  private steps?: PagedStep[];
  /** In one endless line its stretches take the place of pages. */
  private line?: string[];

  constructor(private readonly verovio: Verovio) {
    const { library, module } = verovio;
    library.enableLog(library.LOG_ERROR, module);
    this.toolkit = new library.VerovioToolkit(module);
  }

  /** Loads a score in the layout that is wanted, so that its first page can be drawn before the timeline is worked out. */
  open(xml: string, layout: Layout): { info: ScoreInfo } & Pages {
    this.info = scoreInfo(xml);
    this.xml = withRepeatStarts(withoutCredits(xml));
    this.mei = '';
    this.loaded = '';
    this.timemaps.clear();
    return { info: this.info, ...this.layout(layout) };
  }

  layout(layout: Layout): Pages {
    const info = this.opened();
    const isOneLine = layout.scrollMode === ScrollMode.horizontal;
    const breaks = isOneLine ? 'none' : layout.fitMode === 1 ? 'encoded' : 'auto';
    const transpose = transposeOption(info.key, layout.transpose);
    this.toolkit.setOptions({ ...pageFormat(layout), bottomMarginHeader: roomBelowTitle(info), breaks, transpose });

    // Other parts, another key or other breaks need a new load; size and page format only a new layout.
    const parts = layout.visibleParts.length < info.parts.length ? layout.visibleParts.join() : '';
    const document = [parts, transpose, breaks].join('|');
    // The bars are measured anew: with the widths of the layout before, twice as many are crammed into a line.
    if (this.loaded === document) this.toolkit.redoLayout({ resetCache: true });
    else {
      if (this.loaded && !this.parts && !this.transposed) this.mei ||= this.toolkit.getMEI({});
      this.loaded = '';
      // It brings its ids along: those made up while it's read have to be others.
      if (this.mei && !parts) load(this.toolkit, this.mei, ID_SEED + 1);
      else load(this.toolkit, this.drawnXml(parts ? layout.visibleParts : []));
      this.loaded = document;
    }
    this.parts = parts;
    this.transposed = transpose;
    this.steps = undefined;
    this.line = isOneLine ? cutLine(this.toolkit.renderToSVG(1)) : undefined;
    return { pages: this.line?.length ?? this.toolkit.getPageCount(), widths: this.line?.map(widthOf) };
  }

  /** What sounds: all parts in the written key, whatever is drawn. */
  timeline(): Timeline {
    const isDrawn = !this.parts && !this.transposed;
    const toolkit = isDrawn ? this.toolkit : new this.verovio.library.VerovioToolkit(this.verovio.module);
    try {
      if (!isDrawn) {
        toolkit.setOptions({ breaks: 'none' });
        load(toolkit, this.xml);
      }
      const midi = Uint8Array.from(atob(toolkit.renderToMIDI()), (character) => character.charCodeAt(0));
      return buildTimeline(midi, this.readTimemap('', toolkit), this.opened());
    } finally {
      if (!isDrawn) toolkit.destroy();
    }
  }

  /** The page of every bar in playing order. */
  barPages(): BarPage[] {
    return this.readSteps().flatMap(({ quarter, page, bar }) => (bar ? { quarter, page } : []));
  }

  svg(page: number): string {
    if (this.line) return this.line[page - 1] ?? '';
    const svg = this.toolkit.renderToSVG(page);
    return page === 1 ? withHeader(svg, this.opened()) : svg;
  }

  page(page: number): DrawnPage {
    const svg = this.svg(page);
    const steps = this.readSteps();
    const indexes = new Map(writtenBars(steps).map((id, index) => [id, index]));
    return {
      svg,
      ...drawnPlaces(
        svg,
        steps.filter((step) => step.page === page),
        indexes,
      ),
    };
  }

  /** A second toolkit with the same score: an export leaves the layout on the screen alone. */
  copy(layout: Layout): { notation: Notation; pages: number } {
    const notation = new Notation(this.verovio);
    return { notation, pages: notation.open(this.xml, layout).pages };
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
    );
    return Object.fromEntries([...readGlyphs(this.svg(1))].map(([reference, path]) => [reference.slice(1, 5), path]));
  }

  close() {
    this.toolkit.destroy();
  }

  /** Who plays alone needs no name before each line. */
  private drawnXml(visibleParts: number[]): string {
    const info = this.opened();
    const xml = visibleParts.length ? keepParts(this.xml, info, visibleParts) : this.xml;
    const isSolo = (visibleParts.length || info.parts.length) === 1;
    return isSolo ? xml.replace(/<part-abbreviation\b[^<]*<\/part-abbreviation>/, '') : xml;
  }

  private opened(): ScoreInfo {
    if (!this.info) throw new Error('no score is open');
    return this.info;
  }

  /** Slow for a long score, so it's kept for each choice of parts. Key and breaks don't change it: ids come in the same order. */
  private readTimemap(parts: string, toolkit: VerovioToolkit): TimemapStep[] {
    const timemap = this.timemaps.get(parts) ?? toolkit.renderToTimemap({ includeMeasures: true, includeRests: true });
    this.timemaps.set(parts, timemap);
    return timemap;
  }

  private readSteps(): PagedStep[] {
    if (this.steps) return this.steps;
    const steps = this.readTimemap(this.parts, this.toolkit)
      .filter((step) => step.on ?? step.restsOn ?? step.measureOn)
      .map(({ qstamp, on = [], restsOn = [], measureOn }) => ({
        quarter: qstamp,
        ids: [...on, ...restsOn].map(writtenId),
        bar: measureOn && writtenId(measureOn),
      }));
    const pageOf = new Map(
      this.line ? writtenBars(steps).map((id, index) => [id, stretchOfBar(index)]) : pagesOf(this.toolkit),
    );
    let page = 1;
    return (this.steps = steps.map((step) => ({ ...step, page: (page = pageOf.get(step.bar ?? '') ?? page) })));
  }
}

function load(toolkit: VerovioToolkit, xml: string, idSeed = ID_SEED) {
  toolkit.setOptions({ xmlIdSeed: idSeed });
  if (!toolkit.loadData(xml)) throw new Error('score not readable');
}

/** Every bar once, in the order of the first time it's played. */
const writtenBars = (steps: { bar?: string }[]): string[] => [...new Set(steps.flatMap(({ bar }) => bar ?? []))];

/** Read from the whole score at once: asking for each bar takes ten times as long. */
const pagesOf = (toolkit: VerovioToolkit): [id: string, page: number][] =>
  toolkit
    .getMEI({ scoreBased: false })
    .split('<page ')
    .flatMap((text, page) =>
      [...text.matchAll(/<measure [^>]*xml:id="([^"]+)"/g)].map(([, id = '']): [string, number] => [id, page]),
    );

function pageFormat({ width, height, noteSize, scrollMode, margins }: Layout) {
  const scale = Math.round(noteSize * SCALE_PER_SIZE);
  const units = (px: number) => Math.round((px * 100) / scale);
  const margin = (px: number) => Math.min(MAX_MARGIN, units(px));
  const isOneLine = scrollMode === ScrollMode.horizontal;
  const isPaged = scrollMode === ScrollMode.page;
  return {
    scale,
    svgViewBox: true,
    svgFormatRaw: true,
    header: isOneLine ? 'none' : 'auto',
    footer: 'none',
    lyricWordSpace: 4.2,
    adjustPageWidth: isOneLine,
    adjustPageHeight: !isPaged,
    justifyVertically: isPaged,
    justificationMaxVertical: 0.3,
    spacingSystem: 6,
    pageWidth: Math.min(100000, Math.max(100, units(width))),
    pageHeight: Math.min(60000, Math.max(100, units(height))),
    pageMarginLeft: margin(margins.left),
    pageMarginRight: margin(margins.right),
    pageMarginTop: margin(margins.top),
    pageMarginBottom: margin(margins.bottom),
  };
}
