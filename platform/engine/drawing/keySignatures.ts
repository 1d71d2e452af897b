/** Key signatures of each staff. Verovio only reads key changes from the first part, and draws them in all others. */

import type { WrittenPart } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, parseNumber, getChildNumber, type XmlElement } from '../score/xml';
import { formatBarId } from './barIds';

/** `<key>` elements by the number of their staff, from 1. The one under `undefined` applies to all other staves. */
type Keys = ReadonlyMap<number | undefined, XmlElement>;

/** A key change at the start of a bar. */
export interface NewKey {
  bar: number;
  /** The key of each visible staff, from top to bottom. */
  staves: XmlElement[];
}

const NATURAL = createXmlElement('key', [createXmlElement('fifths', 0)]);

/** Returns the keys of each bar of a part. A key that is written after a note applies from the next bar. */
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
  const written = elements.flatMap((each) => (each.name === 'attributes' ? findAllAtPath(each, 'key') : []));
  return written.reduce((before, key) => {
    const staff = parseNumber(key.attributes['number']);
    return new Map(staff === undefined ? [[staff, key]] : [...before, [staff, key]]);
  }, keys);
}

export const getKeyOfStaff = (keys: Keys, staff: number) => keys.get(staff) ?? keys.get(undefined) ?? NATURAL;

/** Finds the key changes after the first bar. Signatures that only repeat the key don't count. */
export function findKeyChanges(parts: WrittenPart[]): NewKey[] {
  const staves = parts.flatMap(({ bars }) => {
    const keys = getKeysByBar(bars);
    const count = parseNumber(findAllAtPath(bars[0]?.source, 'attributes', 'staves')[0]?.text) ?? 1;
    return Array.from({ length: count }, (_, staff) => keys.map((each) => getKeyOfStaff(each, staff + 1)));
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

/** Returns the new key if all staves share it. Verovio can't read other key changes from MusicXML. */
export function getSharedKey({ staves }: NewKey): XmlElement | undefined {
  const [first] = staves;
  return staves.every((key) => isSame(key, first!)) ? first : undefined;
}

/** Adds key changes to a score in MEI, Verovio's own format, where each staff can have its own key. */
export function insertKeyChanges(mei: string, newKeys: NewKey[]): string {
  const definitions = new Map(newKeys.map((key) => [formatBarId(key.bar), definitionOf(key)]));
  return mei.replace(/<measure [^>]*xml:id="([^"]+)"/g, (tag, id: string) => (definitions.get(id) ?? '') + tag);
}

/**
 * Writes a key change in MEI. Sets C major for all staves at once. If it were set for single staves, Verovio wouldn't
 * draw the naturals that cancel their old keys.
 */
function definitionOf({ staves }: NewKey): string {
  const definitions = staves.map((key, staff) => {
    const fifths = getChildNumber(key, 'fifths') ?? 0;
    const signature = `${Math.abs(fifths)}${fifths < 0 ? 'f' : 's'}`;
    return fifths ? `<staffDef n="${staff + 1}"><keySig sig="${signature}"/></staffDef>` : '';
  });
  return `<scoreDef><keySig sig="0"/><staffGrp>${definitions.join('')}</staffGrp></scoreDef>`;
}
