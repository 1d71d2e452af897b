/*
 * Checks how accounts behave in the running app: signing up and in, expired sessions, signing out
 * and deleting an account. The tests act through the visible controls, then compare the screen
 * with the user's name in the app's store and the text in `localStorage`. They prepare the
 * service's behavior with requests to `/__test/settings` and `/__test/next`, which have to be sent
 * before the action that they should affect. Tests with two tabs open both in one browser context,
 * so that the tabs share their storage.
 */
import type { Page } from '@playwright/test';
import { signInWithPassword, openSignIn } from './signInSteps';
import { expect, getButton, getField, signIn, simulateOnScreenKeyboard, test } from './test';

/**
 * Describes just the part of the app's state that the tests read. The name is null for a guest,
 * and `currentScore` is missing until a score is open.
 */
interface Store {
  getState: () => {
    modules: {
      auth: { user: { name: string | null } };
      score: { currentScore?: { id: number }; currentPage: number };
    };
  };
}

/**
 * Loads the app at `url` and returns once its root element is visible. A test may call it again on
 * the same page to follow another link, because the stored session survives the navigation.
 */
async function startApp(page: Page, url = '/') {
  // Block the thumbnails: the service creates them on first use, and other requests would have to wait for them.
  await page.route('/thumbs/**', (route) => route.abort());
  await page.goto(url);
  await expect(page.getByTestId('app')).toBeVisible();
}

/**
 * Reads the name from the store inside the page, without waiting. Where the name changes some time
 * after an action, the tests have to poll this function.
 */
const getUserName = (page: Page) =>
  page.evaluate(() => (window.__device.app.store as Store).getState().modules.auth.user.name);

/**
 * Returns the keys and values of `localStorage` as one string, so that a test can search it
 * without knowing the key. The tests look for `eyJ`, the usual start of a JSON Web Token, because
 * that is how `{"` begins in Base64.
 */
const getStoredText = (page: Page) => page.evaluate(() => JSON.stringify(localStorage));

/** Lets the user's session expire at the next request to `path`. */
async function expireSessionAt(page: Page, path: string) {
  // Rejecting just `path` would not be enough, because the app could renew its session and repeat
  // the request. The refresh is prepared first, so that it is already set to fail when the first
  // request to `path` is rejected.
  for (const rejectedPath of ['/v2/auth/refresh', path])
    await page.request.post('/__test/next', { data: { path: rejectedPath, status: 401 } });
}

// The sign-up takes three attempts: one with the captcha closed, one with a name that is taken,
// and one that succeeds. The favorite that the guest asked for must still be added at the end.
test('a guest can sign up to add a favorite, and is still signed in after a reload', async ({ page }) => {
  await page.request.post('/__test/settings', { data: { captcha: true } });
  await startApp(page, '/?link=vellora://score/1001');
  await page.getByTestId('Close tooltip button').click();
  await getButton(page, 'Favorite').click();
  await getButton(page, 'Create account').click();
  await getField(page, 'Username').fill('anna');
  await getField(page, 'Email').fill('nadia@example.test');
  await getField(page, 'Password').fill('practice');
  // The eight letters of `practice` are rated as weak and keep the button disabled. With
  // `practice-9`, the form can be sent.
  await expect(page.getByText('Weak')).toBeVisible();
  await expect(getButton(page, 'Sign up')).toBeDisabled();
  await getField(page, 'Password').fill('practice-9');

  await getButton(page, 'Sign up').click();
  // Closing the captcha without solving it must leave the form usable, so the next step presses
  // the same button again.
  await page.getByTestId('device-captcha').getByRole('button', { name: 'Close' }).click();
  await getButton(page, 'Sign up').click();
  await page.getByTestId('device-captcha-solve').click();
  await expect(page.getByRole('alert')).toHaveText('The username anna is already taken');
  await getField(page, 'Username').fill('nadia');
  await getButton(page, 'Sign up').click();
  // The rejected attempt has used up the first solution, so the new name needs another captcha.
  await page.getByTestId('device-captcha-solve').click();
  await expect(page.getByText('Score added to favorites')).toBeVisible();

  // A reload discards the state in memory. The name can then only come from what the app has
  // stored or requests again.
  await page.reload();
  await expect(page.getByTestId('app')).toBeVisible();
  expect(await getUserName(page)).toBe('nadia');
});

test('when the service ends a session, its tokens are deleted, and another user can sign in', async ({ page }) => {
  await startApp(page);
  await openSignIn(page);
  await signInWithPassword(page, 'anna');
  expect(await getUserName(page)).toBe('anna');

  // Prepared before the reload, because the start screen searches for scores as it loads and so
  // runs into the rejection.
  await expireSessionAt(page, '/v2/score/search');
  await page.reload();
  await expect(page.getByTestId('app')).toBeVisible();
  await expect(page.getByText('Your session has expired')).toBeVisible();
  expect(await getStoredText(page)).not.toContain('eyJ');

  await page.getByText('Log In', { exact: true }).click();
  await signInWithPassword(page, 'ben@example.test');
  expect(await getUserName(page)).toBe('ben');
});

test('signing in again after an expired session returns to the same page and completes the interrupted action', async ({
  page,
}) => {
  // Returns the id of the open score and its page. While the score is still loading, the id is
  // undefined, which is why the first comparison polls.
  const getPosition = () =>
    page.evaluate(() => {
      const { score } = (window.__device.app.store as Store).getState().modules;
      return [score.currentScore?.id, score.currentPage];
    });
  await signIn(page);
  await startApp(page, '/?link=vellora://score/1001');
  await page.getByTestId('Close tooltip button').click();
  const { width, height } = page.viewportSize()!;
  // A tap near the right edge turns to page 2. The test needs a page other than the first one, or
  // it couldn't tell a kept position from a score that was opened anew.
  await page.touchscreen.tap(width - 20, 0.35 * height);
  await expect.poll(getPosition).toEqual([1001, 2]);

  await expireSessionAt(page, '/v2/collection/favorites');
  await getButton(page, 'Favorite').click();
  await expect(page.getByRole('heading', { name: 'Your session has expired' })).toBeVisible();
  // The score stays in the document behind the message, but is inert. Searching by label inside
  // `[inert]` still finds its button, while `getButton` must not find one that can be used.
  await expect(page.locator('[inert]').getByLabel('Favorite')).toBeVisible();
  await expect(getButton(page, 'Favorite')).toHaveCount(0);

  await getButton(page, 'Log In').click();
  await signInWithPassword(page, 'anna');
  // The score is already a favorite of this user, so the interrupted tap removes it. The message
  // appears without a second tap on the button, which shows that the app has repeated the action
  // itself.
  await expect(page.getByText('Removed from favorites')).toBeVisible();
  expect(await getPosition()).toEqual([1001, 2]);
});

// The first tab holds the unsent text and isn't touched after the session expires. Signing in
// happens in the second tab, and the first one has to notice it through what the tabs share.
test('an unsent comment survives an expired session, even if the user signs in again in another tab', async ({
  page,
  context,
}) => {
  await startApp(page);
  await openSignIn(page);
  await signInWithPassword(page, 'anna');
  await startApp(page, '/?link=vellora://comments?scoreId=1001');
  const commentField = page.getByRole('textbox', { name: 'Add a comment' });
  await commentField.click();
  await page.keyboard.type('Slower in bar 7');

  // The first tab is idle on the comments, so the search that the second tab sends when it starts
  // is what meets the rejection. Both tabs must then show the message.
  await expireSessionAt(page, '/v2/score/search');
  const otherTab = await context.newPage();
  await startApp(otherTab);
  for (const tab of [page, otherTab])
    await expect(tab.getByRole('heading', { name: 'Your session has expired' })).toBeVisible();
  await otherTab.reload();
  await getButton(otherTab, 'Log In').click();
  await signInWithPassword(otherTab, 'anna');
  await expect(otherTab.getByTestId('score-row').first()).toBeVisible();
  // The message has to disappear from the first tab without a reload, which would clear the field.
  await expect(getButton(page, 'Log In')).toHaveCount(0);
  await expect(commentField).toHaveValue('Slower in bar 7');
});

test('signing up after an expired session asks for the required consent and creates a new account', async ({
  page,
}) => {
  // Has to be sent before the app starts, so that the consent screen is already switched on when
  // the app loads.
  const settings = { consent_screen: 'korean', switches: { 'auth.consent': true } };
  await page.request.post('/__test/settings', { data: settings });
  await signIn(page);
  await startApp(page, '/?link=vellora://score/1001');
  await page.getByTestId('Close tooltip button').click();
  await expireSessionAt(page, '/v2/collection/favorites');
  await getButton(page, 'Favorite').click();

  // The expired session belongs to another user. Choosing a new Google account here must lead
  // through the consent to a new user named Hana, and not back to the earlier one.
  await getButton(page, 'Log In').click();
  await getButton(page, 'Continue with Google').click();
  await page.getByTestId('device-signin').getByLabel('Name').fill('Hana');
  await page.getByTestId('device-signin').getByLabel('Email').fill('hana@example.test');
  await page.getByTestId('device-signin-new').click();
  await page.getByRole('checkbox', { name: 'I agree to all of the following' }).click();
  await getButton(page, 'Create account').click();
  await expect(page.getByRole('heading', { name: 'Hana' })).toBeVisible();
  expect(await getUserName(page)).toBe('Hana');
});

test('on the sign-up screens in landscape, the focused field and the button can be reached above the keyboard', async ({
  page,
}) => {
  const settings = { consent_screen: 'korean', switches: { 'auth.consent': true } };
  await page.request.post('/__test/settings', { data: settings });
  await page.setViewportSize({ width: 844, height: 390 });
  await startApp(page);
  await openSignIn(page);
  await getButton(page, 'Create account').click();
  await getButton(page, 'Continue with email').click();
  await getField(page, 'Email').fill('hana@example.test');
  await getField(page, 'Username').fill('hana');
  // The keyboard appears while the username, filled last, has the focus. In a window 390 pixels
  // high, little room is left, so the app has to scroll the field into view. A ratio of 1 requires
  // the whole field to be visible.
  await simulateOnScreenKeyboard(page);
  await expect(getField(page, 'Username')).toBeInViewport({ ratio: 1 });
  await getButton(page, 'Continue').click();
  await expect(getField(page, 'Password')).toBeInViewport({ ratio: 1 });
});

test('after a sign-out, the next user sees their own favorites', async ({ page }) => {
  await startApp(page);
  await openSignIn(page);
  await signInWithPassword(page, 'ben');
  await expect(page.getByRole('heading', { name: 'ben' })).toBeVisible();
  // Shows that the search text does occur while a user is signed in. Without this step, the check
  // after the sign-out would also pass if tokens were stored in another form.
  expect(await getStoredText(page)).toContain('eyJ');
  await getButton(page, 'More actions').click();
  await page.getByText('Logout').click();

  await openSignIn(page);
  expect(await getStoredText(page)).not.toContain('eyJ');
  await signInWithPassword(page, 'anna');
  await page.getByRole('tab', { name: 'Scores' }).click();
  await page.getByTestId('score-card').filter({ hasText: 'Moonlight Walk' }).click();
  // The button must show the state for the second user, who has this score among the favorites,
  // and not a state left over from the first one.
  await expect(getButton(page, 'Favorite')).toHaveAttribute('aria-pressed', 'true');
});

test('at 200 % zoom on a phone, the button that shows the password stays in the field', async ({ page }) => {
  // Zooming to 200 % halves the size in CSS pixels, so a phone of 390 × 844 has 195 × 422 left.
  await page.setViewportSize({ width: 195, height: 422 });
  await startApp(page);
  await openSignIn(page);
  await getButton(page, 'Continue with email').click();
  await expect(getButton(page, 'Show password')).toBeInViewport({ ratio: 1 });
});

test('the sign-in button stays reachable above a keyboard that covers the page, which leaves no gap when it closes', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 640 });
  // Simulate Safari, where the keyboard only shrinks `visualViewport` and pushes the page up.
  await page.addInitScript(() => {
    const size = { width: innerWidth, height: innerHeight, offsetTop: 0, scale: 1 };
    // An init script runs before the scripts of the page, so the app finds this object from the
    // start. The property itself is fixed, but the fields of its value can change, which the
    // function below uses to resize it.
    Object.defineProperty(window, 'visualViewport', { value: Object.assign(new EventTarget(), size) });
  });
  await startApp(page);
  await openSignIn(page);
  await getButton(page, 'Continue with email').click();
  await getField(page, 'Username or email').focus();
  // Sets the new values before it sends the event, so that listeners already read the new size. It
  // then polls, since the app may need a moment to move the button.
  async function expectButtonInView(view: { height: number; offsetTop: number; scale: number }) {
    await page.evaluate((values) => {
      Object.assign(window.visualViewport!, values);
      window.visualViewport!.dispatchEvent(new Event('resize'));
    }, view);
    const isInView = async () => {
      const { y, height } = (await getButton(page, 'Sign in').boundingBox())!;
      // The whole button must lie within the visible part. With an offset of 20 and a height of
      // 330, that is from 20 to 350; after zooming, from 165 to 330.
      return y >= view.offsetTop && y + height <= view.offsetTop + view.height;
    };
    await expect.poll(isInView).toBe(true);
  }
  await expectButtonInView({ height: 330, offsetTop: 20, scale: 1 });
  // Zoom in and move to the lower half of what is above the keyboard.
  await expectButtonInView({ height: 165, offsetTop: 165, scale: 2 });
  // Removes the focus. Safari may then close the keyboard without reporting the new size.
  await page.keyboard.press('Escape');
  // The simulated viewport still reports a height of 165 here. The body must nevertheless return
  // to the full 640 pixels once no field has the focus.
  await expect(page.locator('body')).toHaveCSS('height', '640px');
});

test('signing in with Google or Facebook works unless the user cancels or doesn’t share an email address', async ({
  page,
}) => {
  await startApp(page);
  await openSignIn(page);
  await getButton(page, 'Continue with Google').click();
  await page.getByTestId('device-signin-cancel').click();
  await getButton(page, 'Continue with Facebook').click();
  await page.getByTestId('device-signin-without-email').click();
  await page.getByRole('alertdialog', { name: 'Email Permission Required' }).getByRole('button').click();
  // Neither a canceled sign-in nor one without an email address may create a user, so the name is
  // still null before the successful attempt.
  expect(await getUserName(page)).toBeNull();

  await getButton(page, 'Continue with Facebook').click();
  const dialog = page.getByTestId('device-signin');
  await page.getByTestId('device-signin-other').click();
  await dialog.getByLabel('Name').fill('Greta');
  await dialog.getByLabel('Email').fill('greta@example.test');
  await page.getByTestId('device-signin-new').click();
  await expect.poll(() => getUserName(page)).toBe('Greta');
});

/** Opens the dialog for deleting the account and returns the button that confirms it. */
async function openDeleteAccountDialog(page: Page) {
  await getButton(page, 'More actions').click();
  // The profile and the sheet that opens on it both have a button with this name. Searching inside
  // the dialog selects the second one.
  await page.getByRole('dialog').getByRole('button', { name: 'More actions' }).click();
  await getButton(page, 'Delete account').click();
  // The menu entry has the same name as the button that confirms, so the search is limited to the
  // alert. The button is returned without being pressed, which lets a test prepare the service's
  // answer first.
  return page.getByRole('alertdialog').getByRole('button', { name: 'Delete account' });
}

test('after deleting their account, the user continues as a guest', async ({ page }) => {
  await startApp(page);
  await openSignIn(page);
  await getButton(page, 'Create account').click();
  await expect(page.getByRole('link', { name: 'Privacy Policy' })).toBeInViewport({ ratio: 1 });
  // Opening the form must move the focus into the dialog, to exactly one element.
  await expect(page.getByRole('dialog').locator(':focus')).toHaveCount(1);
  await getField(page, 'Username').fill('leaving');
  await getField(page, 'Email').fill('leaving@example.test');
  await getField(page, 'Password').fill('practice-9');
  // More than one button can match this name, and a click on several matches would fail, so this
  // takes the last one in the document.
  await getButton(page, 'Sign up').last().click();
  await (await openDeleteAccountDialog(page)).click();

  await expect.poll(() => getUserName(page)).toBeNull();
  await expect(page.getByRole('tab', { name: 'Scores' })).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByTestId('score-row').first()).toBeVisible();
  await openSignIn(page);
  await signInWithPassword(page, 'anna');
  expect(await getUserName(page)).toBe('anna');
});

test('deleting an account deletes its data from the device, even if the app is open in another tab', async ({
  page,
  context,
}) => {
  await signIn(page);
  await startApp(page);
  const otherTab = await context.newPage();
  await startApp(otherTab);
  await expect(otherTab.getByTestId('score-row').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Profile' }).click();
  await (await openDeleteAccountDialog(page)).click();
  // The second tab gets no input after the deletion. Its name must become null as well, and
  // polling gives the change time to arrive.
  for (const tab of [page, otherTab]) await expect.poll(() => getUserName(tab)).toBeNull();
  expect(await getStoredText(page)).not.toContain('kv/1-persist');
});

test('with an expired session, an account is only deleted after the user has signed in again', async ({ page }) => {
  await signIn(page);
  await startApp(page);
  await page.getByRole('tab', { name: 'Profile' }).click();
  // Wait until the tab has loaded. Otherwise, its requests would get the errors that are prepared below.
  await expect(page.getByRole('progressbar').filter({ visible: true })).toHaveCount(0);
  // The dialog is opened before the errors are prepared, so that requests made on the way to it
  // can't use them up. The next request to the user's path is then the deletion.
  const confirmButton = await openDeleteAccountDialog(page);
  await expireSessionAt(page, '/v2/user/*');
  await confirmButton.click();
  await expect(page.getByRole('heading', { name: 'Your session has expired' })).toBeVisible();
  // The name is still there because the service has refused the deletion, and the app must not
  // clear the user's data before it succeeds.
  expect(await getUserName(page)).toBe('anna');

  await getButton(page, 'Log In').click();
  await signInWithPassword(page, 'anna');
  // Nobody confirms the deletion again: the app has to finish it by itself after the sign-in.
  await expect.poll(() => getUserName(page)).toBeNull();
});
