import { expect, test } from 'vitest';
import { deviceTexts } from '@platform/texts';
import { en } from './catalogues/en';
import rules from './catalogues/rules.json';
import type { TranslationCatalogue } from './catalogues/types';

interface Rules {
  /** Texts that read as in English. */
  english?: string[];
  /** Texts without the marks of the English one. */
  untagged?: string[];
  /** Texts on one line, whatever the English one does. */
  oneLine?: string[];
}

const english: Record<string, string> = { ...en, ...deviceTexts };
const modules = import.meta.glob<Record<string, TranslationCatalogue>>(
  ['./catalogues/*.ts', '!./catalogues/{en,types}.ts'],
  { eager: true },
);
const languages = Object.values(modules).flatMap(Object.entries) as [string, Record<string, string>][];

/** A line for each text at fault, with the languages where it is: "actions.close: de, fr". */
function findFaults(isFault: (key: string, text: string | undefined, rules: Rules) => boolean) {
  return Object.keys(english).flatMap((key) => {
    const ids = languages
      .filter(([id, texts]) => isFault(key, texts[key], (rules.languages as Record<string, Rules>)[id] ?? {}))
      .map(([id]) => id);
    return ids.length > 0 ? `${key}: ${ids.join(', ')}` : [];
  });
}

const found = (text: string, pattern: RegExp) => String([...text.matchAll(pattern)].map(([match]) => match).sort());
const placeholders = (text: string) => found(text, /%\{\w+\}|\[n\]\w+\[n\]/g);
const tags = (text: string) => found(text.replaceAll(/\[n\]\w+\[n\]/g, ''), /\[\/?[a-z][^\]]*\]/gi);
const lines = (text: string) => text.split('\n').length;

/** Marks open and close in turn, one at a time. */
const isFlat = (text: string) =>
  !/\[/.test(text.replaceAll(/\[n\]\w+\[n\]/g, '').replaceAll(/\[(\w+)[^\]]*\][^[]*\[\/\1\]/g, ''));

test('every language has every text, but those that rules.json calls untranslated', () => {
  expect(findFaults((key, text) => !text?.trim() && !rules.untranslated.includes(key))).toEqual([]);
});

test('a translation keeps the values of the English text', () => {
  expect(findFaults((key, text) => !!text && placeholders(text) !== placeholders(english[key]!))).toEqual([]);
});

test('a translation keeps the marks of the English text', () => {
  const faults = findFaults((key, text, { untagged = [] }) => {
    if (!text) return false;
    return !isFlat(text) || tags(text) !== (untagged.includes(key) ? '' : tags(english[key]!));
  });
  expect(faults).toEqual([]);
});

test('a translation has no more lines than the English text', () => {
  const faults = findFaults(
    (key, text, { oneLine = [] }) => !!text && lines(text) > (oneLine.includes(key) ? 1 : lines(english[key]!)),
  );
  expect(faults).toEqual([]);
});

test('what a language leaves in English reads as in English', () => {
  expect(findFaults((key, text, { english: kept = [] }) => kept.includes(key) && text !== english[key])).toEqual([]);
});

test('no sign stands alone at the beginning of a line', () => {
  expect(findFaults((_, text = '') => / [?!:;]|(?<!\S)« /.test(text))).toEqual([]);
});
