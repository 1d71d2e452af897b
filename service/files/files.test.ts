/*
 * Tests files, pictures and web pages through requests to the service, and compares them with the
 * seed data and the API. Many tests first ask the API for a URL and then request its path, so they
 * also check that both sides agree on URLs. Other tests request fixed paths from tables. File
 * contents are checked by a few typical marks or by comparing bytes.
 */
import { readFileSync } from 'node:fs';
import { unzipSync } from 'fflate';
import sharp from 'sharp';
import { expect, onTestFinished, test, vi } from 'vitest';
import { engrave, readScoreFile, scoreInfo } from '@platform/engine/files';
import { revision } from '../api/objects';
import { drawThumbnail } from '../seed/drawThumbnail';
import { allSeedScores, readSeedScoreFile } from '../seed/scores';
import { send, service, createAccessToken } from '../testClient';
import { getThumbnailSvg } from './thumbnails';

const getResponse = (path: string, headers?: Record<string, string>) => service.request(path, { headers });
const readBytes = async (response: Response) => new Uint8Array(await response.arrayBuffer());
/**
 * Latin-1 turns each byte into exactly one character, so binary files can be searched with regular
 * expressions.
 */
const decodeText = (bytes: Uint8Array) => Buffer.from(bytes).toString('latin1');

test('the files of a score match its entry in the catalog', async () => {
  const { body: score } = await send('GET /score/info', { id: 1003 });
  const { pathname } = new URL(score.urls.pdf);
  // The URLs of a score's files only differ in their extension, so the one of the PDF leads to all
  // of them.
  const fetchFile = async (extension: string) => readBytes(await getResponse(pathname.replace('pdf', extension)));

  // `\b` excludes `/Type /Pages`, the node of a PDF that lists the pages.
  expect(decodeText(await fetchFile('pdf')).match(/\/Type \/Page\b/g)).toHaveLength(score.pages_count);
  expect(scoreInfo(readScoreFile(await fetchFile('vlpz')))).toMatchObject({
    title: score.title,
    key: 1,
    parts: [{ partName: 'Organ' }],
  });
  expect(decodeText(await fetchFile('mid'))).toMatch(/^MThd/);
});

test('every score has the title and the numbers of parts and bars that the catalog shows', async () => {
  for (const { id, title, music } of allSeedScores) {
    const xml = readScoreFile(await readSeedScoreFile(id));
    const fileInfo = scoreInfo(xml);
    // Each part repeats all bars, so the tags are divided by the number of parts: 2 parts with 30
    // bars have 60 tags.
    const barCount = xml.match(/<measure /g)!.length / fileInfo.parts.length;
    expect([id, fileInfo.title, fileInfo.parts.length, barCount]).toEqual([
      id,
      title,
      music.parts.length,
      music.measures,
    ]);
  }
});

/** If this fails after a change to a score, run `node service/seed/updateScores.mjs`. */
test('the facts and the thumbnail of a score match its current notes', async () => {
  // Engraving is slow, so this only checks a sample. For example, an id of 1021 would be included,
  // since it's 17 × 60 + 1, but 1001 isn't.
  for (const { id, title, music } of allSeedScores.filter((score) => score.id % 60 === 1)) {
    const xml = readScoreFile(await readSeedScoreFile(id));
    const { measures, pages, duration } = await engrave(xml);
    expect(music).toMatchObject({ measures, pages: pages.length, duration: Math.round(duration) });
    expect(getThumbnailSvg(id), title).toBe(await drawThumbnail(xml));
  }
});

test('the thumbnail of a score is the same for all sizes', async () => {
  const picture = await readBytes(await getResponse('/thumbs/1001@180x252'));
  expect(await readBytes(await getResponse('/thumbs/1001@720'))).toEqual(picture);
  // 480 × 672 has the same proportions as the requested 180 × 252, which is 5:7.
  expect(await sharp(picture).metadata()).toMatchObject({ format: 'png', width: 480, height: 672 });
  // An empty or completely filled picture would have the same minimum and maximum.
  expect((await sharp(picture).stats()).channels[0], 'black on white').toMatchObject({ min: 0, max: 255 });
});

test('a thumbnail is only sent again if it has changed', async () => {
  const ETag = (await getResponse('/thumbs/1001@720')).headers.get('ETag')!;
  // Sends the ETag of score 1001 for both scores. It matches the first one, but must not match the
  // picture of another score.
  const getStatus = async (id: number) => (await getResponse(`/thumbs/${id}@720`, { 'If-None-Match': ETag })).status;
  expect([await getStatus(1001), await getStatus(1009)]).toEqual([304, 200]);
});

test('the thumbnail of a score is an SVG if sharp doesn’t support the processor', async () => {
  // `doMock` only affects later imports, so this relies on sharp being loaded when a thumbnail is
  // drawn. The tests above don't request score 1002, so they can't have left a finished PNG of it.
  vi.doMock('sharp', () => {
    throw new Error('Unsupported CPU');
  });
  onTestFinished(() => vi.doUnmock('sharp'));
  const response = await getResponse('/thumbs/1002@180x252');
  expect(response.headers.get('Content-Type')).toBe('image/svg+xml');
  expect(await response.text()).toMatch(/^<svg/);
});

// The stored video lasts 20 seconds. The first material repeats it 6 times, and the second one
// plays it once.
test.each([
  ['301010', 120],
  ['302010', 20],
])('the video of lesson material %s is %i seconds long', async (materialId, seconds) => {
  const { body } = await send('GET /course/content', { material_id: materialId });
  const { pathname } = new URL(body.url);
  const fetchText = async (name: string) => (await getResponse(pathname.replace('index.m3u8', name))).text();
  // Matches the lines that consist of a file name. The order is the one in the master playlist.
  const playlistNames = (await fetchText('index.m3u8')).match(/^.+\.m3u8$/gm)!;
  expect(playlistNames).toEqual(['360.m3u8', '720.m3u8', '360-h264.m3u8', '720-h264.m3u8']);
  for (const playlistName of playlistNames) {
    const playlist = await fetchText(playlistName);
    // Adds up the segments of all repetitions, since each repetition lists them again.
    const length = [...playlist.matchAll(/#EXTINF:([\d.]+)/g)].reduce(
      (sum, [, segmentDuration]) => sum + Number(segmentDuration),
      0,
    );
    expect(length).toBeCloseTo(seconds);
    // The last segment in the playlist is also the last one in the video file. `Number` turns the
    // complete match into NaN, which is skipped.
    const [, size, offset] = [...playlist.matchAll(/#EXT-X-BYTERANGE:(\d+)@(\d+)/g)].at(-1)!.map(Number);
    // The range has no end, so the response only has the expected size if the segment ends exactly
    // where the file does. This fails if a playlist and its video don't belong together.
    const response = await getResponse(pathname.replace('index.m3u8', playlistName.replace('m3u8', 'm4s')), {
      Range: `bytes=${offset}-`,
    });
    const bytes = await readBytes(response);
    expect(bytes).toHaveLength(size!);
    // An MP4 box starts with 4 bytes for its size and 4 for its type. A wrong offset would land in
    // the middle of a box.
    expect(decodeText(bytes.subarray(4, 8))).toMatch(/sidx|moof/);
  }
});

test('the page of a songbook shows the music of all its chapters', async () => {
  const { body: book } = await send('GET /ebook/info', { id: 413 });
  const { body } = await send('GET /ebook/url/full', { ebook_id: 413 });
  const page = await (await getResponse(new URL(body.url).pathname)).text();
  for (const title of book.chapters) expect(page).toContain(title);
  // The page refers to its sheets by URL, one for each chapter.
  const sheetPaths = page.match(/\/files\/scores\/[^"]+/g)!;
  expect(sheetPaths).toHaveLength(book.chapters.length);
  const sheet = await (await getResponse(sheetPaths[0])).text();
  expect(sheet.match(/class="staff"/g)!.length).toBeGreaterThan(8);
  expect(sheet, 'contains a font, so that the names of the parts fit').toContain('@font-face{font-family:Tinos;');
});

test.each([
  ['the catalog', '/fonts/v1/SourceHanSerif-VF.otf.ttc'],
  ['the app', '/assets/default_font.sf2'],
])('files of %s support range requests', async (_owner, path) => {
  const completeFile = await readBytes(await getResponse(path));
  const size = completeFile.length;
  // The last two numbers are the expected part of the file, without the byte at `end`. In a range
  // header the last byte is included, so `bytes=0-99` becomes 0 and 100. An end after the file's
  // last byte is cut off, while a range without any existing byte gets a 416 and an empty body.
  const rows: [range: string, status: number, first: number, end: number][] = [
    ['bytes=0-99', 206, 0, 100],
    [`bytes=${size - 5}-`, 206, size - 5, size],
    ['bytes=-7', 206, size - 7, size],
    [`bytes=10-${size * 2}`, 206, 10, size],
    [`bytes=${size}-`, 416, 0, 0],
    ['bytes=-0', 416, 0, 0],
  ];
  for (const [range, status, first, end] of rows) {
    const response = await getResponse(path, { Range: range });
    // Includes the range, so that a failure shows which row it belongs to.
    expect([range, response.status]).toEqual([range, status]);
    expect(await readBytes(response)).toEqual(completeFile.subarray(first, end));
  }
});

test('the files of a private score are only available at the URLs that its owner gets', async () => {
  const { body } = await send('GET /score/info', { id: 1006 }, await createAccessToken(1));
  for (const fileUrl of [body.urls.vlpz, body.thumbnails.small.replace(/\?.*/, '')]) {
    // One URL lacks the part with 32 characters, and the other has a wrong one. If the original
    // URL had no such part, both would stay the same and return 200, so the test would fail.
    const guessedUrls = [fileUrl.replace(/_\w{32}/, ''), fileUrl.replace(/_\w{32}/, `_${'0'.repeat(32)}`)];
    // These requests send no token, so the URL alone decides.
    const statuses = await Promise.all([fileUrl, ...guessedUrls].map(async (url) => (await getResponse(url)).status));
    expect(statuses).toEqual([200, 404, 404]);
  }
});

test('the soundfont and its archive have the sizes that are set in .env', async () => {
  const archive = await readBytes(await getResponse('/static/vellora/soundfont/original/Vellora_General.sf2.zip'));
  const files = unzipSync(archive);
  expect(Object.keys(files)).toEqual(['Vellora_General.sf2']);
  const envText = readFileSync('.env', 'utf8');
  // The line break makes sure that the whole number matches: a size of 123 must not be found in
  // 1234.
  expect(envText).toContain(`VITE_SOUNDFONT_SIZE=${files['Vellora_General.sf2']!.length}\n`);
  expect(envText).toContain(`VITE_SOUNDFONT_ARCHIVE_SIZE=${archive.length}\n`);
});

// The folder is the first character of the search text, and the file name is the text itself.
// `%E5%A4%9C` is 夜. Spaces at the start or end of the text, written as `%20`, don't prevent a
// match.
test.each([
  ['suggestions/m/moonl', ['moonlight walk']],
  ['suggestions/g/glass', ['glass staircase']],
  ['suggestions/%E5%A4%9C/%E5%A4%9C', ['夜の歌']],
  ['suggestions/n/noctu', expect.arrayContaining(['nocturne', 'nocturne with fireflies'])],
  ['ebook_suggestions/b/bach%20', ['bach for everybody']],
  ['ebook_suggestions/%20/%20pian', expect.arrayContaining(['piano', 'piano studies by candlelight'])],
])('%s returns the matching suggestions', async (path, suggestions) => {
  expect(await (await getResponse(`/static/vellora/search/${path}.js`)).json()).toEqual({ suggestions });
});

test.each([
  '/files/avatars/101.svg',
  '/files/avatars/artist-1.svg',
  '/files/covers/101.svg',
  '/files/hubs/icon-piano',
  '/files/courses/301.svg',
  '/files/courses/301050/file.pdf',
  '/files/songbooks/401.svg',
  '/static/courses/301',
  '/static/songbooks/401',
  '/legal/terms',
  '/legal/privacy',
  '/user/password',
  '/consent/required',
  '/consent/optional',
  '/user/2',
  '/user/2/scores/1001',
])('%s exists', async (path) => {
  expect((await getResponse(path)).status).toBe(200);
});

// Most of these paths are close to existing ones. Material 301010 is a video and has no PDF, while
// 301050 is a score and has no playlist. The word “with” occurs in a suggestion, but finds
// nothing. Score 1006 is private, so even the page under its owner has to be missing.
test.each([
  `/files/scores/1001-${revision + 1}.vlpz`,
  `/files/scores/1001-${revision}.exe`,
  `/files/scores/7-${revision}.vlpz`,
  '/files/avatars/7777.svg',
  '/thumbs/7@180x252',
  '/files/courses/301010/file.pdf',
  '/files/courses/301050/index.m3u8',
  '/files/courses/301010/make.mjs',
  '/files/songbooks/7.html',
  '/static/vellora/search/suggestions/x/xylo.js',
  '/static/vellora/search/suggestions/w/with.js',
  '/static/vellora/search/ebook_suggestions/x/x.js',
  '/user/2/scores/1002',
  '/user/1/scores/1006',
])('%s returns a 404 and a web page', async (path) => {
  const response = await getResponse(path);
  expect([response.status, response.headers.get('Content-Type')]).toEqual([404, expect.stringContaining('text/html')]);
});
