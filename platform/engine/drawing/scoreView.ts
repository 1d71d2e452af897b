/**
 * Displays a score: draws pages when they come into view, turns and scrolls them, shows the cursor, and finds the note
 * or bar at a point.
 */

import './scoreView.css';
import { getDeviceText } from '../../texts';
import { findLastUpTo } from '../sorted';
import { type Layout, type Pages, ScrollMode } from './layout';
import type { BarPage } from './notation';
import type { CallNotation } from './notationClient';
import type { Anchor, Band, DrawnBar, Places } from './notePositions';
import { parseSvg } from './parseSvg';
import { findBarOnAdjacentPage, toSheetPosition, findNearestPlace } from './sheetPositions';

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
  places: Places;
  /** Only set for a page that is shown alone, while the whole score is still being laid out. */
  barPages?: BarPage[];
}

/** Distance in px between a line of music and the edge of the view, after scrolling to the line. */
const EDGE = 20;
/**
 * How far the music can get before the view scrolls, as a share of the view's width or height. The rest of the view
 * shows the next notes. Pages use the whole height, and so only scroll if they have to.
 */
const COMFORT: Record<number, number> = {
  [ScrollMode.horizontal]: 0.7,
  [ScrollMode.vertical]: 0.6,
  [ScrollMode.page]: 1,
};

/** Where a moment of the music is shown: its page and, once that page is drawn, its position. */
interface Sounding {
  page: number;
  at?: Anchor;
}

const element = (className: string) => Object.assign(document.createElement('div'), { className });

export class ScoreView {
  /** Container for marks on top of the score. New layouts don't replace it. */
  readonly overlay = element('score-overlay');
  /** Called after a page has been drawn, or after the view has turned to another page. */
  onDraw = () => {};
  /**
   * Called when the user or playback moves to another page before the whole score is laid out. `firstBar` is then the
   * bar to show.
   */
  onLeave = async () => {};

  private readonly sheet = element('score-sheet');
  private readonly cursor = element('score-cursor');
  /** One element for each page, or for each stretch of an endless line. */
  private slots: HTMLElement[] = [];
  private drawn = new Map<number, Places | undefined>(); // undefined while a page is loading
  private barPages: BarPage[] = [];
  private isComplete = false;
  private mode: number = ScrollMode.page;
  /** The page in view, from 1. */
  private page = 1;
  private told?: PageNumber;
  /** Counts layouts, so that late results for an older one can be dropped. */
  private layoutNumber = 0;
  private quarter?: number;
  /** Bar to show, and the view's position after scrolling to it. Once the view has moved, the bar no longer counts. */
  private place: { bar: number; at?: string } = { bar: 0 };
  private isCursorDue = false;
  /** Whether the view follows the music. False once the user has turned or scrolled away from it. */
  private isWithMusic = true;
  /** Whether the notes may have moved since the last call of `follow`, for example because of a new layout. */
  private isMoved = false;
  private isCursorShown = true;
  private lastSize = { width: 0, height: 0 };
  private covered = 0;

  constructor(
    readonly host: HTMLElement,
    private readonly notation: CallNotation,
    private readonly onPage: (page: PageNumber) => void,
  ) {
    host.classList.add('score-view');
    // The view can be focused and scrolled by keyboard. Taps don't focus it, because the next key from a page-turning
    // pedal would then show a focus ring.
    Object.assign(host, { tabIndex: 0, role: 'group', ariaLabel: getDeviceText('device.sheet_music') });
    host.addEventListener('focus', () => host.matches(':focus-visible') || host.blur());
    this.sheet.append(this.overlay);
    host.replaceChildren(this.sheet);
    host.addEventListener('scroll', () => this.fill());
  }

  /** Returns the size of the view, or its last known size while it's hidden behind another screen. */
  size() {
    const { clientWidth: width, clientHeight: height } = this.host;
    if (width && height) this.lastSize = { width, height };
    return this.lastSize;
  }

  /** Removes the score. The next one opens at `bar`. */
  clear(bar = 0) {
    this.layoutNumber++;
    this.page = 1;
    this.slots = [];
    this.barPages = [];
    this.isComplete = false;
    this.drawn.clear();
    this.quarter = undefined;
    this.setPages();
    this.place = { bar };
  }

  /** Scales the sheet during a pinch. The next layout resets the scale. */
  zoom(factor: number) {
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = this.host;
    this.sheet.style.transformOrigin = `${scrollLeft + clientWidth / 2}px ${scrollTop + clientHeight / 2}px`;
    this.sheet.style.transform = `scale(${factor})`;
  }

  /** Index of the first bar in view. A new layout doesn't change it, even if its page starts with an earlier bar. */
  get firstBar(): number {
    if (!this.place.at || this.place.at === this.whereabouts) return this.place.bar;
    const { scrollLeft, scrollTop } = this.host;
    const inView = this.bars().filter(({ left, top }) => left >= scrollLeft && top >= scrollTop);
    const bars = inView.length ? inView : this.barPages.filter(({ page }) => page === this.page);
    return bars.length ? Math.min(...bars.map(({ index }) => index)) : this.place.bar;
  }

  /** Starts a new layout with empty pages, and draws the one in view. */
  show({ pages, widths, page, picture, places, barPages = [] }: PageInView, layout: Layout) {
    const bar = this.firstBar;
    this.layoutNumber++;
    this.barPages = barPages;
    this.isComplete = false;
    this.drawn = new Map([[page, places]]);
    this.page = page;
    this.mode = layout.scrollMode;
    this.isMoved = true;
    this.host.dataset['mode'] = String(this.mode);
    this.slots = Array.from({ length: pages }, () => document.createElement('div'));
    this.slots.forEach((slot, i) => {
      if (this.mode === ScrollMode.page) slot.hidden = i + 1 !== page;
      if (this.mode === ScrollMode.vertical) slot.style.minHeight = `${layout.height * 0.8}px`;
      if (this.mode === ScrollMode.horizontal) slot.style.width = `${widths?.[i] ?? places.width}px`;
    });
    // A notehead is about half as wide as the note size, and the cursor a bit wider.
    this.cursor.style.width = `${layout.noteSize * 0.8}px`;
    this.cursor.style.marginLeft = `${layout.noteSize * -0.12}px`;
    this.cursor.hidden = true;
    this.sheet.style.transform = '';
    this.setPages(this.cursor, ...this.slots);
    this.draw(page, picture);
    this.scrollToBar(bar, places);
    if (this.quarter !== undefined) this.placeCursor(this.quarter, false);
    this.onDraw();
  }

  /** Finishes a layout: loads which bar is on which page. From here on, all pages can be drawn. */
  async complete() {
    const { layoutNumber } = this;
    const barPages = await this.notation('barPages');
    if (layoutNumber !== this.layoutNumber) return;
    this.barPages = barPages;
    this.isComplete = true;
    this.fill();
  }

  /** Turns `step` pages forward, or back if it's negative. In an endless line, a page is what fits into the view. */
  async turn(step: number) {
    if (this.mode === ScrollMode.horizontal) this.host.scrollLeft += step * this.host.clientWidth;
    else if (!this.isComplete) await this.leaveFor(findBarOnAdjacentPage(this.barPages, step));
    else this.goTo(Math.max(1, Math.min(this.slots.length, this.page + step)));
    this.isWithMusic = this.isCursorDue = false;
    this.tellPage();
  }

  get pageNumber(): PageNumber {
    const { scrollLeft, scrollWidth, clientWidth } = this.host;
    if (this.mode !== ScrollMode.horizontal) return { total: this.slots.length, current: this.page };
    return { total: Math.ceil(scrollWidth / clientWidth), current: Math.ceil((scrollLeft + 1) / clientWidth) };
  }

  tellPage() {
    this.onPage((this.told = this.pageNumber));
  }

  tellChangedPage() {
    const { total, current } = this.pageNumber;
    if (total !== this.told?.total || current !== this.told.current) this.tellPage();
  }

  showCursor(isShown: boolean) {
    this.isCursorShown = isShown;
    if (this.quarter !== undefined) this.placeCursor(this.quarter, false);
  }

  /** Sets the height of the area under the controls, and pads the sheet by it, so that its last line can be seen. */
  setCovered(height: number) {
    if (height !== this.covered) this.isMoved = true;
    this.covered = height;
    this.host.style.setProperty('--covered', `${height}px`);
  }

  /**
   * Moves the cursor and keeps the music in view. If the user has turned or scrolled elsewhere, the view stays there
   * until the music has passed that place or moves to a page that isn't on the way there.
   */
  follow(quarter: number) {
    const [before, now] = [this.find(this.quarter ?? quarter), this.find(quarter)];
    const leaves = (share: number) => this.isInView(before, share) && !this.isInView(now, share);
    const isKept = this.isMoved && this.isWithMusic;
    const goes = isKept || leaves(COMFORT[this.mode]!) || leaves(1) || this.turnsPage(quarter);
    this.isMoved = false;
    this.placeCursor(quarter, goes);
    this.isWithMusic = goes || this.isInView(now, 1);
  }

  /** Moves the cursor. If `follow` is true, the view moves with it, which is usually unwanted after a mere redraw. */
  placeCursor(quarter: number, follow = true) {
    this.quarter = quarter;
    if (follow) this.isWithMusic = true;
    const place = this.find(quarter);
    if (!place) {
      this.cursor.hidden = true;
      const bar = findLastUpTo(this.barPages, 'quarter', quarter);
      if (follow && bar) void this.leaveFor(bar.index);
      return;
    }
    if (this.mode === ScrollMode.page && place.page !== this.page) {
      this.cursor.hidden = true;
      if (!follow) return;
      this.goTo(place.page);
      this.tellPage();
    }
    this.isCursorDue = !place.at && (follow || this.isCursorDue); // scroll to it once the page is drawn
    if (!place.at) return;
    const { x, top, bottom } = place.at;
    this.cursor.hidden = !this.isCursorShown;
    this.cursor.style.transform = `translate(${x}px,${top - 8}px)`;
    this.cursor.style.height = `${bottom - top + 16}px`;
    if (follow) this.scrollTo(place.at);
  }

  /** Returns the time of the note nearest to a point in the view, in quarters. Prefers notes on the same line. */
  quarterAt(x: number, y: number): number | undefined {
    return findNearestPlace(this.anchors(), this.toSheet(x, y), (anchor, left) => Math.abs(anchor.x - left))?.quarter;
  }

  /** Returns the positions of the drawn notes and rests, in px of the sheet. */
  anchors(): Anchor[] {
    return this.visiblePlaces().flatMap(({ slot, places }) =>
      places.anchors.map((anchor) => toSheetPosition(anchor, slot)),
    );
  }

  /** Returns the positions of the drawn bars, in px of the sheet. */
  bars(): DrawnBar[] {
    return this.visiblePlaces().flatMap(({ slot, places }) =>
      places.bars.map((bar) => ({
        ...toSheetPosition(bar, slot),
        left: bar.left + slot.offsetLeft,
        right: bar.right + slot.offsetLeft,
      })),
    );
  }

  /** Returns the index of the bar nearest to a point in the view. */
  barAt(x: number, y: number): number | undefined {
    return findNearestPlace(this.bars(), this.toSheet(x, y), (bar, left) =>
      Math.max(bar.left - left, left - bar.right, 0),
    )?.index;
  }

  /** Replaces the pages. The overlay stays attached, so that a mark being dragged doesn't slip from the finger. */
  private setPages(...pages: HTMLElement[]) {
    while (this.overlay.previousSibling) this.overlay.previousSibling.remove();
    this.overlay.before(...pages);
  }

  private goTo(page: number) {
    if (page === this.page) return;
    this.page = page;
    if (this.mode === ScrollMode.page) this.slots.forEach((slot, i) => (slot.hidden = i + 1 !== page));
    this.endPage();
    this.host.scrollTo({ top: this.slots[page - 1]!.offsetTop, left: this.slots[page - 1]!.offsetLeft });
    this.fill();
    if (this.quarter !== undefined) this.placeCursor(this.quarter, false);
    this.onDraw();
  }

  private leaveFor(bar: number): Promise<void> {
    this.place = { bar };
    return this.onLeave();
  }

  /** The page and scroll position, to detect whether the view has moved. */
  private get whereabouts(): string {
    const { scrollLeft, scrollTop } = this.host;
    return this.mode === ScrollMode.page ? `page ${this.page} ${scrollTop}` : `${scrollLeft} ${scrollTop}`;
  }

  private scrollToBar(bar: number, { bars }: Places) {
    const { host, mode } = this;
    const { offsetLeft, offsetTop } = this.slots[this.page - 1]!;
    const { left, top, bottom } = (bar && findLastUpTo(bars, 'index', bar)) || { left: EDGE, top: EDGE, bottom: EDGE };
    if (mode === ScrollMode.horizontal) host.scrollLeft = offsetLeft + left - EDGE;
    if (mode === ScrollMode.vertical) host.scrollTop = offsetTop + top - EDGE;
    // A page that already shows the bar doesn't move.
    if (mode === ScrollMode.page && !this.isHighEnough({ top, bottom: top }, 1))
      host.scrollTop = this.topFor({ top, bottom });
    this.place = { bar, at: this.whereabouts };
  }

  private toSheet(x: number, y: number) {
    return { x: x + this.host.scrollLeft, y: y + this.host.scrollTop };
  }

  private visiblePlaces() {
    return [...this.drawn].flatMap(([page, places]) => {
      const slot = this.slots[page - 1];
      return places && slot && !slot.hidden ? { slot, places } : [];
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
    const guess = this.mode === ScrollMode.horizontal ? slot.offsetWidth : 0;
    slot.replaceChildren(picture);
    slot.style.minHeight = slot.style.width = '';
    if (page === this.page) this.endPage();
    // If a stretch before the view changes its width, scroll by the difference to keep the same notes in view.
    if (guess && slot.offsetLeft + guess <= this.host.scrollLeft) this.host.scrollLeft += slot.offsetWidth - guess;
  }

  /** Ends the page right below its notes, so that it only scrolls if the controls cover some of them. */
  private endPage() {
    const slot = this.slots[this.page - 1]!;
    const notes = slot.querySelector('.page-margin')?.getBoundingClientRect();
    if (this.mode === ScrollMode.page && notes?.height)
      slot.style.height = `${notes.bottom - slot.getBoundingClientRect().top + EDGE}px`;
  }

  private async need(page: number) {
    if (page < 1 || page > this.slots.length || this.drawn.has(page)) return;
    const { layoutNumber } = this;
    this.drawn.set(page, undefined);
    const { svg, ...places } = await this.notation('page', page);
    const picture = await parseSvg(svg);
    if (layoutNumber !== this.layoutNumber) return;
    this.draw(page, picture);
    this.drawn.set(page, places);
    if (this.quarter !== undefined) this.placeCursor(this.quarter, this.isCursorDue);
    this.onDraw();
  }

  /** Draws what is in view and what comes next. */
  private fill() {
    if (!this.isComplete) return;
    if (this.mode === ScrollMode.page) {
      void this.need(this.page).then(() => this.need(this.page + 1));
      return;
    }
    const { scrollTop: top, clientHeight: height, scrollLeft: left, clientWidth: width } = this.host;
    this.slots.forEach((slot, i) => {
      const isNear =
        this.mode === ScrollMode.vertical
          ? slot.offsetTop < top + height * 2 && slot.offsetTop + slot.offsetHeight > top - height
          : slot.offsetLeft < left + width * 2 && slot.offsetLeft + slot.offsetWidth > left - width;
      if (isNear) void this.need(i + 1);
    });
    this.page =
      this.slots.findIndex(
        (slot) => slot.offsetTop + slot.offsetHeight > top + 1 && slot.offsetLeft + slot.offsetWidth > left + 1,
      ) + 1;
    this.tellChangedPage();
  }

  /** Whether playback moves to another page. If the user has turned ahead, the pages on the way there don't count. */
  private turnsPage(quarter: number): boolean {
    const [before, now] = [this.quarter ?? quarter, quarter].map((at) => findLastUpTo(this.barPages, 'quarter', at));
    if (!before || !now) return false;
    const isOnTheWay = before.index <= now.index && now.index < this.firstBar;
    // If the page of a bar isn't known yet, the bar counts as a page of its own.
    const pageOf = ({ page, index }: BarPage) => page || -index;
    return pageOf(before) !== pageOf(now) && !isOnTheWay;
  }

  private isInView(place: Sounding | undefined, share: number): boolean {
    if (this.mode === ScrollMode.page && place?.page !== this.page) return false;
    return place?.at ? this.fits(place.at, share) : !!place && this.isCursorDue;
  }

  private fits({ x, ...line }: Anchor, share: number): boolean {
    const { scrollLeft, clientWidth } = this.host;
    if (this.mode !== ScrollMode.horizontal) return this.isHighEnough(line, share);
    return (x >= scrollLeft + EDGE || !scrollLeft) && x <= scrollLeft + clientWidth * share;
  }

  private isHighEnough({ top, bottom }: Band, share: number): boolean {
    const { scrollTop, scrollHeight, clientHeight } = this.host;
    // The last line can't always scroll to the upper edge.
    const above = Math.min(Math.max(0, top - EDGE), scrollHeight - clientHeight) - scrollTop;
    const free = Math.min(clientHeight - this.covered, clientHeight * share);
    // A line that is taller than the view is fine if its top is at the upper edge, give or take a rounding error.
    return Math.abs(above) < 1 || (above > 0 && bottom + EDGE <= scrollTop + free);
  }

  /** Returns the scroll position that shows a line. Prefers the top of the page, so that its title is visible, too. */
  private topFor({ top, bottom }: Band): number {
    const isSeenFromTop = bottom + EDGE <= this.host.clientHeight - this.covered;
    return this.mode === ScrollMode.page && isSeenFromTop ? 0 : top - EDGE;
  }

  private scrollTo(at: Anchor) {
    if (this.fits(at, COMFORT[this.mode]!)) return;
    const { host, mode } = this;
    const isOneLine = mode === ScrollMode.horizontal;
    const left = isOneLine ? at.x - host.clientWidth / 4 : 0;
    // Don't animate long distances, because stretches on the way would be drawn and change their width. Hidden tabs
    // can't animate.
    const isNear = Math.abs(left - host.scrollLeft) < host.clientWidth * 2;
    const behavior = isNear && !document.hidden ? 'smooth' : 'instant';
    host.scrollTo(isOneLine ? { left, behavior } : { top: this.topFor(at), behavior });
  }

  private find(quarter: number): Sounding | undefined {
    const page = findLastUpTo(this.barPages, 'quarter', quarter)?.page;
    if (!page) return undefined;
    const places = this.drawn.get(page);
    if (!places && this.isComplete) void this.need(page);
    const anchor = places && findLastUpTo(places.anchors, 'quarter', quarter);
    return { page, at: anchor && toSheetPosition(anchor, this.slots[page - 1]!) };
  }
}
