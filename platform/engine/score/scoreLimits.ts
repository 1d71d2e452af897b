import { findAllAtPath, findChild, parseNumber, type XmlElement } from './xml';

/**
 * Limits that no real score reaches. Without them, a file of a few kilobytes could take minutes to draw, for example
 * with a million staves or with everything in one bar.
 */
const MOST = { parts: 150, bars: 6000, signsInBar: 1500, signs: 200_000 };
const SIGNS = new Set(['note', 'direction', 'words', 'backup', 'forward', 'lyric', 'harmony', 'slur']);
const HIGHEST = new Map([
  ['staves', 99],
  ['staff', 99],
  ['staff-lines', 99],
  ['multiple-rest', 999],
  ['repeat', 99],
]);

export function checkScoreLimits(root: XmlElement) {
  const parts = findAllAtPath(root, 'part');
  refuseOver(MOST.parts, parts.length);
  refuseOver(MOST.parts * 5, findAllAtPath(root, 'part-list')[0]?.children.length ?? 0);
  let signs = 0;
  for (const { children: bars } of parts) {
    refuseOver(MOST.bars, bars.length);
    for (const bar of bars) {
      const signsInBar = signsIn(bar);
      refuseOver(MOST.signsInBar, signsInBar);
      refuseOver(MOST.signs, (signs += signsInBar));
    }
  }
}

function signsIn(sign: XmlElement): number {
  const { name, attributes, children, text } = sign;
  const highest = HIGHEST.get(name);
  if (highest) refuseOver(highest, parseNumber(attributes['times'] ?? text) ?? 0);
  refuseNothing(sign);
  let signs = Number(SIGNS.has(name));
  for (const inner of children) signs += signsIn(inner);
  return signs;
}

/** Rejects a part without staves and a time signature without a valid beat type, because they crash Verovio. */
function refuseNothing(sign: XmlElement) {
  const isNone = ['staves', 'beat-type'].includes(sign.name) && !((parseNumber(sign.text) ?? 0) >= 1);
  if (isNone || (findChild(sign, 'beats') && !findChild(sign, 'beat-type')))
    throw new Error('less than a score must have');
}

function refuseOver(most: number, value: number) {
  if (value > most) throw new Error('more than a score can hold');
}
