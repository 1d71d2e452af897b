/*
 * Checks the way from the bytes of a file to a parsed score. Sample scores are packed, encoded or
 * damaged, then go through readScoreFile, which unpacks and decodes them, and in many cases on to
 * readScore, which parses them and checks their limits. The tests cover both sides of those
 * limits: large scores that have to open, and broken or oversized files that have to throw. Big
 * inputs are built by functions, so they are created when their test runs.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { QUARTET_INSTRUMENTS, createSampleScoreXml } from './sampleScore';
import { readScore } from './score';
import { readScoreFile, packScoreFile } from './scoreFile';

/**
 * The base for the tests below: two bars for one piano. Variants are made by changing this text.
 */
const xml = createSampleScoreXml({ bars: 2 });

test('packing a score and reading it back changes nothing, and packing it again gives the same bytes', () => {
  // Compares the whole text, so even a change in whitespace would fail.
  expect(readScoreFile(packScoreFile(xml))).toBe(xml);
  expect(packScoreFile(xml)).toEqual(packScoreFile(xml));
});

// The byte order mark of the second case is missing from the expected text, since TextDecoder
// drops it.
test.each([
  ['UTF-8', Buffer.from(xml)],
  ['UTF-16', Buffer.from(`\ufeff${xml}`, 'utf16le')],
])('plain MusicXML in %s can be read', (_, bytes) => {
  expect(readScoreFile(bytes)).toBe(xml);
});

/**
 * These accented letters take one byte in Latin-1 but two in UTF-8, so a wrong choice of encoding
 * shows up in the title.
 */
const accentedXml = createSampleScoreXml({ title: 'Für Élise', bars: 1 });

// Each case takes another way through the decoder. The first follows the declaration. The second
// isn't valid UTF-8, so decoding fails and falls back to windows-1252. The third starts with the
// single bytes of "<?", so the declared UTF-16 is ignored. The last is recognized by the zero byte
// after "<".
test.each([
  ['correctly declared Latin-1', Buffer.from(`<?xml version='1.0' encoding='ISO-8859-1'?>${accentedXml}`, 'latin1')],
  ['Latin-1 that is declared as UTF-8', Buffer.from(`<?xml version="1.0" encoding="UTF-8"?>${accentedXml}`, 'latin1')],
  ['UTF-8 that is declared as UTF-16', Buffer.from(`<?xml version="1.0" encoding="UTF-16"?>${accentedXml}`)],
  ['UTF-16 without a byte order mark', Buffer.from(accentedXml, 'utf16le')],
])('accented letters are read correctly from %s', (_, bytes) => {
  expect(readScore(readScoreFile(bytes)).info.title).toBe('Für Élise');
});

test('a compressed score is read from the file that its container.xml names', () => {
  // Single quotes are valid in XML, too, so the path has to be found with them as well.
  const containerXml = '<container><rootfiles><rootfile full-path="b.xml"/></rootfiles></container>'.replaceAll(
    '"',
    "'",
  );
  // The decoy comes first. If the container were ignored, the reader would take the first file
  // outside META-INF, and the test would fail.
  const files = {
    'a.xml': strToU8('<other/>'),
    'b.xml': strToU8(xml),
    'META-INF/container.xml': strToU8(containerXml),
  };
  expect(readScoreFile(zipSync(files))).toBe(xml);
});

/**
 * Inserts the text before the first end tag only: by default at the end of the first bar, after
 * its notes.
 */
const insertXml = (addedXml: string, count = 1, endTag = '</measure>') =>
  strToU8(xml.replace(endTag, addedXml.repeat(count) + endTag));

// Guards against limits that are too strict. The cadenza, for example, adds 600 * 3 = 1800 units,
// which is 150 quarters in a single bar at 12 units per quarter.
test.each<[string, () => Uint8Array]>([
  ['a long string quartet', () => strToU8(createSampleScoreXml({ bars: 1000, parts: QUARTET_INSTRUMENTS }))],
  ['a cadenza of 600 notes in one bar', () => insertXml('<note><duration>3</duration></note>', 600)],
  [
    'a chant of 700 notes and syllables in one bar',
    () => insertXml('<note><duration>3</duration><lyric><text>la</text></lyric></note>', 700),
  ],
  ['a rest of a hundred bars', () => insertXml('<measure-style><multiple-rest>100</multiple-rest></measure-style>')],
])('large but valid scores can be opened: %s', (_, createFile) => {
  expect(readScore(readScoreFile(createFile())).info.title).toBe('Study');
});

// A long title is shortened, while long texts within a bar make the score fail, as tested below.
test('a title of a million letters is cut off', () => {
  const { title } = readScore(createSampleScoreXml({ title: 'a'.repeat(1e6), bars: 1 })).info;
  expect(title).toBe('a'.repeat(5000));
});

/**
 * 66 MB of zeros are just over the limit of 64 MB but pack into a small file. The name has to end
 * in .xml, since other files are skipped without unpacking.
 */
const createZipBomb = () => zipSync({ 'score.xml': new Uint8Array(66 * 2 ** 20) }, { level: 1 });
/**
 * Each file of 22 MB is within the limit, and only the sum of 66 MB exceeds it. This fails if
 * sizes are checked per file.
 */
const createMultiFileBomb = () =>
  zipSync(Object.fromEntries(['a', 'b', 'c'].map((name) => [`${name}.xml`, new Uint8Array(22 * 2 ** 20)])), {
    level: 1,
  });

// An error from either step counts, whether the file can't be unpacked or the parsed score breaks
// a rule.
test.each<[string, () => Uint8Array]>([
  ['an empty file', () => new Uint8Array()],
  ['a PDF', () => strToU8('%PDF-1.7')],
  ['a web page', () => strToU8('<html><body/></html>')],
  ['a score that is stored bar by bar', () => strToU8('<score-timewise/>')],
  ['another format with a score in a comment', () => strToU8(`<mei><!-- ${xml} --></mei>`)],
  ['another format with a score inside', () => strToU8(`<mei>${xml}</mei>`)],
  ['a score without music', () => strToU8('<score-partwise><part-list/></score-partwise>')],
  ['thousands of nested elements', () => insertXml('<a>'.repeat(9999) + '</a>'.repeat(9999))],
  ['a truncated score', () => strToU8(xml.slice(0, 3000))],
  ['a truncated archive', () => packScoreFile(xml).subarray(0, 200)],
  ['an archive without a score', () => zipSync({ 'picture.png': new Uint8Array(9) })],
  ['an archive with a path outside its folder', () => zipSync({ '../score.xml': strToU8(xml) })],
  ['a document that defines entities', () => strToU8(`<!DOCTYPE x [<!ENTITY a SYSTEM "file:///etc/passwd">]>${xml}`)],
  ['a zip bomb', createZipBomb],
  ['a zip bomb of several files', createMultiFileBomb],
  ['thousands of notes in a bar', () => insertXml('<note/>', 5000)],
  ['thousands of voices in a bar', () => insertXml('<backup><duration>12</duration></backup>', 5000)],
  [
    'thousands of syllables under a note',
    () => insertXml(`<note><lyric>${'<text>a</text>'.repeat(5000)}</lyric></note>`),
  ],
  [
    'a bar with long texts',
    () => insertXml(`<direction><direction-type><words>${'a'.repeat(5000)}</words></direction-type></direction>`, 10),
  ],
  ['thousands of bars', () => insertXml('<measure/>', 30_000, '</part>')],
  ['thousands of parts', () => insertXml('<score-part id="P"/>', 3000, '</part-list>')],
  ['a million staves', () => insertXml('<attributes><staves>1000000</staves></attributes>')],
  [
    'a staff with millions of lines',
    () => insertXml('<staff-details><staff-lines> 10000000</staff-lines></staff-details>'),
  ],
  [
    'a rest of millions of bars',
    () => insertXml('<measure-style><multiple-rest>100000000</multiple-rest></measure-style>'),
  ],
  ['a part without staves', () => insertXml('<attributes><staves>0</staves></attributes>')],
  [
    'a time signature with an empty beat type',
    () => insertXml('<attributes><time><beats>4</beats><beat-type/></time></attributes>'),
  ],
  ['a time signature without a beat type', () => insertXml('<attributes><time><beats>4</beats></time></attributes>')],
  ['a note that lasts for years', () => insertXml('<note><duration>2000000000</duration></note>')],
  ['a grace note that lasts for years', () => insertXml('<note><grace/><duration>2000000000</duration></note>')],
  [
    'a note that lasts for years because divisions of "1e9" are read as 1',
    () => insertXml('<attributes><divisions>1e9</divisions></attributes><note><duration>1000000000</duration></note>'),
  ],
  ['a repeat that is played a million times', () => insertXml('<repeat direction="backward" times="1000000"/>')],
])('invalid or harmful files are rejected: %s', (_, createFile) => {
  // Created outside the expectation, so that an error while building the file can't pass for a
  // rejection.
  const bytes = createFile();
  expect(() => readScore(readScoreFile(bytes))).toThrow();
});

test('a zip bomb that declares a small size is rejected', () => {
  const bytes = createZipBomb();
  // In a zip, the unpacked size of the first file is stored at byte 22, lowest byte first.
  // Declaring 9 bytes passes the first check, so the count of the bytes that are really unpacked
  // has to stop it.
  new DataView(bytes.buffer).setUint32(22, 9, true);
  // Checks the message, because an error about a damaged zip would otherwise pass as well.
  expect(() => readScoreFile(bytes)).toThrow('too large');
});
