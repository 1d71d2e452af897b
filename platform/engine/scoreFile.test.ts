/*
 * Checks that a written score reads back unchanged, that plain MusicXML and archives with a
 * container file open too, and that unusable input throws quickly. One two-bar sample score feeds
 * most cases, so a successful read must equal that string exactly.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { readScoreFile, writeScoreFile } from './scoreFile';
import { sampleScore } from './sampleScore';

const xml = sampleScore({ bars: 2 });

test('a written score reads back, and the same score gives the same bytes', () => {
  expect(readScoreFile(writeScoreFile(xml))).toBe(xml);
  expect(writeScoreFile(xml)).toEqual(writeScoreFile(xml));
});

// The UTF-16 bytes start with a byte order mark, which must not end up in the result, because that
// is compared with `xml` itself.
test.each([
  ['UTF-8', Buffer.from(xml)],
  ['UTF-16', Buffer.from(`\ufeff${xml}`, 'utf16le')],
])('plain MusicXML in %s opens too', (_, bytes) => {
  expect(readScoreFile(bytes)).toBe(xml);
});

test('the container says which file is the score', () => {
  const container = '<container><rootfiles><rootfile full-path="b.xml"/></rootfiles></container>';
  // The wrong file comes first, so taking the first XML file of the archive would fail here.
  const files = { 'a.xml': strToU8('<other/>'), 'b.xml': strToU8(xml), 'META-INF/container.xml': strToU8(container) };
  expect(readScoreFile(zipSync(files))).toBe(xml);
});

const bomb = () => zipSync({ 'score.xml': new Uint8Array(80 * 2 ** 20).fill(32) });
/**
 * Each file has 30 MiB, less than the 80 MiB above, but together they reach 90.
 */
const manyBombs = () => zipSync(Object.fromEntries(['a', 'b', 'c'].map((name) => [`${name}.xml`, new Uint8Array(30 * 2 ** 20)])));

test.each<[string, () => Uint8Array]>([
  ['nothing', () => new Uint8Array()],
  ['a PDF', () => strToU8('%PDF-1.7')],
  ['a web page', () => strToU8('<html><body/></html>')],
  ['a score ordered by time', () => strToU8('<score-timewise/>')],
  ['half a score', () => strToU8(xml.slice(0, 3000))],
  ['a broken archive', () => writeScoreFile(xml).subarray(0, 200)],
  ['an archive without a score', () => zipSync({ 'picture.png': new Uint8Array(9) })],
  ['a path that leaves the folder', () => zipSync({ '../score.xml': strToU8(xml) })],
  ['entities', () => strToU8(`<!DOCTYPE x [<!ENTITY a SYSTEM "file:///etc/passwd">]>${xml}`)],
  ['a small file that grows without end', bomb],
  ['several that grow together', manyBombs],
])('refuses %s', (_, make) => {
  // Built before the clock starts, so that compressing the large inputs doesn't count towards the
  // two seconds.
  const bytes = make();
  const began = performance.now();
  expect(() => readScoreFile(bytes)).toThrow();
  expect(performance.now() - began).toBeLessThan(2000);
});
