import { expect, test } from 'vitest';
import { deviceTexts } from '@platform/texts';
import { en } from './catalogues/en';
import rules from './catalogues/rules.json';
import type { TranslationCatalogue } from './catalogues/types';

interface Rules {
  /** Keys of texts that are the same as in English. */
  english?: string[];
  /** Keys of texts without the formatting tags of the English text. */
  untagged?: string[];
  /** Keys of texts that must fit on one line, even if the English text has more. */
  oneLine?: string[];
}

const english: Record<string, string> = { ...en, ...deviceTexts };
const modules = import.meta.glob<Record<string, TranslationCatalogue>>(
  ['./catalogues/*.ts', '!./catalogues/{en,types}.ts'],
  { eager: true },
);
const languages = Object.values(modules).flatMap(Object.entries) as [string, Record<string, string>][];

/** Returns a line for each faulty text with the languages concerned, such as "actions.close: de, fr". */
function findFaults(isFault: (key: string, text: string | undefined, rules: Rules) => boolean) {
  return Object.keys(english).flatMap((key) => {
    const ids = languages
      .filter(([id, texts]) => isFault(key, texts[key], (rules.languages as Record<string, Rules>)[id] ?? {}))
      .map(([id]) => id);
    return ids.length > 0 ? `${key}: ${ids.join(', ')}` : [];
  });
}

const findMatches = (text: string, pattern: RegExp) =>
  String([...text.matchAll(pattern)].map(([match]) => match).sort());
const getPlaceholders = (text: string) => findMatches(text, /%\{\w+\}|\[n\]\w+\[n\]/g);
const getTags = (text: string) => findMatches(text.replaceAll(/\[n\]\w+\[n\]/g, ''), /\[\/?[a-z][^\]]*\]/gi);
const countLines = (text: string) => text.split('\n').length;

/** Returns true if all formatting tags are closed and none is inside another. */
const isFlat = (text: string) =>
  !/\[/.test(text.replaceAll(/\[n\]\w+\[n\]/g, '').replaceAll(/\[(\w+)[^\]]*\][^[]*\[\/\1\]/g, ''));

test('every language has all texts, except those that rules.json lists as untranslated', () => {
  expect(findFaults((key, text) => !text?.trim() && !rules.untranslated.includes(key))).toEqual([]);
});

test('a translation has the same placeholders as the English text', () => {
  expect(findFaults((key, text) => !!text && getPlaceholders(text) !== getPlaceholders(english[key]!))).toEqual([]);
});

test('a translation has the same formatting tags as the English text', () => {
  const faults = findFaults((key, text, { untagged = [] }) => {
    if (!text) return false;
    return !isFlat(text) || getTags(text) !== (untagged.includes(key) ? '' : getTags(english[key]!));
  });
  expect(faults).toEqual([]);
});

test('a translation has no more lines than the English text', () => {
  const faults = findFaults(
    (key, text, { oneLine = [] }) =>
      !!text && countLines(text) > (oneLine.includes(key) ? 1 : countLines(english[key]!)),
  );
  expect(faults).toEqual([]);
});

test('texts that rules.json lists as English are the same as in the English catalogue', () => {
  expect(
    findFaults((key, text, { english: englishKeys = [] }) => englishKeys.includes(key) && text !== english[key]),
  ).toEqual([]);
});

test('a line break can’t separate punctuation marks from their word', () => {
  expect(findFaults((_, text = '') => / [?!:;]|(?<!\S)« /.test(text))).toEqual([]);
});
