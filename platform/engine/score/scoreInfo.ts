/** What a score says about itself, read from its MusicXML text without a DOM. */

import { type Expression, readExpression } from './expression';

export interface ScorePart {
  xmlId: string;
  partName: string;
  /** General MIDI, from 0. */
  program: number;
  drum: boolean;
  /** Percent. */
  volume: number;
  staves: number;
  expression: Expression;
}

/** The time signature in force from a measure on. */
export interface Meter {
  measure: number;
  /** Quarters from one beat to the next: a dotted one in 6/8. */
  beat: number;
  /** Quarters of a full bar. */
  length: number;
}

export interface ScoreInfo {
  title: string;
  subtitle: string;
  composer: string;
  arranger: string;
  /** As it sounds, -7 (flats) to 7 (sharps). */
  key: number;
  meters: Meter[];
  parts: ScorePart[];
}

export function scoreInfo(xml: string): ScoreInfo {
  const head = xml.slice(0, xml.indexOf('</part-list>'));
  const text = (tag: string, attribute = '') =>
    plain(head.match(new RegExp(`<${tag}\\b[^<>]*${attribute}[^<>]*>([^<]*)</`))?.[1]);
  const parts = head
    .split(/<score-part(?=\s)/)
    .slice(1)
    .map((part) => readPart(part, xml));
  if (!parts.length) throw new Error('no parts in the score');
  const movement = text('movement-title');
  return {
    title: text('work-title') || movement,
    subtitle: movement,
    composer: text('creator', 'type="composer"'),
    arranger: text('creator', 'type="arranger"'),
    key: concertKey(partBody(xml, (parts.find((part) => !part.drum) ?? parts[0]!).xmlId)),
    meters: metersOf(partBody(xml, parts[0]!.xmlId)),
    parts,
  };
}

function readPart(head: string, xml: string): ScorePart {
  const xmlId = head.match(/^[^<>]*\bid="([^"]+)"/)?.[1] ?? '';
  const body = partBody(xml, xmlId);
  return {
    xmlId,
    partName: plain(head.match(/<part-name[^<>]*>([^<]*)</)?.[1]),
    program: Number(head.match(/<midi-program>(\d+)/)?.[1] ?? 1) - 1,
    drum: /<midi-channel>10</.test(head) || body.includes('<unpitched'),
    volume: Number(head.match(/<volume>([\d.]+)/)?.[1] ?? 80),
    staves: Number(body.match(/<staves>(\d+)/)?.[1] ?? 1),
    expression: readExpression(body, drumKeysOf(head)),
  };
}

/** General MIDI keys by the ids of the part's instruments. */
function drumKeysOf(head: string): Map<string, number> {
  const instruments = head
    .split('<midi-instrument ')
    .map((text) => /^id="([^"]+)"[\s\S]*<midi-unpitched>(\d+)/.exec(text) ?? []);
  return new Map(instruments.flatMap(([, id, key]) => (id ? [[id, Number(key) - 1]] : [])));
}

/** The score with only some of its parts: what is drawn when the others are hidden. */
export function keepParts(xml: string, info: ScoreInfo, ids: number[]): string {
  const hidden = info.parts.filter((_, id) => !ids.includes(id));
  const kept = hidden.reduce(
    (rest, { xmlId }) =>
      without(without(rest, `<score-part id="${xmlId}"`, '</score-part>'), `<part id="${xmlId}"`, '</part>'),
    xml,
  );
  const list = kept.indexOf('</part-list>');
  return kept.slice(0, list).replace(/<part-group[^<>]*\/>|<part-group[\s\S]*?<\/part-group>/g, '') + kept.slice(list);
}

function without(xml: string, from: string, endTag: string): string {
  const start = xml.indexOf(from);
  return start < 0 ? xml : xml.slice(0, start) + xml.slice(xml.indexOf(endTag, start) + endTag.length);
}

function partBody(xml: string, xmlId: string): string {
  const start = xml.indexOf(`<part id="${xmlId}"`);
  return start < 0 ? '' : xml.slice(start, xml.indexOf('</part>', start));
}

/** A transposing instrument is written in another key than it sounds. */
function concertKey(body: string): number {
  const written = Number(body.match(/<fifths>(-?\d+)/)?.[1] ?? 0);
  const firstBar = body.slice(0, body.indexOf('</measure>'));
  const semitones = Number(firstBar.match(/<chromatic>(-?\d+)/)?.[1] ?? 0);
  if (!semitones) return written;
  const key = written + ((((semitones * 7) % 12) + 18) % 12) - 6;
  return key > 7 ? key - 12 : key < -7 ? key + 12 : key;
}

/** A bar of a billion beats would have the metronome count for ever: two digits are enough. */
function metersOf(body: string): Meter[] {
  const meters: Meter[] = [];
  let measure = -1;
  for (const [, beats, type] of body.matchAll(
    /<measure |<time\b[^<>]*>\s*<beats>([1-9]\d?)<\/beats>\s*<beat-type>([1-9]\d?)</g,
  )) {
    if (!beats) {
      measure++;
      continue;
    }
    const unit = 4 / Number(type);
    const inThrees = unit < 1 && Number(beats) > 3 && Number(beats) % 3 === 0;
    meters.push({ measure, beat: inThrees ? 3 * unit : unit, length: Number(beats) * unit });
  }
  return meters;
}

const ENTITIES: Record<string, string> = { lt: '<', gt: '>', quot: '"', apos: "'", amp: '&' };

export function unescapeXml(text: string): string {
  return text.replace(
    /&(?:#(\d+)|#x([\da-f]+)|(lt|gt|quot|apos|amp));/gi,
    (all, decimal?: string, hex?: string, name?: string) => {
      if (name) return ENTITIES[name.toLowerCase()] ?? all;
      return String.fromCodePoint(Math.min(0x10ffff, decimal ? Number(decimal) : Number.parseInt(hex ?? '0', 16)));
    },
  );
}

export const escapeXml = (text: string) =>
  text.replace(/[<>&]/g, (character) => ({ '<': '&lt;', '>': '&gt;' })[character] ?? '&amp;');

const plain = (text = '') => unescapeXml(text).trim();
