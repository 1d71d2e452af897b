/** Reads a MusicXML document once. Both the sound and the drawing are made from the result. */

import { readScoreInfo, findKeySignatures, getMeterAt, type ScoreInfo } from './scoreInfo';
import { checkScoreLimits } from './scoreLimits';
import { BarReader, type WrittenPart } from './writtenBars';
import { findAllAtPath, createXmlElement, parseXml, type XmlElement } from './xml';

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

/** Returns the parts with these ids. If no such part exists, all parts are visible. */
export function getVisibleParts({ parts }: Score, ids: number[]): WrittenPart[] {
  const visible = parts.filter((_, id) => ids.includes(id));
  return visible.length ? visible : parts;
}

/** Throws if the text isn't a valid score. For an excerpt, pass the key signatures of the whole score as `keys`. */
export function readScore(xml: string, keys = findKeySignatures(xml)): Score {
  const root = parseXml(xml);
  if (root.name !== 'score-partwise') throw new Error('not a score');
  checkScoreLimits(root);
  const listed = listedParts(root);
  const count = Math.max(0, ...listed.map(({ measures }) => measures.length));
  if (!count) throw new Error('no bars in the score');

  const parts = listed.map(({ head, measures }, id) => {
    const reader = new BarReader(`p${id}`, head);
    const bars = Array.from({ length: count }, (_, i) => reader.read(measures[i] ?? createXmlElement('measure'), i));
    return { head, bars };
  });
  const info = readScoreInfo(root, parts, keys);
  const barLengths = Array.from({ length: count }, (_, i) => {
    const bars = parts.map((part) => part.bars[i]!);
    const full = getMeterAt(info.meters, i).length;
    const sounding = Math.max(...bars.map((bar) => bar.sounding));
    const written = Math.max(...bars.map(({ length }) => length));
    return Math.max(sounding, info.meters.length ? Math.min(written, full) : written) || full;
  });
  return { root, info, parts, barLengths };
}

/**
 * Returns the entry and the bars of each part, in the order of the part list. Parts without an id are matched by
 * position.
 */
function listedParts(root: XmlElement): { head: XmlElement; measures: XmlElement[] }[] {
  const bodies = findAllAtPath(root, 'part');
  const unclaimed = new Set(bodies);
  return findAllAtPath(root, 'part-list', 'score-part').flatMap((head, place) => {
    const body = [...unclaimed].find((part) =>
      part.attributes['id'] ? part.attributes['id'] === head.attributes['id'] : part === bodies[place],
    );
    return body && unclaimed.delete(body) ? { head, measures: findAllAtPath(body, 'measure') } : [];
  });
}
