import { findAllAtPath, findChild, parseNumber, type XmlElement } from './xml';

/**
 * Limits that no real score reaches. Without them, a file of a few kilobytes could take minutes to draw, for example
 * with a million staves or with everything in one bar.
 */
const LIMITS = { parts: 150, bars: 6000, signsInBar: 1500, signs: 200_000 };
const SIGNS = new Set(['note', 'direction', 'words', 'backup', 'forward', 'harmony', 'slur', 'text']);
const MAX_VALUES = new Map([
  ['staves', 99],
  ['staff', 99],
  ['staff-lines', 99],
  ['multiple-rest', 999],
  ['repeat', 99],
]);

export function checkScoreLimits(root: XmlElement) {
  const parts = findAllAtPath(root, 'part');
  checkLimit(LIMITS.parts, parts.length);
  checkLimit(LIMITS.parts * 5, findAllAtPath(root, 'part-list')[0]?.children.length ?? 0);
  let signCount = 0;
  for (const { children: bars } of parts) {
    checkLimit(LIMITS.bars, bars.length);
    for (const bar of bars) {
      const barSignCount = countSigns(bar);
      checkLimit(LIMITS.signsInBar, barSignCount);
      checkLimit(LIMITS.signs, (signCount += barSignCount));
    }
  }
}

function countSigns(element: XmlElement): number {
  const { name, attributes, children, text } = element;
  const maxValue = MAX_VALUES.get(name);
  if (maxValue) checkLimit(maxValue, parseNumber(attributes['times'] ?? text) ?? 0);
  checkRequiredValues(element);
  // Long texts take as long to draw as several signs.
  let signCount = Number(SIGNS.has(name)) + Math.floor(text.length / 20);
  for (const child of children) signCount += countSigns(child);
  // A lyric counts once for each syllable.
  return name === 'lyric' ? Math.max(1, signCount) : signCount;
}

/** Rejects a part without staves and a time signature without a valid beat type, because they crash Verovio. */
function checkRequiredValues(element: XmlElement) {
  const hasInvalidValue = ['staves', 'beat-type'].includes(element.name) && !((parseNumber(element.text) ?? 0) >= 1);
  if (hasInvalidValue || (findChild(element, 'beats') && !findChild(element, 'beat-type')))
    throw new Error('less than a score must have');
}

/** Rejects a score with more than `max` of something. */
export function checkLimit(max: number, value: number) {
  if (value > max) throw new Error('more than a score can hold');
}
