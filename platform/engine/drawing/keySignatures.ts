/** Key signatures by staff. Verovio reads a new one only in the first part, and draws it in all others. */

import type { WrittenPart } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findAll, element, parseNumber, getChildNumber, type XmlElement } from '../score/xml';
import { formatBarId } from './barIds';

/** `<key>` elements by staff, from 1; `undefined` stands for all others. */
type Keys = ReadonlyMap<number | undefined, XmlElement>;

/** A key that begins with a bar. */
export interface NewKey {
  bar: number;
  /** By drawn staff, from 0. */
  staves: XmlElement[];
}

const NATURAL = element('key', [element('fifths', 0)]);

/** The keys that each bar of a part is drawn in: one that is written behind a note begins with the next bar. */
export function getKeysByBar(bars: WrittenBar[]): Keys[] {
  let keys: Keys = new Map();
  return bars.map(({ source: { children } }) => {
    const firstNote = children.findIndex(({ name }) => name === 'note');
    const behind = firstNote < 0 ? children.length : firstNote;
    const drawn = changed(keys, children.slice(0, behind));
    keys = changed(drawn, children.slice(behind));
    return drawn;
  });
}

function changed(keys: Keys, elements: readonly XmlElement[]): Keys {
  const written = elements.flatMap((each) => (each.name === 'attributes' ? findAll(each, 'key') : []));
  return written.reduce((before, key) => {
    const staff = parseNumber(key.attributes['number']);
    return new Map(staff === undefined ? [[staff, key]] : [...before, [staff, key]]);
  }, keys);
}

export const keyOfStaff = (keys: Keys, staff: number) => keys.get(staff) ?? keys.get(undefined) ?? NATURAL;

/** Those behind the first bar that change something. */
export function findKeyChanges(parts: WrittenPart[]): NewKey[] {
  const staves = parts.flatMap(({ bars }) => {
    const keys = getKeysByBar(bars);
    const count = parseNumber(findAll(bars[0]?.source, 'attributes', 'staves')[0]?.text) ?? 1;
    return Array.from({ length: count }, (_, staff) => keys.map((each) => keyOfStaff(each, staff + 1)));
  });
  return parts[0]!.bars.flatMap((_, bar) =>
    bar && staves.some((keys) => !isSame(keys[bar]!, keys[bar - 1]!))
      ? { bar, staves: staves.map((keys) => keys[bar]!) }
      : [],
  );
}

const isSame = (key: XmlElement, other: XmlElement) => key === other || signsIn(key) === signsIn(other);

const signsIn = ({ children }: XmlElement) =>
  children.flatMap(({ name, text }) => (name === 'mode' || name === 'cancel' ? [] : text.trim())).join(' ');

/** What Verovio can be told in MusicXML: the same key in all staves. */
export function getSharedKey({ staves }: NewKey): XmlElement | undefined {
  const [first] = staves;
  return staves.every((key) => isSame(key, first!)) ? first : undefined;
}

/** Verovio's own format has a key for each staff. */
export function insertStaffKeys(mei: string, newKeys: NewKey[]): string {
  const definitions = new Map(newKeys.map((key) => [formatBarId(key.bar), definitionOf(key)]));
  return mei.replace(/<measure [^>]*xml:id="([^"]+)"/g, (tag, id: string) => (definitions.get(id) ?? '') + tag);
}

/** Verovio takes back the signs of the old key only for a key that is said to be everyone's. */
function definitionOf({ staves }: NewKey): string {
  const definitions = staves.map((key, staff) => {
    const fifths = getChildNumber(key, 'fifths') ?? 0;
    const signature = `${Math.abs(fifths)}${fifths < 0 ? 'f' : 's'}`;
    return fifths ? `<staffDef n="${staff + 1}"><keySig sig="${signature}"/></staffDef>` : '';
  });
  return `<scoreDef><keySig sig="0"/><staffGrp>${definitions.join('')}</staffGrp></scoreDef>`;
}
