/** The layout of a score, and its conversion to Verovio's options. */

export const ScrollMode = { horizontal: 0, vertical: 1, page: 2 } as const;

export interface Margins {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

/** How a score is drawn. Width, height and margins are in px. */
export interface Layout {
  width: number;
  height: number;
  noteSize: number;
  /** One endless line (0), one endless page (1), pages (2). */
  scrollMode: number;
  /** Line breaks where they fit (0) or as in the score file (1). */
  fitMode: number;
  /** Semitones from the original key. */
  transpose: number;
  /** Ids of the visible parts. If empty, all parts are visible. */
  visibleParts: number[];
  margins: Margins;
}

export interface Pages {
  pageCount: number;
  /** Widths in px of the pieces of an endless line. Without them, all are assumed to be as wide as the one in view. */
  widths?: number[];
}

/** Size of A4 paper in points. */
export const PAPER_SIZE = { width: 595.28, height: 841.89 };
/** Width of the printed page in px. A larger width makes the printed notes smaller. */
const PRINT_WIDTH = 840;

/** Layout of the pages for PDF files and for printing. */
export const PRINT_LAYOUT: Layout = {
  width: PRINT_WIDTH,
  height: Math.round((PRINT_WIDTH * PAPER_SIZE.height) / PAPER_SIZE.width),
  noteSize: 13,
  scrollMode: ScrollMode.page,
  fitMode: 0,
  transpose: 0,
  visibleParts: [],
  margins: { top: 50, right: 50, bottom: 50, left: 50 },
};

export const NOTE_SIZE_RANGE = { min: 5, max: 40, default: 12 };
/** Minimum width of the view in px for each unit of note size. With less, the notes of a full bar would overlap. */
const WIDTH_PER_SIZE = 18;

export const getMaxNoteSize = (width: number) =>
  Math.max(NOTE_SIZE_RANGE.default, Math.min(NOTE_SIZE_RANGE.max, Math.floor(width / WIDTH_PER_SIZE)));

/** Verovio's scale for a note size of 1. Size 12 gives a staff of 22 px, and three or four bars a line on a phone. */
const SCALE_PER_SIZE = 2.5;
/**
 * Minimum gap between staves, in half spaces. A space is the distance between two staff lines. The gap is larger in one
 * endless line, so that high and low notes rarely widen it. Otherwise, it would differ between sections of the line.
 */
const STAFF_GAP = { default: 12, endlessLine: 18 };
/** Height of a staff, in half spaces. */
const STAFF_HEIGHT = 8;
/** Height of half a space in px, for a note size of 1. */
const HALF_SPACE = 0.09 * SCALE_PER_SIZE;
/** Smallest note size that is used to fit staves on a page. Smaller notes would be unreadable. */
const MIN_FITTED_SIZE = 2;
/** Largest margin that Verovio accepts, in its own units. */
const MAX_MARGIN = 500;

/** Shrinks the notes to fit all staves on a page. Otherwise, Verovio shrinks the page and leaves its sides empty. */
export function fitStavesOnPage(staffCount: number, layout: Layout): Layout {
  const { height, margins, noteSize, scrollMode } = layout;
  if (scrollMode !== ScrollMode.page) return layout;
  const maxNoteSize =
    (height - margins.top - margins.bottom) / (staffCount * (STAFF_HEIGHT + STAFF_GAP.default) * HALF_SPACE);
  return { ...layout, noteSize: Math.min(noteSize, Math.max(MIN_FITTED_SIZE, maxNoteSize)) };
}

export function getPageOptions({ width, height, noteSize, scrollMode, fitMode, margins }: Layout) {
  const scale = Math.round(noteSize * SCALE_PER_SIZE);
  const toVerovioUnits = (px: number) => Math.round((px * 100) / scale);
  const toMargin = (px: number) => Math.min(MAX_MARGIN, toVerovioUnits(px));
  const isEndlessLine = scrollMode === ScrollMode.horizontal;
  const isPaged = scrollMode === ScrollMode.page;
  return {
    scale,
    noJustification: isEndlessLine,
    breaks: isEndlessLine ? 'none' : fitMode === 1 ? 'line' : 'auto',
    svgViewBox: true,
    svgFormatRaw: true,
    header: isEndlessLine ? 'none' : 'auto',
    footer: 'none',
    lyricWordSpace: 4.2,
    // Leave out empty lines of lyrics. For example, a refrain moves up to the staff where no verse is sung above it.
    lyricVerseCollapse: true,
    adjustPageWidth: isEndlessLine,
    adjustPageHeight: !isPaged,
    justifyVertically: isPaged,
    justificationMaxVertical: 0.3,
    shrinkToFit: isPaged,
    spacingSystem: 6,
    spacingStaff: isEndlessLine ? STAFF_GAP.endlessLine : STAFF_GAP.default,
    pageWidth: Math.min(100000, Math.max(100, toVerovioUnits(width))),
    pageHeight: Math.min(60000, Math.max(100, toVerovioUnits(height))),
    pageMarginLeft: toMargin(margins.left),
    pageMarginRight: toMargin(margins.right),
    pageMarginTop: toMargin(margins.top),
    pageMarginBottom: toMargin(margins.bottom),
  };
}
