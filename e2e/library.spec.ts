/*
 * Tests the user's own lists: sets, uploads, favorites and scores saved for offline use. Most
 * tests sign in, open a screen by its link, change something, and then look at the list again,
 * often after leaving and reopening a screen, to see that the change was kept. Dragging runs
 * through a small pointer interface, so that one test covers both mouse and finger. Later tests
 * cut the network, abort thumbnail requests or make the test server fail, and check what the app
 * shows meanwhile and how it recovers. Failures are set up before the action that should run into
 * them.
 */
import type { Locator, Page } from '@playwright/test';
import { signInWithPassword } from './signInSteps';
import { createFinger, expect, getButton, getField, openApp, signIn, test } from './test';

/** Finds the dimmed container that a row has while it's being dragged. */
const getDimmedContainer = (row: Locator) => row.locator('xpath=ancestor::*[contains(@style, "opacity: 0.6")]');

/**
 * What a drag needs from an input device, in viewport coordinates. The calls go in the order down,
 * any number of moves, up. The last takes no position, so the pointer is released where the last
 * move left it.
 */
interface Pointer {
  down: (x: number, y: number) => Promise<unknown>;
  move: (x: number, y: number) => Promise<unknown>;
  up: () => Promise<unknown>;
}

const pointerFactories: Record<string, (page: Page) => Promise<Pointer>> = {
  mouse: async ({ mouse }) => ({
    // Playwright presses the mouse button wherever the mouse is, so it has to be moved there
    // first.
    down: (x, y) => mouse.move(x, y).then(() => mouse.down()),
    move: (x, y) => mouse.move(x, y),
    up: () => mouse.up(),
  }),
  finger: createFinger,
};

for (const [name, createPointer] of Object.entries(pointerFactories)) {
  // The group has no title of its own. It exists because the touch options below must differ
  // between the two runs, and they are fixed before the test body starts, when the browser context
  // is created.
  test.describe(() => {
    test.use({ hasTouch: name === 'finger', isMobile: name === 'finger' });

    test(`the last of 45 scores in a set can be dragged to the top by ${name}, and the new order is saved`, async ({
      page,
    }) => {
      await signIn(page);
      await openApp(page, { link: 'vellora://my_sets/My' });
      // Scroll to the oldest set, which is on the second page of the list.
      await page.getByTestId('set-row').first().hover();
      await page.mouse.wheel(0, 2000);
      await page.getByText('Sunday mornings').click();
      await expect(page.getByRole('heading', { name: 'Sunday mornings' })).toBeVisible();
      await getButton(page, 'Editing set').click();
      const rows = page.getByTestId('set-score');
      await expect(rows).toHaveCount(45);
      // Read before the drag, as the base for the expected order.
      const titles = await rows.allTextContents();
      const row = rows.last();
      await row.hover();
      // Measures anew on each call, since the row moves during the drag. A row without a box makes
      // this throw.
      const getMiddle = () => row.boundingBox().then((box) => box!.y + box!.height / 2);
      const startY = await getMiddle();

      const pointer = await createPointer(page);
      await pointer.down(200, startY);
      // Don't move before the drag has started, which the dimming shows. Earlier moves might not
      // count as part of it.
      await expect(getDimmedContainer(row)).toHaveCount(1);
      // Moves up in steps of 30 pixels, as a hand would, rather than in one jump. From 700, the
      // loop visits 700, 670 and so on down to 100. The line after it then goes to exactly 90.
      for (let y = startY; y > 90; y -= 30) await pointer.move(200, y);
      await pointer.move(200, 90);
      // The pointer now rests near the upper edge, and the list has to scroll by itself until the
      // option above the rows appears. With 45 rows, that takes longer than the default timeout
      // allows for.
      await expect(page.getByText('Make this set private')).toBeInViewport({ timeout: 30_000 });
      // Checked before the release, while the list has scrolled under a pointer that stood still.
      // The middle of the row may be anywhere between 68 and 112.
      expect(Math.abs((await getMiddle()) - 90), 'the row is still under the pointer').toBeLessThan(22);
      await pointer.up();
      // Only the dragged title changes its place relative to the others: A, B, C becomes C, A, B.
      // Comparing the whole list also catches rows that were swapped or lost on the way.
      const order = [titles.at(-1)!, ...titles.slice(0, -1)];
      await expect(rows).toHaveText(order);

      await getButton(page, 'Save changes').click();
      // The editor must be gone before the next lines look at the set's own page.
      await expect(page.getByTestId('CreateEditSet')).toHaveCount(0);
      // Screens further down the stack can still be in the document, so only visible rows count.
      await expect(page.getByTestId('score-row').filter({ visible: true }).first()).toContainText(order[0]!);
      await getButton(page, 'Editing set').click();
      // Opening the editor a second time shows the order that was saved, not what was left over
      // from the drag.
      await expect(rows).toHaveText(order);
    });
  });
}

test('a score can be dragged by its handle even if the mouse moves immediately after the press', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_sets/My' });
  await page.getByText('Learn next').click();
  await getButton(page, 'Editing set').click();
  const rows = page.getByTestId('set-score');
  await expect(rows).toHaveCount(3);
  // Rows can only be dragged once the list has measured them. Then each has an absolute position.
  await expect(rows.locator('xpath=ancestor::*[contains(@style, "position: absolute")]')).toHaveCount(3);
  const [firstTitle = '', ...otherTitles] = await rows.allTextContents();

  // The slider carries the title as its accessible name, and its parent element is the handle that
  // is grabbed.
  const handle = page.getByRole('slider', { name: firstTitle }).locator('..');
  await handle.hover();
  // This is the upper left corner of the handle, while hover() put the mouse at its center. The
  // 110 pixels below are therefore counted from the top edge.
  const { x, y } = (await handle.boundingBox())!;
  await page.mouse.down();
  // One single jump with no pause after the press, which is the case that this test is about.
  await page.mouse.move(x, y + 110);
  await expect(getDimmedContainer(rows.filter({ hasText: firstTitle }))).toHaveCount(1);
  await page.mouse.up();
  // A, B, C becomes B, C, A.
  await expect(rows).toHaveText([...otherTitles, firstTitle]);
});

test('a double tap on "Cancel" doesn’t press the button behind it', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_sets/My' });
  await page.getByText('Learn next').click();
  await getButton(page, 'Editing set').click();
  await getButton(page, 'Delete set').click();
  // "Cancel" appears where "Delete set" was tapped, and ignores taps at first.
  await getButton(page, 'Cancel').click({ trial: true });
  const box = (await getButton(page, 'Cancel').boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  const finger = await createFinger(page);
  // The second tap doesn't wait for the result of the first.
  await Promise.all([finger.down(x, y), finger.up(), finger.down(x, y), finger.up()]);
  await getButton(page, 'Save changes').click();
  await expect(page.getByTestId('CreateEditSet')).toHaveCount(0);
  // The test server keeps a list of the requests it got. Exactly one may have changed the set, the
  // one from "Save changes" above. Another would mean that a tap had saved it as well.
  const response = await page.request.get('/__test/requests?path=/v2/collection/set&method=PUT');
  expect((await response.json()).requests).toHaveLength(1);
});

/** Scrolls with the mouse wheel until the text is in view. */
async function scrollTo(page: Page, text: string) {
  // Wheel events go to whatever is under the mouse, so it must be over the list first.
  await page.mouse.move(200, 500);
  // Each try scrolls another 600 pixels and then gives the app 300 ms, so that further pages of
  // the list can load on the way. It scrolls down at least once and never up, so the text must be
  // below the current position.
  await expect(async () => {
    await page.mouse.wheel(0, 600);
    await expect(page.getByText(text, { exact: true }).filter({ visible: true })).toBeInViewport({ timeout: 300 });
  }).toPass({ timeout: 40_000 });
}

test('a guest can sign in to see their uploads, sort them and scroll to the last page', async ({ page }) => {
  await openApp(page, { link: 'vellora://library' });
  await page.getByText('Scores you have uploaded').click();
  await signInWithPassword(page, 'anna');
  await expect(page.getByRole('heading', { name: 'My Scores' })).toBeVisible();

  await getButton(page, 'Sort by').click();
  await page.getByText('By views (highest first)').click();
  // While the dialog is still open, the wheel would not reach the list.
  await expect(page.getByRole('dialog')).toBeHidden();
  await scrollTo(page, 'Sunday Polonaise');

  // Changing the order scrolls back to the top.
  await getButton(page, 'Sort by').click();
  await page.getByText('By views (lowest first)').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // A smaller value means higher up. With tops of 180 and 260, the difference below is -80, so
  // "Sunday Polonaise" comes first.
  const getTop = async (title: string) => (await page.getByText(title, { exact: true }).boundingBox())!.y;
  await expect
    .poll(async () => (await getTop('Sunday Polonaise')) - (await getTop('First Snow, Op. 9 No. 2')))
    .toBeLessThan(0);
  // The title that was at the far end in the opposite order must now be in view without any
  // scrolling.
  await expect(page.getByText('Sunday Polonaise', { exact: true })).toBeInViewport();

  await getButton(page, 'Go back').click();
  // The accessible name of the entry ends with the number of uploads, 32.
  await expect(page.getByRole('button', { name: /^Scores Scores you have uploaded.* 32$/ })).toBeVisible();
});

test('a score can be added to the oldest set and to a new one', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://score/1001' });
  await page.getByTestId('Close tooltip button').click();
  const addToSet = () => getButton(page, 'Add to set').click();

  await addToSet();
  await scrollTo(page, 'Sunday mornings');
  await page.getByRole('checkbox', { name: 'Sunday mornings' }).click();
  await getButton(page, 'Add to').click();
  await expect(page.getByText('Moonlight Walk was successfully added to set.')).toBeVisible();
  await getButton(page, 'Done!').click();

  await addToSet();
  await getButton(page, 'Create new set').click();
  // The text is typed without naming a field, so it goes wherever the focus is.
  await expect(page.getByRole('textbox', { name: 'Set title' })).toBeFocused();
  await page.keyboard.type('Saturday');
  // The same label as two steps before, but this press submits the title.
  await getButton(page, 'Create new set').click();
  await getButton(page, 'Done!').click();

  await addToSet();
  await scrollTo(page, 'Sunday mornings');
  // The array must match all checked boxes, in this order. A set that was checked by mistake would
  // make it fail.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveText(['Saturday', 'Sunday mornings']);
});

test('a list that reloads while another screen covers it stays at the same position', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_sets/My' });
  await scrollTo(page, 'Sunday mornings');
  await page.getByText('Sunday mornings').click();
  await getButton(page, 'Editing set').click();
  await getField(page, 'Set title').fill('Sunday evenings');
  await getButton(page, 'Save changes').click();
  const row = page.getByTestId('set-row').filter({ hasText: 'Sunday evenings' });
  // The list is still covered here, and the new title shows that it has reloaded. Going back
  // earlier could check the position before the reload has a chance to change it.
  await expect(row).toHaveCount(1);
  await page.goBack();
  await expect(row).toBeInViewport();
});

test('a saved score can be found and opened from the library while offline', async ({ page, context }) => {
  // Locators are looked up anew at each use, so these two serve both before and after the score
  // was open.
  const searchField = getField(page, 'Search');
  const rows = page.getByTestId('LibraryMain').getByTestId('score-row');
  await signIn(page);
  await openApp(page, { link: 'vellora://library' });
  await searchField.fill('moonlight walk');
  await rows.first().click();
  await page.getByTestId('Close tooltip button').click();
  await getButton(page, 'Save').click();
  await expect(page.getByText('Score has been saved for offline use')).toBeVisible();
  await expect(page.getByText('Like this score?')).toBeVisible();
  // Closes the question about the score, which would otherwise be in the way of the back button.
  await page.keyboard.press('Escape');
  await getButton(page, 'Go back').click();

  await context.setOffline(true);
  // Written in capitals, to show that the offline search ignores case too.
  await searchField.fill('MOONLIGHT');
  // Results from the service can't be had offline, so their heading must not appear.
  await expect(page.getByRole('heading', { name: /^Everywhere/ })).toBeHidden();
  await expect(page.getByRole('heading', { name: 'In Songbook 1' })).toBeVisible();
  // The saved copy shows no rating, unlike the favorite above it.
  await rows.filter({ hasText: 'Moonlight Walk', hasNotText: '·' }).click();
  await expect(page.locator('.score-sheet svg').first()).toBeVisible();
});

test('a saved score shows its stored thumbnail if the service can’t deliver one', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://score/1001' });
  await page.getByTestId('Close tooltip button').click();
  await getButton(page, 'Save').click();
  // Runs in the page, where the simulated device is a global. Listing the folder can fail, which
  // counts as no files yet, so that the poll goes on.
  const getPreviews = () => __device.files.list('/device/library/previews').catch(() => []);
  await expect.poll(() => page.evaluate(getPreviews)).toEqual(['1001.png']);

  // Block the thumbnails only after the preview has been stored. From then on, the picture can
  // come only from the device.
  await page.route('/thumbs/**', (route) => route.abort());
  await openApp(page, { link: 'vellora://librarySongbook' });
  // The natural width is 0 for a picture that can't be decoded, so 480 proves that the stored file
  // is intact.
  await expect(page.getByTestId('score-row').locator('img[src^="blob:"]')).toHaveJSProperty('naturalWidth', 480);
});

test('thumbnails that failed to load appear when the network is back', async ({ page }) => {
  await signIn(page);
  let failureCount = 0;
  await page.route('/thumbs/**', (route) => {
    failureCount++;
    return route.abort();
  });
  await openApp(page, { link: 'vellora://favorites' });
  // At least four requests must have failed before the list is checked for missing pictures.
  await expect.poll(() => failureCount).toBeGreaterThan(3);
  const picture = page.getByTestId('score-row').first().locator('img[src*="/thumbs/"]');
  await expect(picture).toHaveCount(0);

  await page.unroute('/thumbs/**');
  // Lifting the block tells the app nothing. It needs to see the connection go and come back, so
  // both states are reported in turn.
  for (const isConnected of [false, true])
    await page.evaluate((network) => __device.network(network), { isConnected, type: 'wifi' });
  await expect(picture).toHaveCount(1);
});

test.describe('in a wide window', () => {
  test.use({ viewport: { width: 1440, height: 900 } });

  test('the heading of a list is aligned with its rows', async ({ page }) => {
    await signIn(page);
    await openApp(page, { link: 'vellora://score/1001' });
    await page.getByTestId('Close tooltip button').click();
    await getButton(page, 'Add to set').click();
    const [heading, row] = [page.getByRole('heading', { name: /^Adding "/ }), page.getByRole('checkbox').first()];
    // Compares the left edges, and polls because they may still be moving while the sheet opens.
    await expect
      .poll(async () => Math.abs((await heading.boundingBox())!.x - (await row.boundingBox())!.x))
      .toBeLessThan(8);
  });
});

test('a list page that failed to load is retried when the user scrolls again or the network is back', async ({
  page,
  context,
}) => {
  await signIn(page);
  // Makes the server answer the request for page 2 with an error. This must be set up before
  // scrolling asks for that page.
  await page.request.post('/__test/next', { data: { path: '/v2/collection/sets', where: { page: '2' }, status: 500 } });
  // Start waiting before the app opens, or the response could arrive unnoticed.
  const failedResponse = page.waitForResponse((response) => response.status() === 500);
  await openApp(page, { link: 'vellora://my_sets/My' });
  await page.getByTestId('set-row').first().hover();
  await page.mouse.wheel(0, 2000);
  await failedResponse;
  await expect(page.getByText('Sunday mornings')).toBeHidden();
  // Scrolling has no effect until the app has processed the error.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(page.getByText('Sunday mornings')).toBeVisible({ timeout: 1000 });
  }).toPass();

  await openApp(page, { link: 'vellora://my_sets/My' });
  await page.getByTestId('set-row').first().hover();
  await context.setOffline(true);
  await page.mouse.wheel(0, 2000);
  // Shows that the list really scrolled while offline.
  await expect(page.getByTestId('set-row').first()).not.toBeInViewport();
  // Nothing scrolls after this, so a request for page 2 can only come from the return of the
  // network. The wait begins first, in order not to miss it.
  const retryResponse = page.waitForResponse(/collection\/sets\?.*page=2/);
  await context.setOffline(false);
  await retryResponse;
});
