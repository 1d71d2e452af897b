/** Adds practice mode to a view: a selected range, marks for mistakes, and the user's take in place of a part. */

import { BarRegion } from '../drawing/barRegion';
import type { ScoreView } from '../drawing/scoreView';
import { engine } from '../engine';
import { findLastIndexUpTo } from '../sorted';
import { secToQuarter, getPassageTimes, type Timeline } from '../sound/timeline';
import type { SelectedRange, EmitViewEvent, ViewSettings } from '../viewEvents';
import { loadBackingTrack } from './backingTrack';
import type { Mark } from './grade';
import { MistakeMarks } from './mistakeMarks';

export class Practice {
  /** The part that was graded last, and its mistakes. They are marked again if the part reloads during the review. */
  static gradedPart?: { index?: number; marks: Mark[] };

  private readonly barRegion: BarRegion;
  private readonly mistakeMarks: MistakeMarks;
  private timeline?: Timeline;
  private isRangeSelectionOn = false;
  private range?: SelectedRange;
  /** Whether a take is being recorded. The selected range can't change then. */
  isRecording = false;
  /** The take that is being reviewed and the part that it replaces, as JSON. */
  private reviewedTakeJson?: string;

  constructor(
    view: ScoreView,
    private readonly emit: EmitViewEvent,
  ) {
    this.mistakeMarks = new MistakeMarks(view);
    this.barRegion = new BarRegion(view, (region) => {
      if (this.timeline) this.selectRange(...getPassageTimes(this.timeline, region));
    });
  }

  draw() {
    this.mistakeMarks.draw();
    this.barRegion.draw();
  }

  load(timeline: Timeline) {
    this.timeline = timeline;
    this.isRangeSelectionOn = false;
    this.range = this.reviewedTakeJson = undefined;
    this.barRegion.show();
    this.mistakeMarks.show([]);
  }

  applyProps({
    isEnabledRangeSelection = false,
    isActiveRangeSelection = false,
    rangeSelectionRegion,
    backingTrack,
  }: ViewSettings) {
    const isRangeSelectionOn = isEnabledRangeSelection && isActiveRangeSelection;
    const wasToggled = isRangeSelectionOn !== this.isRangeSelectionOn;
    this.isRangeSelectionOn = isRangeSelectionOn;
    if (!isRangeSelectionOn) {
      if (wasToggled) this.applyRange(undefined);
    } else if (rangeSelectionRegion) {
      // Don't report this range, because it comes from the app.
      if (JSON.stringify(rangeSelectionRegion) !== JSON.stringify(this.range)) this.applyRange(rangeSelectionRegion);
    } else if (wasToggled) this.selectRange(0, Infinity);
    this.review(backingTrack?.enabled ? backingTrack.data[0] : undefined);
  }

  /**
   * Selects a range in seconds, extended to whole bars. Always reports it, even if it's the same as before, so that the
   * app's handles snap to the bars.
   */
  selectRange(from: number, to: number) {
    // Select the range of the take again, so that the handle that was dragged moves back.
    if (this.isRecording && this.range) [from, to] = [this.range.startSec, this.range.endSec];
    const { bars, duration } = this.timeline ?? { bars: [], duration: 0 };
    const firstIndex = findLastIndexUpTo(bars, 'sec', from);
    // If `to` is on a bar line, the range ends with the bar before it.
    const lastIndex = Math.max(firstIndex, findLastIndexUpTo(bars, 'sec', to - 1e-3));
    if (!bars[firstIndex] || !bars[lastIndex]) return;
    const range = {
      startIndex: bars[firstIndex].index,
      endIndex: bars[lastIndex].index,
      startSec: bars[firstIndex].sec,
      endSec: bars[lastIndex + 1]?.sec ?? duration,
    };
    if (this.isRangeSelectionOn) this.applyRange(range);
    const { startIndex: startMeasureIdx, endIndex: endMeasureIdx, startSec, endSec } = range;
    this.emit('onRangeSelectionRegionChanged', { startMeasureIdx, endMeasureIdx, startSec, endSec });
  }

  /** Moves one end of the selected range by a bar, in playing order. At least one bar stays selected. */
  resizeRangeByBar(side: 'start' | 'end', direction: 1 | -1) {
    if (!this.timeline || !this.range) return;
    const { bars, duration } = this.timeline;
    const { startSec, endSec } = this.range;
    const firstIndex = findLastIndexUpTo(bars, 'sec', startSec);
    const lastIndex = findLastIndexUpTo(bars, 'sec', endSec - 1e-3);
    if (side === 'start') this.selectRange(bars[Math.min(firstIndex + direction, lastIndex)]?.sec ?? 0, endSec);
    else this.selectRange(startSec, bars[Math.max(lastIndex + direction, firstIndex) + 1]?.sec ?? duration);
  }

  /** Moves playback to the start of the selected range, where takes start. */
  goToRange() {
    if (this.range) engine.sound?.player.seek(this.range.startSec);
  }

  showMistakes(marks: Mark[]) {
    const { tempos = [] } = this.timeline ?? {};
    this.mistakeMarks.show(marks.map((mark) => ({ ...mark, quarter: secToQuarter(tempos, mark.startMiliSec) })));
  }

  private applyRange(range?: SelectedRange) {
    this.range = range;
    this.barRegion.show(
      range && { first: Math.min(range.startIndex, range.endIndex), last: Math.max(range.startIndex, range.endIndex) },
    );
    engine.sound?.player.setRange(range && [range.startSec, range.endSec]);
  }

  private review(take?: { trackIndex: number; uri: string }) {
    const takeJson = take && JSON.stringify(take);
    if (takeJson === this.reviewedTakeJson) return;
    this.reviewedTakeJson = takeJson;
    const { sound } = engine;
    sound?.player.setTrack();
    if (!take || !sound) return;
    if (take.trackIndex === Practice.gradedPart?.index) this.showMistakes(Practice.gradedPart.marks);
    loadBackingTrack(sound, take.trackIndex, take.uri).then(
      (track) => takeJson === this.reviewedTakeJson && sound.player.setTrack(track),
      (error) => console.warn('The take could not be opened.', error),
    );
  }
}
