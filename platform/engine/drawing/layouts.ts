/**
 * Updates the view when the layout changes. For a long score, only the page in view is drawn at first. Then the whole
 * score is laid out in the background.
 */

import { coalesceCalls } from '../coalesceCalls';
import type { ScoreInfo } from '../score/scoreInfo';
import type { Layout } from './layout';
import type { CallNotation } from './notationClient';
import { parseSvg } from './parseSvg';
import type { ScoreView } from './scoreView';
import { findPageOfBar } from './sheetPositions';

/** The layout in view, and how much of it is done. */
interface Progress {
  layout: Layout;
  stage: 'singlePage' | 'whole' | 'settled' | 'failed';
  pageCount: number;
  /** Whether laying out the whole score is slow. */
  isSlow?: boolean;
  /** Whether the page in view is ready for playing and turning pages, which need the times of its notes. */
  isUsable?: boolean;
}

export class Layouts {
  private file?: Uint8Array;
  private progress?: Progress;
  /** Counts scores and layouts, so that late results for an older one can be dropped. */
  private layoutNumber = 0;
  /**
   * Background layout of the whole score. It can't be stopped. If the settings change meanwhile, only the page in view
   * is redrawn at first.
   */
  private backgroundLayout?: Promise<void>;
  private stopWaiting = () => {};
  /** Functions to call once, when the layout next makes progress. */
  private readonly progressListeners: (() => void)[] = [];
  private isLoadingPage = false;

  constructor(
    private readonly view: ScoreView,
    private readonly notation: CallNotation,
    private readonly getTargetLayout: () => Layout,
    /** Called when the layout is complete and it's known which bars are on which page. */
    private readonly onSettled: () => void,
  ) {
    view.onMissingPage = () => this.loadCurrentPage();
  }

  get shown(): Layout | undefined {
    return this.progress?.layout;
  }

  /** Removes the score. The next one opens at `barIndex`. */
  clear(barIndex = 0) {
    this.layoutNumber++;
    this.file = this.progress = undefined;
    this.view.clear(barIndex);
  }

  /**
   * Shows a page of the score as soon as possible and reads the rest. `settle` lays out the other pages. Resolves to
   * undefined if the score was closed or replaced before this page was drawn.
   */
  async open(file: Uint8Array): Promise<ScoreInfo | undefined> {
    this.file = file;
    const layout = this.getTargetLayout();
    const isPageShown = await this.showSinglePage(file, layout);
    if (file !== this.file) return undefined;
    const info = await this.notation('read', file);
    if (!isPageShown && file === this.file) await this.showFullScore(layout);
    return info;
  }

  /** Lays out the whole score with the latest settings, if that isn't done yet. */
  readonly settle = () => {
    this.stopWaiting();
    return this.catchUp();
  };

  /** Resolves when the page in view can be used with the latest settings, even if other pages are missing. */
  readonly waitUntilReady = async () => {
    while (this.progress && !(this.isUpToDate && this.progress.isUsable)) {
      const progressPromise = new Promise<void>((resolve) => this.progressListeners.push(resolve));
      await Promise.race([this.settle(), progressPromise]);
    }
  };

  private get isUpToDate(): boolean {
    return JSON.stringify(this.progress?.layout) === JSON.stringify(this.getTargetLayout());
  }

  private readonly catchUp = coalesceCalls(async () => {
    const { file } = this;
    // The settings may change during any step. Then the remaining steps for the old settings are skipped.
    while (this.progress && file && file === this.file) {
      const { layout, stage, pageCount, isSlow, isUsable } = this.progress;
      if (!this.isUpToDate) {
        const targetLayout = this.getTargetLayout();
        this.layoutNumber++;
        if (!(await this.showSinglePage(file, targetLayout)) && file === this.file)
          await this.showFullScore(targetLayout);
      } else if (stage === 'singlePage') {
        if (isSlow && !isUsable && (await this.showSinglePage(file, layout))) continue;
        // If the score has closed meanwhile, a layout would freeze the app: `waitUntilReady` would wait for it forever.
        if (file !== this.file) return;
        this.backgroundLayout ??= this.layOutInBackground(layout).finally(() => (this.backgroundLayout = undefined));
        await Promise.race([this.backgroundLayout, new Promise<void>((resolve) => (this.stopWaiting = resolve))]);
      } else if (stage === 'whole') {
        this.view.complete();
        this.setProgress({ layout, stage: 'settled', pageCount, isUsable: true });
        this.onSettled();
      } else return;
    }
  });

  private setProgress(progress: Progress) {
    this.progress = progress;
    this.progressListeners.splice(0).forEach((resolve) => resolve());
  }

  /** Draws only the page in view, without laying out the whole score. Resolves to true if it showed the page. */
  private async showSinglePage(file: Uint8Array, layout: Layout): Promise<boolean> {
    const { progress, layoutNumber, view } = this;
    const layoutProgress = progress?.layout === layout ? progress : undefined;
    const singlePage = await this.notation('singlePage', file, layout, view.firstBarIndex, layoutProgress?.pageCount);
    const picture = singlePage && (await parseSvg(singlePage.svg));
    if (!picture || layoutNumber !== this.layoutNumber || progress !== this.progress) return false;
    const [from, to] = singlePage.span;
    // The user or playback may have moved on to another page in the meantime.
    if (progress && (view.firstBarIndex < from || view.firstBarIndex >= to)) return this.showSinglePage(file, layout);
    view.show({ ...singlePage, picture, positions: singlePage }, layout);
    const { pageCount, isSlow, barPages } = singlePage;
    this.setProgress({
      layout,
      stage: layoutProgress?.stage ?? 'singlePage',
      pageCount,
      isSlow,
      isUsable: isSlow && barPages.length > 0,
    });
    return true;
  }

  /** Draws the page that the user or playback has moved on to. Only needed while the whole score isn't laid out. */
  private async loadCurrentPage() {
    const { file, isLoadingPage, progress } = this;
    if (!file || isLoadingPage || !progress?.isUsable) return;
    this.isLoadingPage = true;
    await this.showSinglePage(file, progress.layout).catch((error) =>
      console.warn('The next page could not be drawn.', error),
    );
    this.isLoadingPage = false;
  }

  /** Lays out the whole score in the background. If that fails, the score can still be used page by page. */
  private async layOutInBackground(layout: Layout) {
    try {
      await this.showFullScore(layout);
    } catch (error) {
      if (!this.progress?.isUsable) throw error;
      console.warn('The score could only be drawn page by page.', error);
      this.setProgress({ ...this.progress, stage: 'failed' });
    }
  }

  private async showFullScore(layout: Layout) {
    const { layoutNumber, view } = this;
    try {
      const pages = await this.notation('layout', layout);
      if (layoutNumber !== this.layoutNumber) return;
      const findCurrentPage = () => findPageOfBar(pages.barPages, view.firstBarIndex, pages.pageCount);
      let page, drawnPage;
      do {
        page = findCurrentPage();
        drawnPage = await this.notation('page', page);
        // The user or playback may have moved on to another page in the meantime.
      } while (layoutNumber === this.layoutNumber && page !== findCurrentPage());
      const picture = await parseSvg(drawnPage.svg);
      if (layoutNumber !== this.layoutNumber) return;
      view.show({ ...pages, page, picture, positions: drawnPage }, layout);
      this.setProgress({ layout, stage: 'whole', pageCount: pages.pageCount });
    } catch (error) {
      if (layoutNumber === this.layoutNumber) throw error;
    }
  }
}
