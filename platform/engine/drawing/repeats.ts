const START = '<barline location="left"><repeat direction="forward"/></barline>';

/** A repeat whose start isn't marked begins where the last one ended. Verovio would go back to the first bar. */
export const withRepeatStarts = (xml: string) => xml.split('</part>').map(markStarts).join('</part>');

function markStarts(part: string): string {
  const bars = part.split(/(?=<measure[\s>])/);
  let [start, isMarked] = [0, true]; // the first bar needs no sign
  bars.forEach((bar, i) => {
    isMarked ||= bar.includes('direction="forward"');
    const isRepeated = bar.includes('direction="backward"');
    if (isRepeated && !isMarked && !/<ending\b[^<>]*type="start"/.test(bars[start]!))
      bars[start] = bars[start]!.replace('>', `>${START}`);
    if (isRepeated || /<ending\b[^<>]*type="(stop|discontinue)"/.test(bar)) [start, isMarked] = [i + 1, false];
  });
  return bars.join('');
}
