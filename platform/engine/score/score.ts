/** A MusicXML document, read once: what sounds and what is drawn are both made from this. */

import { readScoreInfo, findKeySignatures, type ListedPart, meterAt, type ScoreInfo } from './scoreInfo';
import { checkScoreLimits } from './scoreLimits';
import { BarReader, type WrittenBar } from './writtenBars';
import { findAll, element, parseXml, type XmlElement } from './xml';

export interface WrittenPart extends ListedPart {
  /** As many in every part. */
  bars: WrittenBar[];
}

export interface Score {
  root: XmlElement;
  info: ScoreInfo;
  parts: WrittenPart[];
  /**
   * Quarters of each bar: as far as notes sound in any part, whatever the time signature says. Rests count only up to
   * that: one too many in one part would stop all others.
   */
  barLengths: number[];
}

/** Throws when the text is anything but a score. `keys` are those of the whole, if this is only a part of it. */
export function readScore(xml: string, keys = findKeySignatures(xml)): Score {
  const root = parseXml(xml);
  if (root.name !== 'score-partwise') throw new Error('not a score');
  checkScoreLimits(root);
  const listed = listedParts(root);
  const count = Math.max(0, ...listed.map(({ measures }) => measures.length));
  if (!count) throw new Error('no bars in the score');

  const parts = listed.map((part, id) => {
    const reader = new BarReader(`p${id}`, part.head);
    return {
      ...part,
      bars: Array.from({ length: count }, (_, i) => reader.read(part.measures[i] ?? element('measure'), i)),
    };
  });
  const info = readScoreInfo(root, listed, keys);
  const barLengths = Array.from({ length: count }, (_, i) => {
    const bars = parts.map((part) => part.bars[i]!);
    const full = meterAt(info.meters, i).length;
    const sounding = Math.max(...bars.map((bar) => bar.sounding));
    const written = Math.max(...bars.map(({ length }) => length));
    return Math.max(sounding, info.meters.length ? Math.min(written, full) : written) || full;
  });
  return { root, info, parts, barLengths };
}

/** In the order of the list. A part that doesn't tell its id is the one at its place. */
function listedParts(root: XmlElement): ListedPart[] {
  const bodies = findAll(root, 'part');
  const unclaimed = new Set(bodies);
  return findAll(root, 'part-list', 'score-part').flatMap((head, place) => {
    const body = [...unclaimed].find((part) =>
      part.attributes['id'] ? part.attributes['id'] === head.attributes['id'] : part === bodies[place],
    );
    return body && unclaimed.delete(body) ? { head, measures: findAll(body, 'measure') } : [];
  });
}
