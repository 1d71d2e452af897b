/**
 * Keeps the view in line with the layout that is wanted. At a score's beginning that takes two steps: the first page is
 * made from the first bars and shown, then the whole score is laid out behind it.
 */

import { coalesced } from '../coalesced';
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
  private progress?: Progress;
  /** What arrives for another score is dropped. */
  private scores = 0;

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
    this.scores++;
    this.progress = undefined;
    this.view.clear();
  }

  /** Shows a page in the wanted layout, the quickest way. `settle` does the rest. */
  async show(): Promise<void> {
    const { scores, view } = this;
    const layout = this.wanted();
    const opening = view.isAtBeginning ? await this.notation('opening', layout) : undefined;
    const picture = opening && (await svgElement(opening.svg));
    if (scores !== this.scores) return;
    if (!picture || !view.isAtBeginning) return this.showWhole(layout);
    view.show(opening, layout, 1, picture);
    this.progress = { layout, stage: 'opening' };
  }

  /** Resolves when the wanted layout is all there. What hasn't changed costs nothing. */
  readonly settle = coalesced(async () => {
    const { scores } = this;
    // The wish may change with every step, and then the steps left for the old one are spared.
    while (this.progress && scores === this.scores) {
      const { progress } = this;
      if (JSON.stringify(progress.layout) !== JSON.stringify(this.wanted())) {
        await this.show();
        this.listener.shown();
      } else if (progress.stage === 'opening') await this.showWhole(progress.layout);
      else if (progress.stage === 'whole') {
        await this.view.complete();
        progress.stage = 'settled';
        if (scores === this.scores) this.listener.settled();
      } else return;
    }
  });

  private async showWhole(layout: Layout) {
    const { scores, view } = this;
    const pages = await this.notation('layout', layout);
    if (scores !== this.scores) return;
    const page = view.pageIn(pages.pages);
    const picture = await svgElement(await this.notation('svg', page));
    if (scores !== this.scores) return;
    view.show(pages, layout, page, picture);
    this.progress = { layout, stage: 'whole' };
  }
}
