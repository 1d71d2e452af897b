/**
 * Keeps the view in line with the layout that is wanted. In a long score that takes two steps: the page in view is made
 * from the bars at its place and shown, then the whole score is laid out behind it.
 */

import { coalesceCalls } from '../coalesceCalls';
import type { ScoreInfo } from '../score/scoreInfo';
import type { Layout } from './layout';
import type { CallNotation } from './notationClient';
import { parseSvg } from './parseSvg';
import type { ScoreView } from './scoreView';

/** How far a layout has come. */
interface Progress {
  layout: Layout;
  stage: 'opening' | 'whole' | 'settled' | 'failed';
  pages: number;
  /** The whole score takes its time. */
  isSlow?: boolean;
  /** It's known which notes sound where on the page in view. */
  isUsable?: boolean;
}

export class Layouts {
  private file?: Uint8Array;
  private progress?: Progress;
  /** What arrives for another score or an older layout is dropped. */
  private turn = 0;
  /** The whole score being laid out behind a page. That can't be stopped, but a new wish needn't wait for it. */
  private behind?: Promise<void>;
  private stopWaiting = () => {};
  /** Told of the next step. */
  private readonly waiting: (() => void)[] = [];
  private isFollowing = false;

  constructor(
    private readonly view: ScoreView,
    private readonly notation: CallNotation,
    private readonly wanted: () => Layout,
    /** All pages are known, and where the notes stand on them. */
    private readonly onSettled: () => void,
  ) {
    view.onLeave = () => this.follow();
  }

  get shown(): Layout | undefined {
    return this.progress?.layout;
  }

  /** The next score will be opened at a bar. */
  clear(bar = 0) {
    this.turn++;
    this.file = this.progress = undefined;
    this.view.clear(bar);
  }

  /**
   * Shows a page of a score file, the quickest way, and reads all of it; `settle` does the rest. Gives nothing when another
   * score has come meanwhile.
   */
  async open(file: Uint8Array): Promise<ScoreInfo | undefined> {
    this.file = file;
    const layout = this.wanted();
    const isShown = await this.showOpening(file, layout);
    if (file !== this.file) return undefined;
    const info = await this.notation('read', file);
    if (!isShown && file === this.file) await this.showWhole(layout);
    return info;
  }

  /** Resolves when the wanted layout is all there. What hasn't changed costs nothing. */
  readonly settle = () => {
    this.stopWaiting();
    return this.catchUp();
  };

  /** Resolves when the page in view can be used in the wanted layout, though the others may not be there yet. */
  readonly ready = async () => {
    while (this.progress && !(this.isUpToDate && this.progress.isUsable)) {
      const step = new Promise<void>((resolve) => this.waiting.push(resolve));
      await Promise.race([this.settle(), step]);
    }
  };

  private get isUpToDate(): boolean {
    return JSON.stringify(this.progress?.layout) === JSON.stringify(this.wanted());
  }

  private readonly catchUp = coalesceCalls(async () => {
    const { file } = this;
    // The wish may change with every step, and then the steps left for the old one are spared.
    while (this.progress && file && file === this.file) {
      const { layout, stage, pages, isSlow, isUsable } = this.progress;
      if (!this.isUpToDate) {
        const wanted = this.wanted();
        this.turn++;
        if (!(await this.showOpening(file, wanted)) && file === this.file) await this.showWhole(wanted);
      } else if (stage === 'opening') {
        if (isSlow && !isUsable && (await this.showOpening(file, layout))) continue;
        this.behind ??= this.showBehind(layout).finally(() => (this.behind = undefined));
        await Promise.race([this.behind, new Promise<void>((resolve) => (this.stopWaiting = resolve))]);
      } else if (stage === 'whole') {
        await this.view.complete();
        if (file !== this.file) return;
        this.reach({ layout, stage: 'settled', pages, isUsable: true });
        this.onSettled();
      } else return;
    }
  });

  private reach(progress: Progress) {
    this.progress = progress;
    this.waiting.splice(0).forEach((resolve) => resolve());
  }

  /** The page at the reader's place, made from its bars alone. Says whether there was one to show. */
  private async showOpening(file: Uint8Array, layout: Layout): Promise<boolean> {
    const { progress, turn, view } = this;
    const before = progress?.layout === layout ? progress : undefined;
    const opening = await this.notation('opening', file, layout, view.firstBar, before?.pages);
    const picture = opening && (await parseSvg(opening.svg));
    if (!picture || turn !== this.turn || progress !== this.progress) return false;
    const [from, to] = opening.span;
    // Meanwhile the reader may have moved on.
    if (progress && (view.firstBar < from || view.firstBar >= to)) return this.showOpening(file, layout);
    view.show({ ...opening, picture, places: opening }, layout);
    const { pages, isSlow, barPages } = opening;
    this.reach({ layout, stage: before?.stage ?? 'opening', pages, isSlow, isUsable: isSlow && barPages.length > 0 });
    return true;
  }

  /** The reader leaves a page that stands alone. */
  private async follow() {
    const { file, isFollowing, progress } = this;
    if (!file || isFollowing || !progress?.isUsable) return;
    this.isFollowing = true;
    await this.showOpening(file, progress.layout).catch((error) =>
      console.warn('The next page could not be drawn.', error),
    );
    this.isFollowing = false;
  }

  /** Where the whole score is too much for the device, one page after the other can still be used. */
  private async showBehind(layout: Layout) {
    try {
      await this.showWhole(layout);
    } catch (error) {
      if (!this.progress?.isUsable) throw error;
      console.warn('The score could only be drawn page by page.', error);
      this.reach({ ...this.progress, stage: 'failed' });
    }
  }

  private async showWhole(layout: Layout) {
    const { turn, view } = this;
    try {
      const pages = await this.notation('layout', layout);
      if (turn !== this.turn) return;
      let page, places;
      do {
        page = await this.notation('pageOf', view.firstBar);
        places = await this.notation('page', page);
        // Meanwhile the reader may have moved on.
      } while (turn === this.turn && page !== (await this.notation('pageOf', view.firstBar)));
      const picture = await parseSvg(places.svg);
      if (turn !== this.turn) return;
      view.show({ ...pages, page, picture, places }, layout);
      this.reach({ layout, stage: 'whole', pages: pages.pages });
    } catch (error) {
      if (turn === this.turn) throw error;
    }
  }
}
