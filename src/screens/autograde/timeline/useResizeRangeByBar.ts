import { useRef } from 'react';
import type { AutogradeSelectedRange } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';

/** Offset in seconds that is just enough to get past a bar line. */
export const secondsPastBarLine = 0.1;

/**
 * Returns a function that moves one end of the range by a bar. The engine extends any range to whole bars. So to extend
 * the range, the function sends a time just past the bar line. To shrink it, the function sends the middle of the next
 * bar, estimated from the average length of a bar. If that wasn't far enough, the next call goes further.
 */
export function useResizeRangeByBar(range?: AutogradeSelectedRange) {
  const lastResize = useRef({ rangeKey: '', removedBars: 0 });

  return function resizeByBar(side: 'start' | 'end', direction: -1 | 1) {
    if (!range) return;
    const { startSec, endSec, startIndex, endIndex } = range;
    const isShrinking = direction === (side === 'start' ? 1 : -1);
    const rangeKey = [side, startSec, endSec].join();
    const removedBars = rangeKey === lastResize.current.rangeKey ? lastResize.current.removedBars + 1 : 1.5;
    lastResize.current = { rangeKey: isShrinking ? rangeKey : '', removedBars };

    const removedSeconds = (removedBars * (endSec - startSec)) / (Math.abs(endIndex - startIndex) + 1);
    let [newStart, newEnd] = [startSec + secondsPastBarLine, endSec - secondsPastBarLine];
    if (side === 'start')
      newStart = isShrinking ? Math.min(newEnd, startSec + removedSeconds) : startSec - secondsPastBarLine;
    else newEnd = isShrinking ? Math.max(newStart, endSec - removedSeconds) : endSec + secondsPastBarLine;
    void rzn.sdk.setRangeSelectionFromSec(Math.max(0, newStart), newEnd);
  };
}
