import { describe, expect, test } from 'vitest';
import { en } from './catalogues/en';
import rules from './catalogues/rules.json';
import type { TranslationCatalogue } from './catalogues/types';

interface Rules {
  /** Which of the newer texts it holds; the others show in English. */
  newer?: 'all' | string[];
  /** Older texts that it leaves in English. */
  lacks?: string[];
  /** Texts that read as in English. */
  english?: string[];
  /** Texts without the marks of the English one. */
  untagged?: string[];
  /** Texts on one line, whatever the English one does. */
  oneLine?: string[];
}

const english: Record<string, string> = en;
const locales = rules.locales as Record<string, object> as Record<string, Rules>;
const modules = import.meta.glob<Record<string, TranslationCatalogue>>('./catalogues/*.ts', { eager: true });

const found = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([match]) => match).sort();
const placeholders = (text: string) => found(text, /%\{\w+\}|\[n\]\w+\[n\]/g);
const tags = (text: string) => found(text.replaceAll(/\[n\]\w+\[n\]/g, ''), /\[\/?[a-z][^\]]*\]/gi);
const lines = (text: string) => text.split('\n').length;

/** Marks open and close in turn, one at a time. */
const isFlat = (text: string) =>
  !/\[/.test(text.replaceAll(/\[n\]\w+\[n\]/g, '').replaceAll(/\[(\w+)[^\]]*\][^[]*\[\/\1\]/g, ''));

describe.each(Object.entries(locales))(
  'the catalogue %s',
  (id, { newer = [], lacks = [], english: kept = [], untagged = [], oneLine = [] }) => {
    const texts = Object.entries(modules[`./catalogues/${id}.ts`]?.[id] ?? {});

    test('holds the texts that it should', () => {
      const older = Object.keys(en).filter((key) => !rules.newer.includes(key) && !lacks.includes(key));
      const expected = newer === 'all' ? Object.keys(en).filter((key) => !lacks.includes(key)) : [...older, ...newer];
      expect(texts.map(([key]) => key).sort()).toEqual(expected.sort());
    });

    test('keeps values, marks and lines of the English texts', () => {
      const faults = texts.filter(([key, text]) => {
        const original = english[key]!;
        const sameTags = String(tags(text)) === String(untagged.includes(key) ? [] : tags(original));
        const fewLines = lines(text) <= (oneLine.includes(key) ? 1 : lines(original));
        return (
          !text.trim() ||
          String(placeholders(text)) !== String(placeholders(original)) ||
          !sameTags ||
          !isFlat(text) ||
          !fewLines
        );
      });
      expect(faults).toEqual([]);
    });

    test('leaves fixed texts as they are', () => {
      const changed = texts.filter(([key, text]) => kept.includes(key) && text !== english[key]);
      expect(changed).toEqual([]);
    });
  },
);
