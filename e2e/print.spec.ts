/*
 * Checks that an exported PDF looks like the score on the screen. A test generates MusicXML, opens
 * it in the engine's playground, and compares a screenshot with a rendering of the PDF, pixel by
 * pixel. Both steps in the page wait for entries in `playground.events`, a list that is emptied
 * when a score opens, so a score must be opened before it is exported. The size of the page, `A4`,
 * determines the viewport, the canvas and the size at which the pictures are compared.
 */
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { expect, test } from './test';

/**
 * Four px per millimeter of a sheet of 210 x 297 mm.
 */
const A4 = { width: 840, height: 1188 };
/** Renders pages at a scale that makes the lines of a staff sharp enough to compare. */
test.use({ viewport: A4, deviceScaleFactor: 3 });

const BAR_COUNT = 20;
const TIME_AND_CLEF = '<time><beats>4</beats><beat-type>4</beat-type></time><clef><sign>G</sign><line>2</line></clef>';

/**
 * A duration of 1 is a quarter, because the first bar sets `divisions` to 1. Four such notes fill
 * a bar.
 */
const createNote = (step: string, children = '', attributes = '') =>
  `<note ${attributes}><pitch><step>${step}</step><octave>5</octave></pitch><duration>1</duration><type>quarter</type>${children}</note>`;
const createSlur = (type: string) => `<notations><slur type="${type}" line-type="dashed" color="#009000"/></notations>`;
const createPart = (id: string, createBar: (index: number) => string) => {
  const bars = Array.from({ length: BAR_COUNT }, (_, i) => {
    // Only the first bar declares the time and the clef, which stay valid for the bars after it.
    const barAttributes = i ? '' : `<attributes><divisions>1</divisions>${TIME_AND_CLEF}</attributes>`;
    return `<measure number="${i + 1}">${barAttributes}${createBar(i)}</measure>`;
  });
  return `<part id="${id}">${bars.join('')}</part>`;
};

/** Creates a score with a part name of two lines, colored notes, a dashed green slur and an invisible voice. */
function createScore(title: string, composer: string, syllables: string) {
  // The texts go into the XML as they are, so they must not contain characters such as `&` or `<`.
  // The syllables repeat: with four of them, the bar with index 3 uses syllable 3 for its first
  // note and syllable 0 for its second.
  const lyrics = syllables.split(' ');
  const createLyric = (i: number) => `<lyric><text>${lyrics[i % lyrics.length]}</text></lyric>`;
  // Turns each of the four letters into a note, which gives a full bar for the second voice.
  const invisibleVoice = 'FAFA'.replace(/./g, (step) => createNote(step, '<voice>2</voice>', 'print-object="no"'));
  // The `backup` element goes back by four quarters, so that the invisible voice starts together
  // with the visible one and not after it.
  const createSoloBar = (i: number) =>
    createNote('C', createSlur('start') + createLyric(i), 'color="#E00000"') +
    createNote('D', createLyric(i + 1), 'color="#FF0000E0"') +
    createNote('E') +
    createNote('F', createSlur('stop')) +
    `<backup><duration>4</duration></backup>${invisibleVoice}`;
  return `<score-partwise version="4.0"><work><work-title>${title}</work-title></work>
    <identification><creator type="composer">${composer}</creator></identification>
    <part-list><score-part id="A"><part-name>Solo\nviolin</part-name></score-part>
    <score-part id="B"><part-name>Flute</part-name></score-part></part-list>
    ${createPart('A', createSoloBar)}${createPart('B', () => createNote('G') + createNote('A') + createNote('B') + createNote('G'))}</score-partwise>`;
}

/** Opens a score with the note size and margins of a printed page. */
const openScore = (page: Page, xml: string) =>
  page.evaluate(async (text) => {
    const margins = { top: 50, right: 50, bottom: 50, left: 50 };
    // An event left from an earlier score would end the wait below too soon.
    playground.events.splice(0);
    // A cursor would be in the screenshot but not in the PDF.
    playground.set({ showCursor: false });
    await playground.open(new TextEncoder().encode(text), { noteSize: 13, margins });
    // Looks once per frame and has no limit of its own. If the event doesn't come, the time limit
    // of the test ends it.
    while (!playground.events.some(({ name }) => name === 'onNoteSizeChanged'))
      await new Promise(requestAnimationFrame);
  }, xml);

/** Exports the open score to a PDF and resolves to a picture of its first page, rendered by a PDF library. */
async function renderPdf(page: Page) {
  // The width is passed as an argument, because a function that runs in the page can't see the
  // constants of the test.
  const pictureUrl = await page.evaluate(async (width) => {
    const path = '/device/caches/print.pdf';
    await playground.module.exportPdf(path);
    // The events are emptied only when a score opens, so a second export of the same score would
    // find the old event and not wait.
    while (!playground.events.some(({ name }) => name === 'onExportPdf')) await new Promise(requestAnimationFrame);
    // A width of 0 means that nothing has been drawn yet. The loop below waits until drawing gives
    // the canvas its real width.
    const canvas = Object.assign(document.createElement('canvas'), { width: 0 });
    canvas.style.width = `${width}px`;
    document.body.append(canvas);
    (await playground.openPdf(path)).draw(1, canvas);
    while (!canvas.width) await new Promise(requestAnimationFrame);
    canvas.remove();
    return canvas.toDataURL();
  }, A4.width);
  // The data URL has a header up to the comma, followed by the picture in Base64.
  return Buffer.from(pictureUrl.split(',')[1]!, 'base64');
}

/**
 * Returns the largest color difference between two pictures, from 0 to 255. Blurs both first, because their lines and
 * letters are antialiased differently.
 */
async function getMaxDifference(...pictures: Buffer[]) {
  // Scales both pictures to a width of 210 px and removes their transparency, so that equal
  // indexes refer to the same pixel and color channel even if the originals differ in resolution.
  const [firstPixels, secondPixels] = await Promise.all(
    pictures.map((picture) =>
      sharp(picture)
        .flatten({ background: '#fff' })
        .resize(A4.width / 4)
        .blur(2)
        .raw()
        .toBuffer(),
    ),
  );
  // Takes the maximum and not the average, in which a single missing sign would disappear among
  // thousands of white pixels.
  return firstPixels!.reduce((max, value, i) => Math.max(max, Math.abs(value - secondPixels![i]!)), 0);
}

// The texts need accented Latin, Cyrillic and Japanese letters, and the first title has a line
// break.
for (const [title, composer, syllables] of [
  ['Žluťoučký\nkůň', 'Leoš Janáček', 'Pří liš ďá bel'],
  ['Zażółć gęślą jaźń', 'Józef Elsner', 'ża ćma łoś źle'],
  ['Ночь', 'Михаил Глинка', 'Ночь ве сен ня'],
  ['夜の歌', '滝廉太郎', '夜 の 歌 よ'],
] as const)
  test(`a score by ${composer} looks the same in a PDF as on screen`, async ({ page }) => {
    await page.goto('/engine/platform/engine/playground.html');
    const view = page.locator('.score-view');
    const { y: viewTop } = (await view.boundingBox())!;
    // The view starts below the top of the window. The window grows by that distance, so that a
    // whole page fits into the screenshot.
    await page.setViewportSize({ ...A4, height: A4.height + viewTop });
    await openScore(page, createScore(title, composer, syllables));
    expect(await getMaxDifference(await view.screenshot(), await renderPdf(page))).toBeLessThan(10);
  });

test('a PDF is created even if its font never loads', async ({ page }) => {
  // The handler neither answers nor aborts, so the request stays open forever. The export must
  // stop waiting for the font by itself.
  await page.context().route('**/assets/fonts/tinos-*', () => {});
  await page.goto('/engine/platform/engine/playground.html');
  await openScore(page, createScore('Ночь', 'Михаил Глинка', 'Ночь'));
  expect((await renderPdf(page)).length).toBeGreaterThan(0);
});
