/*
 * Seeds the browser's storage with a signed-in session and a generated list of saved scores, then
 * opens the library through a deep link. The same text is typed key by key on two screens, and
 * each key is timed inside the page, from its keydown event to the first frame in which the
 * visible rows match. The slowest key of each screen becomes its result, so one slow key can
 * exceed the limit even if the median is low.
 */
import { createBenchmarkResult, median, openPhonePage, scoreRowSelector } from './benchHelpers.mjs';

const savedScoreCount = 2000;
const words = ['Waltz', 'Nocturne', 'Minuet', 'Étude', 'March', 'Sonata', 'Prelude', 'Polka'];
/**
 * Matches until its last character: index 193 gives "Nocturne No. 193" because 193 % 8 is 1.
 * Number 19 itself is an "Étude".
 */
const searchText = 'nocturne no. 19';

const createEntry = (_, index) => ({
  id: 100_000 + index,
  title: `${words[index % words.length]} No. ${index}`,
  offline: 'offline',
  isOffline: true,
  dateUpdated: index,
  lastTouchedAt: index,
  source: {},
});

/** Measures the time from a key press to its result on both screens where users can search their saved scores. */
export default async function benchLibrary(browser, address) {
  const page = await openPhonePage(browser);
  const session = await (await page.request.post(`${address}/__test/session`, { data: { user: 1 } })).json();
  const storedValues = {
    'default/currentUserId': 1,
    '1-persist/auth_modules': { token: session.token, refreshToken: session.refresh_token, user: { id: 1 } },
    '1-persist/songbook_modules': { scores: Array.from({ length: savedScoreCount }, createEntry) },
  };
  // Has to be registered before `goto`, so that the values are stored before the app's own scripts
  // read them.
  await page.addInitScript((values) => {
    for (const [key, value] of Object.entries(values)) localStorage.setItem(`kv/${key}`, JSON.stringify(value));
  }, storedValues);
  await page.goto(`${address}/?link=vellora://library`);

  await page.getByTestId('score-card').first().waitFor();
  const libraryTimes = await typeInto(page.getByTestId('LibraryMain'));
  await page.getByRole('button', { name: 'Clear' }).click();
  await page.getByText('Saved Scores').click();
  await page.getByRole('button', { name: 'Sort by' }).click();
  await page.getByText('By title A - Z').click();
  await page.getByText('By title A - Z').waitFor({ state: 'hidden' });
  const songbookTimes = await typeInto(page.getByTestId('LibrarySongbook'));
  await page.close();

  const createResult = (name, times) =>
    createBenchmarkResult(`Key press to result, ${savedScoreCount} saved scores: ${name}`, Math.max(...times), {
      limit: 50,
      note: `slowest of ${times.length}, median ${median(times).toFixed(0)} ms`,
    });
  return [createResult('Saved Scores', songbookTimes), createResult('Library', libraryTimes)];
}

/** Types the search text. Returns for each key the time in ms until only matching rows are in view. */
async function typeInto(screen) {
  const field = screen.getByRole('textbox');
  await field.focus();
  const times = [];
  for (const [index, key] of searchText.split('').entries()) {
    // The listener must be in place before the key is pressed. `trim` matters after a space:
    // "nocturne " is compared as "nocturne".
    await screen.evaluate(watchNextKey, [scoreRowSelector, searchText.slice(0, index + 1).trim()]);
    await field.press(key);
    times.push(await screen.evaluate((element) => element.timeToResult));
  }
  return times;
}

/** Runs in the page. Measures the time from the next key press until only matching rows are in view. */
function watchNextKey(screen, [selector, text]) {
  const isInView = (row) => {
    const { top, bottom } = row.getBoundingClientRect();
    return bottom > 0 && top < innerHeight;
  };
  function showsResult() {
    const rows = [...screen.querySelectorAll(selector)].filter(isInView);
    // `every` is true for an empty list, so the length check keeps a blank screen from counting as
    // a result.
    return rows.length > 0 && rows.every((row) => row.textContent.toLowerCase().includes(text));
  }
  // Kept on the element instead of returned, since `evaluate` would otherwise wait for a key that
  // isn't pressed until it's done.
  screen.timeToResult = new Promise((resolve) => {
    async function waitForResult({ timeStamp }) {
      // Waits for a frame before the first check, as rows from the previous key may already match.
      do await new Promise(requestAnimationFrame);
      while (!showsResult());
      resolve(performance.now() - timeStamp);
    }
    addEventListener('keydown', (event) => void waitForResult(event), { once: true, capture: true });
  });
}
