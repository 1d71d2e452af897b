/**
 * Notation takes minutes for a few kilobytes that put everything into one bar, or ask for a million staves. What no real
 * score has is refused before it's tried.
 */
const MOST = { parts: 150, bars: 6000, signsInBar: 1500, signs: 200_000 };

const SIGN =
  /<(measure|part|score-part|note|direction|words|backup|forward|lyric|harmony|slur|credit|part-group)(?=[\s/>])/g;
const ENDLESS_NUMBER =
  /<(?:staves|staff-lines)\b[^<>]*>\s*\d{3}|<multiple-rest\b[^<>]*>\s*\d{4}|<repeat\b[^<>]*\btimes="\d{3}/;

export function refuseEndlessScore(xml: string) {
  let [parts, bars, signsInBar, signs] = [0, 0, 0, 0];
  for (const [, name] of xml.matchAll(SIGN)) {
    signs++;
    if (name === 'score-part') parts++;
    else if (name === 'part') bars = 0;
    else if (name === 'measure') [bars, signsInBar] = [bars + 1, 0];
    else signsInBar++;
    if (parts > MOST.parts || bars > MOST.bars || signsInBar > MOST.signsInBar || signs > MOST.signs)
      throw new Error('more than a score can hold');
  }
  if (ENDLESS_NUMBER.test(xml)) throw new Error('more than a score can hold');
}
