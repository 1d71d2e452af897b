/*
 * Walks through the tour that a new user sees at the first start, and through its later uses:
 * changing answers from the profile and announcing a feature after an update. The helpers each
 * cover a stretch of the tour and rely on the step before it: continueAsGuest ends where the
 * questions begin, answerQuestions expects one question per answer, and finishTour needs the
 * notification step. What the user chose is read from the app's store with getAnswers, mostly
 * after a reload to show that it was saved.
 */
import type { Page } from '@playwright/test';
import { expect, getButton, openApp, simulateOnScreenKeyboard, signIn, swipe, test } from './test';

const getHeading = (page: Page, name: string | RegExp) => page.getByRole('heading', { name });
const getTour = (page: Page) => page.getByTestId('TourInstall');

/** Taps "Continue" once the previous step, which has the same button, has faded out. */
async function pressContinue(page: Page) {
  await expect(getButton(page, 'Continue')).toHaveCount(1);
  await getButton(page, 'Continue').click();
}

/**
 * Takes one answer per step, in the order of the steps. Some questions allow several answers and
 * others just one, so both roles are tried. A click on a checkbox that is already checked would
 * clear it.
 */
async function answerQuestions(page: Page, ...answers: string[]) {
  for (const name of answers) {
    await page
      .getByRole('checkbox', { name, exact: true })
      .or(page.getByRole('radio', { name, exact: true }))
      .click();
    await pressContinue(page);
  }
}

async function continueAsGuest(page: Page) {
  await expect(getButton(page, 'Continue with email')).toBeVisible();
  // Moves on to the name field without signing in.
  await page.keyboard.press('ArrowRight');
  await page.getByRole('textbox', { name: 'Enter your name' }).fill('Clara');
  await page.keyboard.press('Enter');
  await expect(getHeading(page, 'Nice to meet you, Clara')).toBeVisible();
  await pressContinue(page);
}

async function finishTour(page: Page) {
  // Has to come before the tap, so that the simulated device has its permission set when the step
  // acts on it.
  await page.evaluate(() => __device.permission('notifications', 'prompt', 'granted'));
  await page.getByTestId('Tour install notification continue').click();
  await expect(getTour(page)).toHaveCount(0);
}

/**
 * Callers poll this, because a visible screen doesn't prove that the saved answers are back in the
 * store.
 */
const getAnswers = (page: Page) =>
  page.evaluate(() => {
    const store = __device.app.store as { getState: () => { modules: { quiz: { quizAnswersNames: string[] } } } };
    return store.getState().modules.quiz.quizAnswersNames;
  });

test.describe('the first start', () => {
  test.use({ isFirstStart: true });

  test('asks a new user the questions of the tour once, and keeps the answers after a reload', async ({ page }) => {
    await openApp(page);
    await getButton(page, 'Continue with email').click();
    await page.getByRole('textbox', { name: 'Enter your email' }).click();
    await page.keyboard.type('nadia@example.test');
    await page.keyboard.press('ArrowRight');
    await page.getByTestId('Create account button').click();
    // The greeting uses the part of the email address before the @.
    await expect(getHeading(page, 'Nice to meet you, nadia')).toBeVisible();
    await pressContinue(page);
    await answerQuestions(page, 'Violin');

    // Reloads in the middle of the tour. It starts again at the greeting, but the account and the
    // checked answer must still be there.
    await page.reload();
    await expect(getHeading(page, 'Nice to meet you, nadia')).toBeVisible();
    await pressContinue(page);
    await expect(page.getByRole('checkbox', { name: 'Violin' })).toBeChecked();
    // “Violin” is still checked, so “Piano” joins it. That's why four answers here lead to five in
    // the store at the end.
    await answerQuestions(page, 'Piano', 'Jazz', 'Professional', '18 to 29');
    await expect(page.getByText('Thousands of violinists')).toBeVisible();
    await pressContinue(page);
    await expect(page.getByText('at least 46 minutes')).toBeVisible();
    await finishTour(page);
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
    // The one reminder that the tour schedules once notifications are granted.
    expect(await page.evaluate(() => __device.notifications.scheduled().length)).toBe(1);

    await page.reload();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
    await expect.poll(() => getAnswers(page)).toEqual(['Violin', 'Piano', 'Jazz', 'Professional', '18 to 29']);
  });

  test.describe('in landscape', () => {
    // At a height of 390, the on-screen keyboard leaves little room for the form.
    test.use({ viewport: { width: 844, height: 390 } });

    test('keeps the focused field above the keyboard, and lets the user scroll to the button', async ({ page }) => {
      await openApp(page);
      await getButton(page, 'Continue with email').click();
      await page.getByTestId('Login button').click();
      await page.getByRole('textbox', { name: 'Username or email' }).fill('anna');
      const passwordField = page.getByRole('textbox', { name: 'Password' });
      await passwordField.click();
      await simulateOnScreenKeyboard(page);
      await expect(passwordField).toBeInViewport({ ratio: 1 });
      await page.keyboard.type('practice-1');
      // A negative distance moves the finger up, which brings the button below the fields into
      // view.
      await swipe(page, page.getByRole('textbox', { name: 'Username or email' }), -100, { pauseAtEnd: true });
      await expect(getButton(page, 'Sign in')).toBeInViewport({ ratio: 0.5 });
      await getButton(page, 'Sign in').click();
      await expect(getHeading(page, 'Nice to meet you, anna')).toBeVisible();
    });
  });

  test('shows German texts on a German phone, even in the phone’s own dialogs', async ({ page }) => {
    await openApp(page, { locale: 'de-DE' });
    await getButton(page, 'Weiter mit Google').click();
    // Both the app's button and this dialog of the simulated phone have to follow the locale.
    const dialog = page.getByRole('dialog', { name: 'Konto auswählen' });
    await dialog.getByRole('button', { name: 'Abbrechen' }).click();
    await expect(dialog).toHaveCount(0);
  });

  test('from a campaign link opens the link’s target after the tour, even with reduced motion', async ({ page }) => {
    await page.emulateMedia({ reducedMotion: 'reduce' });
    // The link is handed over at the start but must wait until the tour and the sign-in dialog are
    // done.
    await openApp(page, { deferred: 'hub_section:1' });
    await continueAsGuest(page);
    await answerQuestions(page, 'Piano', 'Jazz', 'Beginner', '18 to 29');
    await pressContinue(page);
    await page.getByRole('checkbox', { name: 'Remind me every day at' }).click();
    await pressContinue(page);
    await getButton(page, 'Not now').click();

    await expect(page.getByRole('dialog')).toContainText('Continue with email');
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(page.getByTestId('HubMain')).toBeVisible();
    // Going back must lead to the start screen, so the target has to be opened on top of it, not
    // in its place.
    await page.goBack();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
    // A second sign-in dialog would cover the tabs.
    await page.getByRole('tab', { name: 'Courses' }).click();
    await expect(page.getByTestId('CoursesMain')).toBeVisible();
  });

  test('asks built-in questions if the service can’t be reached, and keeps the answers after a reload', async ({
    page,
  }) => {
    // Set before the app opens, so that even the first request for the questions fails.
    await page.route('/v2/**', (route) => route.abort());
    await openApp(page);
    await continueAsGuest(page);
    await answerQuestions(page, 'Piano', 'Jazz', 'Virtuoso');
    await finishTour(page);
    await expect(page.getByRole('dialog')).toContainText('Continue with email');
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toBeHidden();
    // toBeHidden passes at once if there is no dialog, so it can't notice one that opens again a
    // moment later. The fixed wait gives it time to appear.
    await page.waitForTimeout(1000);
    await expect(page.getByRole('dialog')).toBeHidden();

    // With the service back, the reloaded app must still show the answers given without it.
    await page.unroute('/v2/**');
    await page.reload();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
    await expect.poll(() => getAnswers(page)).toEqual(['Piano', 'Jazz', 'Virtuoso']);
  });
});

test('the answers of the tour can be changed from the profile', async ({ page }) => {
  await signIn(page);
  await openApp(page);
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText(/Intermediate, 30 to 44/).click();
  await page.getByRole('button', { name: /Your Age/ }).click();
  // Wait until the step has faded out. Otherwise, it would be in the page twice when it comes back.
  await expect(getHeading(page, 'Your current preferences')).toHaveCount(0);
  // Only the age is answered again. The profile must then read “Intermediate, 45 to 59”, with the
  // level unchanged.
  await answerQuestions(page, '45 to 59');
  await expect(getHeading(page, 'Your current preferences')).toBeVisible();
  await pressContinue(page);
  await finishTour(page);
  await expect(page.getByText('Your preferences have been updated')).toBeVisible();
  await expect(page.getByText(/Intermediate, 45 to 59/)).toBeVisible();
});

test('the announcement of a new feature is shown after an update, but not again after the next update', async ({
  page,
}) => {
  await signIn(page);
  // Opening build 9 first makes the next start an update rather than a first start. The step from
  // 9 to 10 also matters because “10” sorts before “9” when compared as text.
  await openApp(page, { build: '9' });
  await openApp(page, { build: '10' });
  await expect(getHeading(page, /New\s+feature\s+alert/)).toBeVisible();
  await pressContinue(page);
  await getButton(page, 'Not now').click();
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  // “Cello” is never tapped here; continuing from the announcement is what adds it to the answers.
  await expect.poll(() => getAnswers(page)).toContain('Cello');

  // The announcement has been answered, so a higher build number alone must lead straight to the
  // start screen.
  await openApp(page, { build: '11' });
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
});
