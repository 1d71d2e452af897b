/*
 * Checks that personal data stays with its owner when people share a device, and that a guest's
 * data moves to the account they create. The tests act through the visible interface, but read the
 * outcome from the app's store in the page. What a second user sees is compared with the same
 * user's data in a fresh browser context, so the expected values needn't be written down here.
 */
import type { Browser, Page } from '@playwright/test';
import { markAsKnownDevice, markTipsAsSeen } from '../tools/knownDevice.mjs';
import { signInWithPassword, logOut, openSignIn } from './signInSteps';
import { expect, getButton, getField, openApp, test } from './test';

/**
 * A value of type never can be assigned to anything, so the fields read below need no casts of
 * their own.
 */
type State = Record<string, Record<string, never>>;
interface AppStore {
  getState: () => State & { modules: State };
}

const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

/** Reads the data of the current user from the app's store. */
const readUserData = (page: Page) =>
  page.evaluate(() => {
    const { modules, favoriteScores, search, commonScores, userScores } = (
      window.__device.app.store as AppStore
    ).getState();
    // Keeps only the IDs, so other differences between score objects don't matter to the
    // comparisons. A list that is undefined counts as empty.
    const getIds = (scores: { id: number }[] = []) => scores.map(({ id }) => id);
    return {
      name: modules['auth']!['user']!['name'],
      savedScoreIds: getIds(modules['songbook']!['scores']),
      answers: modules['quiz']!['quizAnswersValues'],
      pedal: modules['score']!['pedalSettings'],
      searchTerms: Object.values<string>(modules['search']!['searchTerm']!).filter(Boolean),
      favorites: getIds(favoriteScores!['scores']!['items']),
      history: search!['searchHistory'],
      viewedScores: getIds(commonScores!['recentlyScores']),
      uploads: userScores,
    };
  });

/**
 * Saves the first score of the list and returns to the list. The user must not have saved a score
 * before, because the check waits for exactly one.
 */
async function saveScore(page: Page) {
  await openTab(page, 'Scores');
  await page.getByTestId('score-row').first().click();
  await expect(getButton(page, 'Settings')).toBeVisible({ timeout: 90_000 });
  await getButton(page, 'Save').click();
  // Saving may finish after the click, so the store is read repeatedly. Leaving the score earlier
  // could interrupt it.
  await expect.poll(async () => (await readUserData(page)).savedScoreIds).toHaveLength(1);
  // Signed-in users are then asked to rate the score.
  if ((await readUserData(page)).name) await page.keyboard.press('Escape');
  await getButton(page, 'Go back').click();
}

async function search(page: Page, text: string) {
  await openTab(page, 'Scores');
  // Accepts either of two kinds of search field, and first() avoids the error that Playwright
  // raises if both match.
  const field = page
    .getByTestId('BrowseMain')
    .getByRole('searchbox')
    .or(page.getByPlaceholder(/search/i))
    .first();
  await field.fill(text);
  await page.keyboard.press('Enter');
  await expect(page.getByTestId('score-row').first()).toBeVisible();
}

/** Opens every tab, so that each one loads its data about the user. */
async function openAllTabs(page: Page) {
  for (const name of ['Courses', 'Songbooks', 'My library', 'Profile', 'Scores']) {
    await openTab(page, name);
    // Only visible indicators count, as tabs in the background may keep theirs.
    await expect(page.getByRole('progressbar').filter({ visible: true })).toHaveCount(0);
  }
}

/** Signs a user in on a new device and resolves to their data there. */
async function readOnNewDevice(browser: Browser, address: string, name: string) {
  // A new context shares no cookies or storage with the page under test, so whatever is read there
  // comes from the account and not from an earlier user.
  const context = await browser.newContext({ baseURL: address, viewport: { width: 390, height: 844 } });
  await context.addInitScript(markAsKnownDevice);
  const page = await context.newPage();
  await openApp(page);
  await openSignIn(page);
  await signInWithPassword(page, name);
  await openAllTabs(page);
  const userData = await readUserData(page);
  await context.close();
  return userData;
}

// Defines one test per scenario. The prepare step runs right before logging out, so the offline
// case shows whether data is removed even when no server can be reached.
for (const [scenario, prepare] of [
  ['signed out', async () => {}],
  ['signed out while offline', (page: Page) => page.context().setOffline(true)],
] as const) {
  test(`after anna has used every tab and ${scenario}, dora sees the same as on a new device`, async ({
    page,
    browser,
    address,
  }) => {
    await openApp(page);
    await openSignIn(page);
    await signInWithPassword(page, 'anna');
    await openAllTabs(page);
    // Saving and searching leave traces in the saved scores, the viewed scores and the search
    // history, which the checks below would find.
    await saveScore(page);
    await search(page, 'walk');
    await prepare(page);
    await logOut(page);

    const appState = await page.evaluate(() => JSON.stringify((window.__device.app.store as AppStore).getState()));
    expect(appState).not.toMatch(/anna/i);
    // Entries whose key contains /1-persist/ are left out of this check.
    const storedEntries = await page.evaluate(() =>
      Object.entries(localStorage).filter(([key]) => !key.includes('/1-persist/')),
    );
    // Besides the name, this looks for eyJ, the Base64 form of the characters {" with which JSON
    // Web Tokens begin.
    expect(JSON.stringify(storedEntries)).not.toMatch(/anna|eyJ/);
    await expect(page.getByText('anna')).toHaveCount(0);

    // Needed after the offline scenario, as signing in requires a connection. It changes nothing
    // in the other one.
    await page.context().setOffline(false);
    await openSignIn(page);
    await signInWithPassword(page, 'dora');
    await openAllTabs(page);
    const expected = await readOnNewDevice(browser, address, 'dora');
    // The first page may still be loading data, so it is compared until it matches.
    await expect.poll(() => readUserData(page)).toEqual(expected);

    // Clearing the device must not delete anything from the account itself, so anna signs in once
    // more.
    await logOut(page);
    await openSignIn(page);
    await signInWithPassword(page, 'anna');
    await expect
      .poll(async () => (await readUserData(page)).savedScoreIds, 'anna still has her saved score')
      .toHaveLength(1);
  });
}

test('a guest who signs up keeps their saved scores, even after a restart', async ({ page }) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page);
  await saveScore(page);
  // Remembers the guest's IDs before signing up, so that the same scores are expected afterwards
  // and not just the same number.
  const { savedScoreIds } = await readUserData(page);
  await openTab(page, 'Profile');
  await page.getByText('Sign up', { exact: true }).click();
  await getField(page, 'Username').fill('nadia');
  await getField(page, 'Email').fill('nadia@example.test');
  await getField(page, 'Password').fill('practice-9');
  await getButton(page, 'Sign up').last().click();
  await expect.poll(() => readUserData(page)).toMatchObject({ name: 'nadia', savedScoreIds });

  // Reloading discards the store in memory, so the name and the scores have to be restored from
  // outside it.
  await page.reload();
  await expect(page.getByTestId('app')).toBeVisible();
  // Read once without polling: the data must be there as soon as the app is visible.
  expect(await readUserData(page)).toMatchObject({ name: 'nadia', savedScoreIds });
  await logOut(page);
  expect(await readUserData(page), 'the next guest has no saved scores').toMatchObject({
    name: null,
    savedScoreIds: [],
  });
});
