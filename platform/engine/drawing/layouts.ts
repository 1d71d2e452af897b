/**
 * Keeps the view in line with the layout that is wanted. At a score's beginning that takes two steps: the first page is
 * made from the first bars and shown, then the whole score is laid out behind it.
 */

import { coalesced } from '../coalesced';
import type { ScoreInfo } from '../score/scoreInfo';
import type { Layout } from './layout';
import type { CallNotation } from './notationClient';
import type { ScoreView } from './scoreView';
import { svgElement } from './svgElement';

interface LayoutListener {
  /** A page in a new layout is to be seen. */
  shown(): void;
  /** All pages are known, and where the notes stand on them. */
  settled(): void;
}

/** How far a layout has come. */
interface Progress {
  layout: Layout;
  stage: 'opening' | 'whole' | 'settled';
}

export class Layouts {
  private file?: Uint8Array;
  private progress?: Progress;
  /** What arrives for another score or an older layout is dropped. */
  private turn = 0;
  /** The whole score being laid out behind a first page. That can't be stopped, but a new wish needn't wait for it. */
  private behind?: Promise<void>;
  private stopWaiting = () => {};

  constructor(
    private readonly view: ScoreView,
    private readonly notation: CallNotation,
    private readonly wanted: () => Layout,
    private readonly listener: LayoutListener,
  ) {}

  get shown(): Layout | undefined {
    return this.progress?.layout;
  }

  clear() {
    this.turn++;
    this.file = this.progress = undefined;
    this.view.clear();
  }

  /**
   * Shows the first page of a score file, the quickest way, and reads all of it; `settle` does the rest. Gives nothing
   * when another score has come meanwhile.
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

  private readonly catchUp = coalesced(async () => {
    const { file } = this;
    // The wish may change with every step, and then the steps left for the old one are spared.
    while (this.progress && file && file === this.file) {
      const { progress } = this;
      const layout = this.wanted();
      if (JSON.stringify(progress.layout) !== JSON.stringify(layout)) {
        if (!(await this.showOpening(file, layout)) && file === this.file) await this.showWhole(layout);
        this.listener.shown();
      } else if (progress.stage === 'opening') {
        this.behind ??= this.showWhole(progress.layout).finally(() => (this.behind = undefined));
        await Promise.race([this.behind, new Promise<void>((resolve) => (this.stopWaiting = resolve))]);
      } else if (progress.stage === 'whole') {
        await this.view.complete();
        progress.stage = 'settled';
        if (file === this.file) this.listener.settled();
      } else return;
    }
  });

  /** Says whether there was one to show. */
  private async showOpening(file: Uint8Array, layout: Layout): Promise<boolean> {
    const { view } = this;
    const turn = ++this.turn;
    const opening = view.isAtBeginning ? await this.notation('opening', file, layout) : undefined;
    const picture = opening && (await svgElement(opening.svg));
    if (!picture || turn !== this.turn || !view.isAtBeginning) return false;
    view.show(opening, layout, 1, picture);
    this.progress = { layout, stage: 'opening' };
    return true;
  }

  private async showWhole(layout: Layout) {
    const { turn, view } = this;
    try {
      const pages = await this.notation('layout', layout);
      if (turn !== this.turn) return;
      const page = view.pageIn(pages.pages);
      const picture = await svgElement(await this.notation('svg', page));
      if (turn !== this.turn) return;
      view.show(pages, layout, page, picture);
      this.progress = { layout, stage: 'whole' };
    } catch (error) {
      if (turn === this.turn) throw error;
    }
  }
}
