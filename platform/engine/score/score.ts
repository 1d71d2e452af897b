/** Reads a MusicXML document once. Both the sound and the drawing are made from the result. */

import { readScoreInfo, findKeySignatures, type ListedPart, getMeterAt, type ScoreInfo } from './scoreInfo';
import { checkScoreLimits } from './scoreLimits';
import { BarReader, type WrittenBar } from './writtenBars';
import { findAllAtPath, findChild, createXmlElement, parseXml, type XmlElement } from './xml';

export interface WrittenPart extends ListedPart {
  /** All parts have the same number of bars. */
  bars: WrittenBar[];
}

export interface Score {
  root: XmlElement;
  info: ScoreInfo;
  parts: WrittenPart[];
  /**
   * Length of each bar in quarters. Notes can make a bar longer than its time signature, but rests can't: an extra rest
   * in one part would delay all other parts.
   */
  barLengths: number[];
}

/** Bars that differ by less than this many quarters from a full bar are full. Tuplets can have rounded durations. */
const MAX_ROUNDING = 0.1;

/** Throws if the text isn't a valid score. For an excerpt, pass the key signatures of the whole score as `keys`. */
export function readScore(xml: string, keys = findKeySignatures(xml)): Score {
  const root = parseXml(xml);
  if (root.name !== 'score-partwise') throw new Error('not a score');
  checkScoreLimits(root);
  const listedParts = findListedParts(root);
  const barCount = Math.max(0, ...listedParts.map(({ measures }) => measures.length));
  if (!barCount) throw new Error('no bars in the score');

  const info = readScoreInfo(root, listedParts, keys);
  const fullLengths = Array.from({ length: barCount }, (_, i) => getMeterAt(info.meters, i).length);
  // Some programs give rests for the whole bar the length of a full bar, even in a pickup.
  const restLimits = fullLengths.map((fullLength, i) => (canBeIncomplete(listedParts, i) ? fullLength : Infinity));
  const parts = listedParts.map((part, id) => {
    const reader = new BarReader(`p${id}`, part.listEntry);
    return {
      ...part,
      bars: restLimits.map((restLimit, i) =>
        reader.read(part.measures[i] ?? createXmlElement('measure'), i, restLimit),
      ),
    };
  });
  const barLengths = fullLengths.map((fullLength, i) => {
    const bars = parts.map((part) => part.bars[i]!);
    const soundingLength = Math.max(...bars.map((bar) => bar.soundingLength));
    const writtenLength = Math.max(...bars.map(({ length }) => length));
    const length = Math.max(soundingLength, info.meters.length ? Math.min(writtenLength, fullLength) : writtenLength);
    return !length || Math.abs(length - fullLength) < MAX_ROUNDING ? fullLength : length;
  });
  return { root, info, parts, barLengths };
}

/**
 * Whether a bar can be shorter than its time signature on purpose: the first one, and those next to a repeat sign or
 * another special bar line. Elsewhere, the writer has only left out a rest.
 */
const canBeIncomplete = (parts: ListedPart[], barIndex: number) =>
  !barIndex ||
  parts.some(({ measures }) =>
    measures.slice(barIndex - 1, barIndex + 2).some((measure) => findChild(measure, 'barline')),
  );

/** Returns the parts in the order of the part list. Parts without an id are matched by position. */
function findListedParts(root: XmlElement): ListedPart[] {
  const partElements = findAllAtPath(root, 'part');
  const unmatchedElements = new Set(partElements);
  return findAllAtPath(root, 'part-list', 'score-part').flatMap((listEntry, index) => {
    const partElement = [...unmatchedElements].find((part) =>
      part.attributes['id'] ? part.attributes['id'] === listEntry.attributes['id'] : part === partElements[index],
    );
    return partElement && unmatchedElements.delete(partElement)
      ? { listEntry, measures: findAllAtPath(partElement, 'measure') }
      : [];
  });
}
