import { useRef } from 'react';
import type { AutogradeSelectedRange } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import type { SliderDirection } from '@/ui';

/** Offset in seconds that is just enough to get past a bar line. */
export const secondsPastBarLine = 0.1;

/**
 * Returns a function that moves one end of the range by a bar. The engine extends any range to whole bars. So to extend
 * the range, the function sends a time just past the bar line. To shrink it, the function sends the middle of the next
 * bar, estimated from the average length of a bar. If that wasn't far enough, the next call goes further.
 */
export function useResizeRangeByBar(range?: AutogradeSelectedRange) {
  const lastInwards = useRef({ from: '', bars: 0 });

  return function step(side: 'start' | 'end', direction: SliderDirection) {
    if (!range) return;
    const { startSec, endSec, startIndex, endIndex } = range;
    const isInwards = direction === (side === 'start' ? 1 : -1);
    const from = [side, startSec, endSec].join();
    const bars = from === lastInwards.current.from ? lastInwards.current.bars + 1 : 1.5;
    lastInwards.current = { from: isInwards ? from : '', bars };

    const reach = (bars * (endSec - startSec)) / (Math.abs(endIndex - startIndex) + 1);
    let [start, end] = [startSec + secondsPastBarLine, endSec - secondsPastBarLine];
    if (side === 'start') start = isInwards ? Math.min(end, startSec + reach) : startSec - secondsPastBarLine;
    else end = isInwards ? Math.max(start, endSec - reach) : endSec + secondsPastBarLine;
    void rzn.sdk.setRangeSelectionFromSec(Math.max(0, start), end);
  };
}
