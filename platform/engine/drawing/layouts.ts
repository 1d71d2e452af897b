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

/** Interval in ms at which new settings are noticed during a background layout. */
const CHECK_INTERVAL = 100;

/** The layouts of one score. Each score gets a new object, so that late results for an older one can't disturb it. */
export class Layouts {
  private file?: Uint8Array;
  private progress?: Progress;
  /** The newest layout, even if it isn't in view yet. Late results for an older one are dropped. */
  private latestLayout?: Layout;
  /**
   * Background layout of the whole score. It can't be stopped. If the settings change meanwhile, only the page in view
   * is redrawn at first.
   */
  private backgroundLayout?: Promise<void>;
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

  /** Drops all results that are still to come. */
  close() {
    this.latestLayout = this.progress = undefined;
  }

  /**
   * Shows a page of the score as soon as possible and reads the rest. `settle` lays out the other pages. Resolves to
   * undefined if the score was closed before this page was drawn.
   */
  async open(file: Uint8Array): Promise<ScoreInfo | undefined> {
    this.file = file;
    const layout = (this.latestLayout = this.getTargetLayout());
    const isPageShown = await this.showSinglePage(layout);
    if (!this.latestLayout) return undefined;
    const info = await this.notation('read', file);
    if (!isPageShown) await this.showFullScore(layout);
    return info;
  }

  /** Lays out the whole score with the latest settings, if that isn't done yet. */
  readonly settle = () => this.layOutWhile(({ stage }) => stage === 'singlePage');

  /** Resolves when the page in view can be used with the latest settings, even if other pages are missing. */
  readonly waitUntilReady = () => this.layOutWhile(({ isUsable }) => !isUsable);

  private async layOutWhile(isUnfinished: (progress: Progress) => boolean) {
    await this.catchUp();
    while (this.progress && isUnfinished(this.progress)) {
      this.backgroundLayout ??= this.layOutInBackground(this.progress.layout).finally(
        () => (this.backgroundLayout = undefined),
      );
      // Check again from time to time, because new settings can make the page usable long before the layout ends.
      await Promise.race([this.backgroundLayout, new Promise((resolve) => setTimeout(resolve, CHECK_INTERVAL))]);
      await this.catchUp();
    }
  }

  private get isUpToDate(): boolean {
    const { latestLayout, progress } = this;
    return progress?.layout === latestLayout && JSON.stringify(latestLayout) === JSON.stringify(this.getTargetLayout());
  }

  /** Shows the page in view with the latest settings. Only waits for a background layout if they make the score short. */
  private readonly catchUp = coalesceCalls(async () => {
    // The settings may change during any step.
    while (this.progress) {
      const { layout, stage, pageCount, isSlow, isUsable } = this.progress;
      if (!this.isUpToDate || (isSlow && !isUsable)) {
        const newLayout = (this.latestLayout = this.getTargetLayout());
        if (!(await this.showSinglePage(newLayout))) await this.showFullScore(newLayout);
      } else if (stage === 'whole') {
        this.view.complete();
        this.progress = { layout, stage: 'settled', pageCount, isUsable: true };
        this.onSettled();
      } else return;
    }
  });

  /**
   * Draws only the page in view, without laying out the whole score. Drops the page if another one has been shown
   * meanwhile. Resolves to false if laying out the whole score is just as fast.
   */
  private async showSinglePage(layout: Layout): Promise<boolean> {
    const { file, latestLayout, progress, view } = this;
    const layoutProgress = progress?.layout === layout ? progress : undefined;
    const singlePage = await this.notation('singlePage', file!, layout, view.firstBarIndex, layoutProgress?.pageCount);
    const picture = singlePage && (await parseSvg(singlePage.svg));
    if (!picture) return false;
    if (latestLayout !== this.latestLayout || progress !== this.progress) return true;
    const [from, to] = singlePage.span;
    // The user or playback may have moved on to another page in the meantime.
    if (progress && (view.firstBarIndex < from || view.firstBarIndex >= to)) return this.showSinglePage(layout);
    view.show({ ...singlePage, picture, positions: singlePage }, layout);
    const { pageCount, isSlow, barPages } = singlePage;
    this.progress = {
      layout,
      stage: layoutProgress?.stage ?? 'singlePage',
      pageCount,
      isSlow,
      isUsable: isSlow && barPages.length > 0,
    };
    return true;
  }

  /** Draws the page that the user or playback has moved on to. Only needed while the whole score isn't laid out. */
  private async loadCurrentPage() {
    const { isLoadingPage, progress } = this;
    if (isLoadingPage || !progress?.isUsable) return;
    this.isLoadingPage = true;
    await this.showSinglePage(progress.layout).catch((error) =>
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
      this.progress = { ...this.progress, stage: 'failed' };
    }
  }

  private async showFullScore(layout: Layout) {
    const { view } = this;
    const isOutdated = () => layout !== this.latestLayout;
    if (isOutdated()) return;
    try {
      const pages = await this.notation('layout', layout);
      if (isOutdated()) return;
      const findCurrentPage = () => findPageOfBar(pages.barPages, view.firstBarIndex, pages.pageCount);
      let page, drawnPage;
      do {
        page = findCurrentPage();
        drawnPage = await this.notation('page', page);
        // The user or playback may have moved on to another page in the meantime.
      } while (!isOutdated() && page !== findCurrentPage());
      const picture = await parseSvg(drawnPage.svg);
      if (isOutdated()) return;
      view.show({ ...pages, page, picture, positions: drawnPage }, layout);
      this.progress = { layout, stage: 'whole', pageCount: pages.pageCount };
    } catch (error) {
      if (!isOutdated()) throw error;
    }
  }
}
