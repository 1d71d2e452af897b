/**
 * Displays a score: draws pages when they come into view, turns and scrolls them, moves the cursor, and finds the note
 * or bar at a point.
 */

import './scoreView.css';
import { getDeviceText } from '../../texts';
import { findLastUpTo } from '../sorted';
import { Cursor } from './cursor';
import { type Layout, type Pages, ScrollMode } from './layout';
import type { BarPage } from './notation';
import type { CallNotation } from './notationClient';
import type { Anchor, VerticalSpan, DrawnBar, PagePositions } from './notePositions';
import { parseSvg } from './parseSvg';
import { findBarOnAdjacentPage, toSheetPosition, findNearestPosition } from './sheetPositions';

interface PageNumber {
  total: number;
  /** Page number, from 1. */
  current: number;
}

/** The page that a new layout shows first. */
export interface PageInView extends Pages {
  /** Page number, from 1. */
  page: number;
  picture: SVGSVGElement;
  positions: PagePositions;
  /** The page of each bar. Until the whole score is laid out, only the bars of the page in view have one. */
  barPages: BarPage[];
}

/** Distance in px between a line of music and the edge of the view, after scrolling to the line. */
const EDGE_MARGIN = 20;
/**
 * How far the music can get before the view scrolls, as a share of the view's width or height. The rest of the view
 * shows the next notes. Pages use the whole height, and so only scroll if they have to.
 */
const SCROLL_THRESHOLD: Record<number, number> = {
  [ScrollMode.horizontal]: 0.7,
  [ScrollMode.vertical]: 0.6,
  [ScrollMode.page]: 1,
};

/** Where a moment of the music is shown: its page and, once that page is drawn, its position. */
interface MusicPosition {
  page: number;
  anchor?: Anchor;
}

const createDiv = (className: string) => Object.assign(document.createElement('div'), { className });

export class ScoreView {
  /** Container for marks on top of the score. New layouts don't replace it. */
  readonly overlay = createDiv('score-overlay');
  readonly cursor = new Cursor();
  /** Called after a page has been drawn, or after the view has turned to another page. */
  onDraw = () => {};
  /**
   * Called when the user or playback moves to another page before the whole score is laid out. `firstBarIndex` is then
   * the bar to show.
   */
  onMissingPage = async () => {};

  private readonly sheet = createDiv('score-sheet');
  /** One element for each page, or for each stretch of an endless line. */
  private slots: HTMLElement[] = [];
  /** Undefined while a page loads. Each layout gets a new map, so that late pages of an older one can be dropped. */
  private positionsByPage = new Map<number, PagePositions | undefined>();
  private barPages: BarPage[] = [];
  private isComplete = false;
  private scrollMode: number = ScrollMode.page;
  /** The page in view, from 1. */
  private currentPage = 1;
  private reportedPage?: PageNumber & { firstBarIndex: number };
  private cursorQuarter?: number;
  /** Bar to show, and the view's position after scrolling to it. Once the view has moved, the bar no longer counts. */
  private scrollTarget: { barIndex: number; viewPosition?: string } = { barIndex: 0 };
  private shouldScrollToCursor = false; // once the cursor's page is drawn
  /** Whether the view follows the music. False once the user has turned or scrolled away from it. */
  private isFollowingMusic = true;
  /** Whether the notes may have moved since the last call of `follow`, for example because of a new layout. */
  private haveNotesMoved = false;
  private lastSize = { width: 0, height: 0 };
  private coveredHeight = 0;

  constructor(
    readonly host: HTMLElement,
    private readonly notation: CallNotation,
    private readonly onPage: (page: PageNumber & { firstBarIndex: number }) => void,
  ) {
    host.classList.add('score-view');
    // The view can be focused and scrolled by keyboard. Taps don't focus it, because the next key from a page-turning
    // pedal would then show a focus ring.
    Object.assign(host, { tabIndex: 0, role: 'group', ariaLabel: getDeviceText('device.sheet_music') });
    host.addEventListener('focus', () => host.matches(':focus-visible') || host.blur());
    this.sheet.append(this.overlay);
    host.replaceChildren(this.sheet);
    host.addEventListener('scroll', () => this.drawNearbyPages());
  }

  /** Returns the size of the view, or its last known size while it's hidden behind another screen. */
  getSize() {
    const { clientWidth: width, clientHeight: height } = this.host;
    if (width && height) this.lastSize = { width, height };
    return this.lastSize;
  }

  /** Removes the score. The next one opens at `barIndex`. */
  clear(barIndex = 0) {
    this.currentPage = 1;
    this.slots = [];
    this.barPages = [];
    this.isComplete = false;
    this.positionsByPage = new Map();
    this.cursorQuarter = undefined;
    this.setPages();
    this.scrollTarget = { barIndex };
  }

  /** Scales the sheet during a pinch. The next layout resets the scale. */
  zoom(factor: number) {
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = this.host;
    this.sheet.style.transformOrigin = `${scrollLeft + clientWidth / 2}px ${scrollTop + clientHeight / 2}px`;
    this.sheet.style.transform = `scale(${factor})`;
  }

  /** Index of the first bar in view. A new layout doesn't change it, even if its page starts with an earlier bar. */
  get firstBarIndex(): number {
    if (!this.scrollTarget.viewPosition || this.scrollTarget.viewPosition === this.viewPosition)
      return this.scrollTarget.barIndex;
    const { scrollLeft, scrollTop } = this.host;
    const remainingBars = this.getBars().filter(({ left, top }) => left >= scrollLeft && top >= scrollTop);
    const bars = remainingBars.length ? remainingBars : this.barPages.filter(({ page }) => page === this.currentPage);
    return bars.length ? Math.min(...bars.map(({ index }) => index)) : this.scrollTarget.barIndex;
  }

  /** Starts a new layout with empty pages, and draws the one in view. */
  show({ pageCount, widths, page, picture, positions, barPages }: PageInView, layout: Layout) {
    const barIndex = this.firstBarIndex;
    this.barPages = barPages;
    this.isComplete = false;
    this.positionsByPage = new Map([[page, positions]]);
    this.currentPage = page;
    this.scrollMode = layout.scrollMode;
    this.haveNotesMoved = true;
    this.host.dataset['mode'] = String(this.scrollMode);
    this.slots = Array.from({ length: pageCount }, () => document.createElement('div'));
    this.slots.forEach((slot, i) => {
      if (this.scrollMode === ScrollMode.page) slot.hidden = i + 1 !== page;
      if (this.scrollMode === ScrollMode.vertical) slot.style.minHeight = `${layout.height * 0.8}px`;
      if (this.scrollMode === ScrollMode.horizontal) slot.style.width = `${widths?.[i] ?? positions.width}px`;
    });
    this.cursor.setNoteSize(layout.noteSize);
    this.cursor.hide();
    this.sheet.style.transform = '';
    this.setPages(this.cursor.element, ...this.slots);
    this.draw(page, picture);
    this.scrollToBar(barIndex, positions);
    if (this.cursorQuarter !== undefined) this.placeCursor(this.cursorQuarter, false);
    this.onDraw();
  }

  /** Finishes a layout. From here on, all pages can be drawn. */
  complete() {
    this.isComplete = true;
    this.drawNearbyPages();
  }

  /** Turns `step` pages forward, or back if it's negative. In an endless line, a page is what fits into the view. */
  async turn(step: number) {
    if (this.scrollMode === ScrollMode.horizontal) this.host.scrollLeft += step * this.host.clientWidth;
    else if (!this.isComplete) await this.moveToBar(findBarOnAdjacentPage(this.barPages, step));
    else this.goTo(Math.max(1, Math.min(this.slots.length, this.currentPage + step)));
    this.isFollowingMusic = this.shouldScrollToCursor = false;
    this.reportPage();
  }

  get pageNumber(): PageNumber {
    const { scrollLeft, scrollWidth, clientWidth } = this.host;
    if (this.scrollMode !== ScrollMode.horizontal) return { total: this.slots.length, current: this.currentPage };
    return { total: Math.ceil(scrollWidth / clientWidth), current: Math.ceil((scrollLeft + 1) / clientWidth) };
  }

  reportPage() {
    this.reportedPage = { ...this.pageNumber, firstBarIndex: this.firstBarIndex };
    this.onPage(this.reportedPage);
  }

  reportPageChange() {
    const { reportedPage, pageNumber, firstBarIndex } = this;
    const hasNewNumber = pageNumber.total !== reportedPage?.total || pageNumber.current !== reportedPage.current;
    if (hasNewNumber || firstBarIndex !== reportedPage?.firstBarIndex) this.reportPage();
  }

  /** Sets the height of the area under the controls, and pads the sheet by it, so that its last line can be seen. */
  setCoveredHeight(height: number) {
    if (height !== this.coveredHeight) this.haveNotesMoved = true;
    this.coveredHeight = height;
    this.host.style.setProperty('--covered', `${height}px`);
  }

  /**
   * Moves the cursor and keeps the music in view. If the user has turned or scrolled elsewhere, the view stays there
   * until the music has passed that place or moves to a page that isn't on the way there.
   */
  follow(quarter: number) {
    const [oldPosition, newPosition] = [this.findPosition(this.cursorQuarter ?? quarter), this.findPosition(quarter)];
    const leavesView = (share: number) => this.isInView(oldPosition, share) && !this.isInView(newPosition, share);
    const shouldKeepInView = this.haveNotesMoved && this.isFollowingMusic;
    const shouldFollow =
      shouldKeepInView ||
      leavesView(SCROLL_THRESHOLD[this.scrollMode]!) ||
      leavesView(1) ||
      this.isTurningPage(quarter);
    this.haveNotesMoved = false;
    this.placeCursor(quarter, shouldFollow);
    this.isFollowingMusic = shouldFollow || this.isInView(newPosition, 1);
  }

  /** Moves the cursor. With `shouldFollow`, the view moves with it, which is usually unwanted after a mere redraw. */
  placeCursor(quarter: number, shouldFollow = true) {
    this.cursorQuarter = quarter;
    if (shouldFollow) this.isFollowingMusic = true;
    const position = this.findPosition(quarter);
    if (!position) {
      this.cursor.hide();
      const bar = findLastUpTo(this.barPages, 'quarter', quarter);
      if (shouldFollow && bar) void this.moveToBar(bar.index);
      return;
    }
    if (this.scrollMode === ScrollMode.page && position.page !== this.currentPage) {
      this.cursor.hide();
      if (!shouldFollow) return;
      this.goTo(position.page);
      this.reportPage();
    }
    this.shouldScrollToCursor = !position.anchor && (shouldFollow || this.shouldScrollToCursor);
    if (!position.anchor) return;
    this.cursor.moveTo(position.anchor);
    if (shouldFollow) this.scrollToAnchor(position.anchor);
  }

  /** Returns the time of the note nearest to a point in the view, in quarters. Prefers notes on the same line. */
  getQuarterAt(x: number, y: number): number | undefined {
    return findNearestPosition(this.getAnchors(), this.toSheet(x, y), (anchor, sheetX) => Math.abs(anchor.x - sheetX))
      ?.quarter;
  }

  /** Returns the positions of the drawn notes and rests, in px of the sheet. */
  getAnchors(): Anchor[] {
    return this.getVisiblePages().flatMap(({ slot, positions }) =>
      positions.anchors.map((anchor) => toSheetPosition(anchor, slot)),
    );
  }

  /** Returns the positions of the drawn bars, in px of the sheet. */
  getBars(): DrawnBar[] {
    return this.getVisiblePages().flatMap(({ slot, positions }) =>
      positions.bars.map((bar) => ({
        ...toSheetPosition(bar, slot),
        left: bar.left + slot.offsetLeft,
        right: bar.right + slot.offsetLeft,
      })),
    );
  }

  /** Returns the index of the bar nearest to a point in the view. */
  getBarAt(x: number, y: number): number | undefined {
    return findNearestPosition(this.getBars(), this.toSheet(x, y), (bar, sheetX) =>
      Math.max(bar.left - sheetX, sheetX - bar.right, 0),
    )?.index;
  }

  /** Replaces the pages. The overlay stays attached, so that a mark being dragged doesn't slip from the finger. */
  private setPages(...pages: HTMLElement[]) {
    while (this.overlay.previousSibling) this.overlay.previousSibling.remove();
    this.overlay.before(...pages);
  }

  private goTo(page: number) {
    if (page === this.currentPage) return;
    this.currentPage = page;
    if (this.scrollMode === ScrollMode.page) this.slots.forEach((slot, i) => (slot.hidden = i + 1 !== page));
    this.trimPage();
    this.host.scrollTo({ top: this.slots[page - 1]!.offsetTop, left: this.slots[page - 1]!.offsetLeft });
    this.drawNearbyPages();
    if (this.cursorQuarter !== undefined) this.placeCursor(this.cursorQuarter, false);
    this.onDraw();
  }

  private moveToBar(barIndex: number): Promise<void> {
    this.scrollTarget = { barIndex };
    return this.onMissingPage();
  }

  /** The page and scroll position, to detect whether the view has moved. */
  private get viewPosition(): string {
    const { scrollLeft, scrollTop } = this.host;
    return this.scrollMode === ScrollMode.page ? `page ${this.currentPage} ${scrollTop}` : `${scrollLeft} ${scrollTop}`;
  }

  private scrollToBar(barIndex: number, { bars }: PagePositions) {
    const { host, scrollMode } = this;
    const { offsetLeft, offsetTop } = this.slots[this.currentPage - 1]!;
    const { left, top, bottom } = (barIndex && findLastUpTo(bars, 'index', barIndex)) || {
      left: EDGE_MARGIN,
      top: EDGE_MARGIN,
      bottom: EDGE_MARGIN,
    };
    if (scrollMode === ScrollMode.horizontal) host.scrollLeft = offsetLeft + left - EDGE_MARGIN;
    if (scrollMode === ScrollMode.vertical) host.scrollTop = offsetTop + top - EDGE_MARGIN;
    // A page that already shows the bar doesn't move.
    if (scrollMode === ScrollMode.page && !this.isLineVisible({ top, bottom: top }, 1))
      host.scrollTop = this.getScrollTop({ top, bottom });
    this.scrollTarget = { barIndex, viewPosition: this.viewPosition };
  }

  private toSheet(x: number, y: number) {
    return { x: x + this.host.scrollLeft, y: y + this.host.scrollTop };
  }

  private getVisiblePages() {
    return [...this.positionsByPage].flatMap(([page, positions]) => {
      const slot = this.slots[page - 1];
      return positions && slot && !slot.hidden ? { slot, positions } : [];
    });
  }

  private draw(page: number, picture: SVGSVGElement) {
    const slot = this.slots[page - 1]!;
    const { width, height } = picture.viewBox.baseVal;
    picture.setAttribute('width', String(width));
    picture.setAttribute('height', String(height));
    // Announced as an image. Otherwise, a screen reader would stop at every syllable.
    Object.assign(picture, { role: 'img', ariaLabel: getDeviceText('device.page', { number: page }) });
    if (page > 1) picture.querySelector('.pgHead')?.remove(); // contains the page number
    const estimatedWidth = this.scrollMode === ScrollMode.horizontal ? slot.offsetWidth : 0;
    slot.replaceChildren(picture);
    slot.style.minHeight = slot.style.width = '';
    if (page === this.currentPage) this.trimPage();
    // If a stretch before the view changes its width, scroll by the difference to keep the same notes in view.
    if (estimatedWidth && slot.offsetLeft + estimatedWidth <= this.host.scrollLeft)
      this.host.scrollLeft += slot.offsetWidth - estimatedWidth;
  }

  /** Ends the page right below its notes, so that it only scrolls if the controls cover some of them. */
  private trimPage() {
    const slot = this.slots[this.currentPage - 1]!;
    const notesBounds = slot.querySelector('.page-margin')?.getBoundingClientRect();
    if (this.scrollMode === ScrollMode.page && notesBounds?.height)
      slot.style.height = `${notesBounds.bottom - slot.getBoundingClientRect().top + EDGE_MARGIN}px`;
  }

  private async loadPage(page: number) {
    const { positionsByPage } = this;
    if (page < 1 || page > this.slots.length || positionsByPage.has(page)) return;
    positionsByPage.set(page, undefined);
    const { svg, ...positions } = await this.notation('page', page);
    const picture = await parseSvg(svg);
    if (positionsByPage !== this.positionsByPage) return;
    this.draw(page, picture);
    positionsByPage.set(page, positions);
    if (this.cursorQuarter !== undefined) this.placeCursor(this.cursorQuarter, this.shouldScrollToCursor);
    this.onDraw();
  }

  /** Draws what is in view and what comes next. If the view is hidden, call this again when it's visible. */
  drawNearbyPages() {
    if (!this.isComplete) return;
    if (this.scrollMode === ScrollMode.page) {
      void this.loadPage(this.currentPage).then(() => this.loadPage(this.currentPage + 1));
      return;
    }
    const { scrollTop: top, clientHeight: height, scrollLeft: left, clientWidth: width } = this.host;
    this.slots.forEach((slot, i) => {
      const isNearView =
        this.scrollMode === ScrollMode.vertical
          ? slot.offsetTop < top + height * 2 && slot.offsetTop + slot.offsetHeight > top - height
          : slot.offsetLeft < left + width * 2 && slot.offsetLeft + slot.offsetWidth > left - width;
      if (isNearView) void this.loadPage(i + 1);
    });
    this.currentPage =
      this.slots.findIndex(
        (slot) => slot.offsetTop + slot.offsetHeight > top + 1 && slot.offsetLeft + slot.offsetWidth > left + 1,
      ) + 1;
    this.reportPageChange();
  }

  /** Whether playback moves to another page. If the user has turned ahead, the pages on the way there don't count. */
  private isTurningPage(quarter: number): boolean {
    const [previousBar, currentBar] = [this.cursorQuarter ?? quarter, quarter].map((time) =>
      findLastUpTo(this.barPages, 'quarter', time),
    );
    if (!previousBar || !currentBar) return false;
    const isApproachingView = previousBar.index <= currentBar.index && currentBar.index < this.firstBarIndex;
    // If the page of a bar isn't known yet, the bar counts as a page of its own.
    const getPage = ({ page, index }: BarPage) => page || -index;
    return getPage(previousBar) !== getPage(currentBar) && !isApproachingView;
  }

  private isInView(position: MusicPosition | undefined, share: number): boolean {
    if (this.scrollMode === ScrollMode.page && position?.page !== this.currentPage) return false;
    return position?.anchor ? this.isAnchorVisible(position.anchor, share) : !!position && this.shouldScrollToCursor;
  }

  private isAnchorVisible({ x, ...line }: Anchor, share: number): boolean {
    const { scrollLeft, clientWidth } = this.host;
    if (this.scrollMode !== ScrollMode.horizontal) return this.isLineVisible(line, share);
    return (x >= scrollLeft + EDGE_MARGIN || !scrollLeft) && x <= scrollLeft + clientWidth * share;
  }

  private isLineVisible({ top, bottom }: VerticalSpan, share: number): boolean {
    const { scrollTop, scrollHeight, clientHeight } = this.host;
    // The last line can't always scroll to the upper edge.
    const distanceFromTop = Math.min(Math.max(0, top - EDGE_MARGIN), scrollHeight - clientHeight) - scrollTop;
    const availableHeight = Math.min(clientHeight - this.coveredHeight, clientHeight * share);
    // A line that is taller than the view is fine if its top is at the upper edge, give or take a rounding error.
    return (
      Math.abs(distanceFromTop) < 1 || (distanceFromTop > 0 && bottom + EDGE_MARGIN <= scrollTop + availableHeight)
    );
  }

  /** Returns the scroll position that shows a line. Prefers the top of the page, so that its title is visible, too. */
  private getScrollTop({ top, bottom }: VerticalSpan): number {
    const isVisibleWithoutScrolling = bottom + EDGE_MARGIN <= this.host.clientHeight - this.coveredHeight;
    return this.scrollMode === ScrollMode.page && isVisibleWithoutScrolling ? 0 : top - EDGE_MARGIN;
  }

  private scrollToAnchor(anchor: Anchor) {
    if (this.isAnchorVisible(anchor, SCROLL_THRESHOLD[this.scrollMode]!)) return;
    const { host, scrollMode } = this;
    const isEndlessLine = scrollMode === ScrollMode.horizontal;
    const left = isEndlessLine ? anchor.x - host.clientWidth / 4 : host.scrollLeft;
    const top = isEndlessLine ? host.scrollTop : this.getScrollTop(anchor);
    // Don't animate long distances, because pages on the way would be drawn and change their size. Hidden tabs can't
    // animate.
    const isShortDistance =
      Math.abs(left - host.scrollLeft) < host.clientWidth * 2 && Math.abs(top - host.scrollTop) < host.clientHeight * 2;
    host.scrollTo({ left, top, behavior: isShortDistance && !document.hidden ? 'smooth' : 'instant' });
  }

  private findPosition(quarter: number): MusicPosition | undefined {
    const page = findLastUpTo(this.barPages, 'quarter', quarter)?.page;
    if (!page) return undefined;
    const positions = this.positionsByPage.get(page);
    if (!positions && this.isComplete) void this.loadPage(page);
    const anchor = positions && findLastUpTo(positions.anchors, 'quarter', quarter);
    return { page, anchor: anchor && toSheetPosition(anchor, this.slots[page - 1]!) };
  }
}
