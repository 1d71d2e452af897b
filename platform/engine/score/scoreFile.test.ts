import { strToU8, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { QUARTET, createSampleScore } from './sampleScore';
import { readScore } from './score';
import { readScoreFile, writeScoreFile } from './scoreFile';

const xml = createSampleScore({ bars: 2 });

test('a written score reads back, and the same score gives the same bytes', () => {
  expect(readScoreFile(writeScoreFile(xml))).toBe(xml);
  expect(writeScoreFile(xml)).toEqual(writeScoreFile(xml));
});

test.each([
  ['UTF-8', Buffer.from(xml)],
  ['UTF-16', Buffer.from(`\ufeff${xml}`, 'utf16le')],
])('plain MusicXML in %s opens too', (_, bytes) => {
  expect(readScoreFile(bytes)).toBe(xml);
});

const titled = createSampleScore({ title: 'Für Élise', bars: 1 });

test.each([
  ['as declared', Buffer.from(`<?xml version='1.0' encoding='ISO-8859-1'?>${titled}`, 'latin1')],
  ['in Latin-1 that is called UTF-8', Buffer.from(`<?xml version="1.0" encoding="UTF-8"?>${titled}`, 'latin1')],
  ['in UTF-8 that is called UTF-16', Buffer.from(`<?xml version="1.0" encoding="UTF-16"?>${titled}`)],
  ['in UTF-16 without a mark', Buffer.from(titled, 'utf16le')],
])('a title is read %s', (_, bytes) => {
  expect(readScore(readScoreFile(bytes)).info.title).toBe('Für Élise');
});

test('the container says which file is the score', () => {
  const container = '<container><rootfiles><rootfile full-path="b.xml"/></rootfiles></container>'.replaceAll('"', "'");
  const files = { 'a.xml': strToU8('<other/>'), 'b.xml': strToU8(xml), 'META-INF/container.xml': strToU8(container) };
  expect(readScoreFile(zipSync(files))).toBe(xml);
});

const withMore = (text: string, times = 1, before = '</measure>') =>
  strToU8(xml.replace(before, text.repeat(times) + before));

test.each<[string, () => Uint8Array]>([
  ['a long one for four', () => strToU8(createSampleScore({ bars: 1000, parts: QUARTET }))],
  ['a cadenza in one bar', () => withMore('<note><duration>3</duration></note>', 600)],
  ['a hundred bars of rest', () => withMore('<measure-style><multiple-rest>100</multiple-rest></measure-style>')],
])('opens %s', (_, make) => {
  expect(readScore(readScoreFile(make())).info.title).toBe('Study');
});

const bomb = () => zipSync({ 'score.xml': new Uint8Array(66 * 2 ** 20) }, { level: 1 });
const manyBombs = () =>
  zipSync(Object.fromEntries(['a', 'b', 'c'].map((name) => [`${name}.xml`, new Uint8Array(22 * 2 ** 20)])), {
    level: 1,
  });

test.each<[string, () => Uint8Array]>([
  ['nothing', () => new Uint8Array()],
  ['a PDF', () => strToU8('%PDF-1.7')],
  ['a web page', () => strToU8('<html><body/></html>')],
  ['a score ordered by time', () => strToU8('<score-timewise/>')],
  ['another format that names ours in a comment', () => strToU8(`<mei><!-- ${xml} --></mei>`)],
  ['another format with a score inside', () => strToU8(`<mei>${xml}</mei>`)],
  ['a score without music', () => strToU8('<score-partwise><part-list/></score-partwise>')],
  ['elements without end inside each other', () => withMore('<a>'.repeat(9999) + '</a>'.repeat(9999))],
  ['half a score', () => strToU8(xml.slice(0, 3000))],
  ['a broken archive', () => writeScoreFile(xml).subarray(0, 200)],
  ['an archive without a score', () => zipSync({ 'picture.png': new Uint8Array(9) })],
  ['a path that leaves the folder', () => zipSync({ '../score.xml': strToU8(xml) })],
  ['entities', () => strToU8(`<!DOCTYPE x [<!ENTITY a SYSTEM "file:///etc/passwd">]>${xml}`)],
  ['a small file that grows without end', bomb],
  ['several that grow together', manyBombs],
  ['thousands of notes in a bar', () => withMore('<note/>', 5000)],
  ['thousands of voices', () => withMore('<backup><duration>12</duration></backup>', 5000)],
  ['thousands of bars', () => withMore('<measure/>', 30_000, '</part>')],
  ['thousands of players', () => withMore('<score-part id="P"/>', 3000, '</part-list>')],
  ['a million staves', () => withMore('<attributes><staves>1000000</staves></attributes>')],
  ['lines without end', () => withMore('<staff-details><staff-lines> 10000000</staff-lines></staff-details>')],
  ['rests without end', () => withMore('<measure-style><multiple-rest>100000000</multiple-rest></measure-style>')],
  ['no staff', () => withMore('<attributes><staves>0</staves></attributes>')],
  ['beats without a value', () => withMore('<attributes><time><beats>4</beats><beat-type/></time></attributes>')],
  ['beats of no value', () => withMore('<attributes><time><beats>4</beats></time></attributes>')],
  ['a note without end', () => withMore('<note><duration>2000000000</duration></note>')],
  ['a grace note without end', () => withMore('<note><grace/><duration>2000000000</duration></note>')],
  [
    'notes that only look short',
    () => withMore('<attributes><divisions>1e9</divisions></attributes><note><duration>1000000000</duration></note>'),
  ],
  ['a repeat without end', () => withMore('<repeat direction="backward" times="1000000"/>')],
])('refuses %s', (_, make) => {
  const bytes = make();
  expect(() => readScore(readScoreFile(bytes))).toThrow();
});

test('a file that lies about its size is found out', () => {
  const bytes = bomb();
  new DataView(bytes.buffer).setUint32(22, 9, true);
  expect(() => readScoreFile(bytes)).toThrow('too large');
});
