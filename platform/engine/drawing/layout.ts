/** How a score is to be drawn, and the same in Verovio's words. */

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

export interface Pages {
  pages: number;
  /** px; only in one endless line. Without them each page is about as wide as the one that is drawn. */
  widths?: number[];
}

/** A4, in points. */
export const PAPER = { width: 595.28, height: 841.89 };
/** Width of the printed page in px. With a larger one, the notes are printed smaller. */
const PRINT_WIDTH = 840;

/** Layout of the pages for PDF files and for printing. */
export const PRINT_LAYOUT: Layout = {
  width: PRINT_WIDTH,
  height: Math.round((PRINT_WIDTH * PAPER.height) / PAPER.width),
  noteSize: 13,
  scrollMode: ScrollMode.page,
  fitMode: 0,
  transpose: 0,
  visibleParts: [],
  margins: { top: 50, right: 50, bottom: 50, left: 50 },
};

export const NOTE_SIZE = { min: 5, max: 40, usual: 12 };
/** px of width for each unit of note size: with less, the notes of one full bar are piled on each other. */
const WIDTH_PER_SIZE = 18;

export const getMaxNoteSize = (width: number) =>
  Math.max(NOTE_SIZE.usual, Math.min(NOTE_SIZE.max, Math.floor(width / WIDTH_PER_SIZE)));

/** Note size 12 gives a staff 22 px high: three or four bars a line on a phone. */
const SCALE_PER_SIZE = 2.5;
/** In half spaces, at least. One line keeps its gaps from end to end: with room to spare, no later bar widens them. */
const STAFF_GAP = { usual: 12, oneLine: 18 };
/** Half spaces, and px of one for a note size of 1. */
const STAFF_HEIGHT = 8;
const HALF_SPACE = 0.09 * SCALE_PER_SIZE;
/** A note size; nobody reads smaller ones. */
const LEAST_FITTED = 2;
/** Verovio refuses more. */
const MAX_MARGIN = 500;

/** Notes so small that all staves have room on a page. Verovio would shrink the page instead, and leave its sides empty. */
export function fitNoteSize(staves: number, layout: Layout): Layout {
  const { height, margins, noteSize, scrollMode } = layout;
  if (scrollMode !== ScrollMode.page) return layout;
  const largest = (height - margins.top - margins.bottom) / (staves * (STAFF_HEIGHT + STAFF_GAP.usual) * HALF_SPACE);
  return { ...layout, noteSize: Math.min(noteSize, Math.max(LEAST_FITTED, largest)) };
}

export function getPageOptions({ width, height, noteSize, scrollMode, fitMode, margins }: Layout) {
  const scale = Math.round(noteSize * SCALE_PER_SIZE);
  const units = (px: number) => Math.round((px * 100) / scale);
  const margin = (px: number) => Math.min(MAX_MARGIN, units(px));
  const isOneLine = scrollMode === ScrollMode.horizontal;
  const isPaged = scrollMode === ScrollMode.page;
  return {
    scale,
    noJustification: isOneLine,
    breaks: isOneLine ? 'none' : fitMode === 1 ? 'line' : 'auto',
    svgViewBox: true,
    svgFormatRaw: true,
    header: isOneLine ? 'none' : 'auto',
    footer: 'none',
    lyricWordSpace: 4.2,
    // A refrain that has a line of its own stands below the staff where no verse is sung.
    lyricVerseCollapse: true,
    adjustPageWidth: isOneLine,
    adjustPageHeight: !isPaged,
    justifyVertically: isPaged,
    justificationMaxVertical: 0.3,
    shrinkToFit: isPaged,
    spacingSystem: 6,
    spacingStaff: isOneLine ? STAFF_GAP.oneLine : STAFF_GAP.usual,
    pageWidth: Math.min(100000, Math.max(100, units(width))),
    pageHeight: Math.min(60000, Math.max(100, units(height))),
    pageMarginLeft: margin(margins.left),
    pageMarginRight: margin(margins.right),
    pageMarginTop: margin(margins.top),
    pageMarginBottom: margin(margins.bottom),
  };
}
