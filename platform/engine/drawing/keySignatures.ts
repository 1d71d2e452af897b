/** Key signatures of each staff. Verovio only reads key changes from the first part, and draws them in all others. */

import type { WrittenPart } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, parseNumber, getChildNumber, type XmlElement } from '../score/xml';
import { formatBarId } from './barIds';

/** `<key>` elements by the number of their staff, from 1. The one under `undefined` applies to all other staves. */
type Keys = ReadonlyMap<number | undefined, XmlElement>;

/** A key change at the start of a bar. */
export interface WrittenKeyChange {
  barIndex: number;
  /** The key of each visible staff, from top to bottom. */
  keyByStaff: XmlElement[];
}

const C_MAJOR = createXmlElement('key', [createXmlElement('fifths', 0)]);

/** Returns the keys of each bar of a part. A key that is written after a note applies from the next bar. */
export function getKeysByBar(bars: WrittenBar[]): Keys[] {
  let keys: Keys = new Map();
  return bars.map(({ element: { children } }) => {
    const firstNoteIndex = children.findIndex(({ name }) => name === 'note');
    const splitIndex = firstNoteIndex < 0 ? children.length : firstNoteIndex;
    const barKeys = applyKeyChanges(keys, children.slice(0, splitIndex));
    keys = applyKeyChanges(barKeys, children.slice(splitIndex));
    return barKeys;
  });
}

function applyKeyChanges(keys: Keys, elements: readonly XmlElement[]): Keys {
  return elements
    .flatMap((element) => (element.name === 'attributes' ? findAllAtPath(element, 'key') : []))
    .reduce((previousKeys, key) => {
      const staffNumber = parseNumber(key.attributes['number']);
      return new Map(staffNumber === undefined ? [[staffNumber, key]] : [...previousKeys, [staffNumber, key]]);
    }, keys);
}

export const getKeyOfStaff = (keys: Keys, staffNumber: number) =>
  keys.get(staffNumber) ?? keys.get(undefined) ?? C_MAJOR;

/** Finds the key changes after the first bar. Signatures that only repeat the key don't count. */
export function findKeyChanges(parts: WrittenPart[]): WrittenKeyChange[] {
  const keysByStaff = parts.flatMap(({ bars }) => {
    const keysByBar = getKeysByBar(bars);
    const staffCount = parseNumber(findAllAtPath(bars[0]?.element, 'attributes', 'staves')[0]?.text) ?? 1;
    return Array.from({ length: staffCount }, (_, staffIndex) =>
      keysByBar.map((barKeys) => getKeyOfStaff(barKeys, staffIndex + 1)),
    );
  });
  return parts[0]!.bars.flatMap((_, barIndex) =>
    barIndex && keysByStaff.some((keys) => !isSame(keys[barIndex]!, keys[barIndex - 1]!))
      ? { barIndex, keyByStaff: keysByStaff.map((keys) => keys[barIndex]!) }
      : [],
  );
}

const isSame = (key: XmlElement, other: XmlElement) => key === other || getKeySigns(key) === getKeySigns(other);

const getKeySigns = ({ children }: XmlElement) =>
  children.flatMap(({ name, text }) => (name === 'mode' || name === 'cancel' ? [] : text.trim())).join(' ');

/** Returns the new key if all staves share it. Verovio can't read other key changes from MusicXML. */
export function getSharedKey({ keyByStaff }: WrittenKeyChange): XmlElement | undefined {
  const [first] = keyByStaff;
  return keyByStaff.every((key) => isSame(key, first!)) ? first : undefined;
}

/** Adds key changes to a score in MEI, Verovio's own format, where each staff can have its own key. */
export function insertKeyChanges(mei: string, keyChanges: WrittenKeyChange[]): string {
  const definitionByBarId = new Map(
    keyChanges.map((change) => [formatBarId(change.barIndex), createKeyDefinition(change)]),
  );
  return mei.replace(/<measure [^>]*xml:id="([^"]+)"/g, (tag, id: string) => (definitionByBarId.get(id) ?? '') + tag);
}

/**
 * Writes a key change in MEI. Sets C major for all staves at once. If it were set for single staves, Verovio wouldn't
 * draw the naturals that cancel their old keys.
 */
function createKeyDefinition({ keyByStaff }: WrittenKeyChange): string {
  const staffDefinitions = keyByStaff.map((key, staffIndex) => {
    const fifths = getChildNumber(key, 'fifths') ?? 0;
    const signature = `${Math.abs(fifths)}${fifths < 0 ? 'f' : 's'}`;
    return fifths ? `<staffDef n="${staffIndex + 1}"><keySig sig="${signature}"/></staffDef>` : '';
  });
  return `<scoreDef><keySig sig="0"/><staffGrp>${staffDefinitions.join('')}</staffGrp></scoreDef>`;
}
