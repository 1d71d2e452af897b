/*
 * Drives the tour through rendered screens, finding elements by role, label and text, and checks
 * the result in the store, the device storage, the logged requests and the reported events. The
 * helpers differ in where they start: `openFirstTour` lists the tour before the app, as for a new
 * user, while `openTourAt` and `openUpdate` list the app first and then navigate to the tour.
 * Anything that changes a server reply, an experiment or a permission has to be set up before the
 * step that depends on it.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { describe, expect, test } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { getDateTimePickerModalState } from '@/legacy/dateTimePickerModal';
import { changeNotificationSubscribeStatus } from '@/legacy/notifications';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { loadTourAnswerThunk, waitForAnswersSave } from '@/modules/quiz/quizThunks';
import { renderScreens } from '@/modules/render.test.setup';
import { getReportedParams, getReportedTitles } from '@/modules/startedApp.test.setup';
import { openPreferencesUpdate } from '@/modules/tour/openPreferencesUpdate';
import { getStoreValue, globalStorage, store } from '@/store';
import { NewAlertNotifications } from '@/ui';
import { callTestControl, createAccessToken, getLoggedRequests, send } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import ScreenNotifications from './ScreenNotifications';
import './steps/Steps';
import { getRoutes, advanceTime, press, setExperiments, signInAnna, waitUntil } from './tour.test.setup';
import TourInstallScreen from './TourInstallScreen';

/**
 * Returns a component, not an element. It is called while the module loads, so the component type
 * stays the same across renders and the stack isn't remounted.
 */
const createStack = (screens: ScreenEntry[]) => () => (
  <StackNavigator screens={screens} screenOptions={{ headerShown: false }} />
);
const Empty = () => null;
const tour = {
  name: Screen.tourInstall,
  component: createStack([
    { name: Screen.tourInstall, component: TourInstallScreen },
    { name: Screen.notifications, component: ScreenNotifications },
  ]),
};
const app = {
  name: Screen.app,
  component: createStack([
    { name: Screen.tabNavigator, component: Empty },
    { name: Screen.hubMain, component: Empty },
  ]),
};

const quizSelectors = quizStoreChunk.props;
const waitForText = (text: string | RegExp) => waitUntil(() => screen.getByText(text));
/**
 * `getByRole` throws if the button isn't there, so a result of false means a button that is shown
 * and enabled.
 */
const isDisabled = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';
const isSignInShown = () => getStoreValue(authStoreChunk.props.getIsVisible);
const pressArrow = () => act(async () => device.key('ArrowRight'));
/**
 * Limited to POST, so reading the answers from the same path still works.
 */
const failNextSave = () => callTestControl('next', { method: 'POST', path: '/v2/quiz/question-answer', status: 500 });

const getSaveRequests = () => getLoggedRequests('/v2/quiz/question-answer', 'POST');

/**
 * The four ids arrive with the quiz, which the welcome loads. Going on before that would reach the
 * questions without their data.
 */
async function openFirstTour() {
  renderScreens([tour, app]);
  await waitUntil(() => expect(getStoreValue(quizSelectors.getQuizIds)).toHaveLength(4));
}

/**
 * The outer route and the screen inside it have the same name, so the params are nested: the outer
 * ones name the inner screen, and the inner ones carry the step.
 */
async function openTourAt(step: number) {
  renderScreens([app, tour]);
  await act(async () =>
    NavigationService.navigate(Screen.tourInstall, { screen: Screen.tourInstall, params: { step } }),
  );
}

/**
 * Picks one option on each of the four pages, in the order in which they are shown. The first two
 * pages allow several options, so theirs are checkboxes, while the last two have radio buttons.
 */
async function answerAll() {
  for (const [name, role] of [
    ['Piano', 'checkbox'],
    ['Pop', 'checkbox'],
    ['Professional', 'radio'],
    ['18 to 29', 'radio'],
  ]) {
    await press(name!, role);
    await press('Continue');
  }
}

/**
 * Here the step with the progress bar is passed by time and not by a press, so the clock moves on
 * once the bar is shown.
 */
async function waitForReminderStep() {
  await waitUntil(() => screen.getByRole('progressbar', { name: /Personalize/ }));
  await advanceTime(5000);
  await waitForText('Almost there!');
}

describe('the first tour', () => {
  test.each([1, 2])(
    'greets a signed-in user, saves the answers once and ends in the app (design %d)',
    async (design) => {
      setExperiments({ 5362: design });
      await signInAnna();
      await openFirstTour();
      await waitUntil(() => screen.getByRole('heading', { name: /you, anna$/ }));
      await press('Continue');
      await waitForText('What do you play?');
      // Nothing is selected yet, and a question can't be passed with the button until it has an
      // answer.
      expect(isDisabled('Continue')).toBe(true);
      await answerAll();
      await waitForText(/Thousands of pianists/);
      await press('Continue');
      await waitForText('199,329 scores were shared by Vellora composers last year');
      await waitForReminderStep();
      await waitForText(/at least 46 minutes/);
      await press('Continue');
      await waitUntil(() => expect(getRoutes()).toEqual(['App']));
      // The sign-in opens with a delay after the tour, as the test of the double tap shows.
      // Without this wait, the next check would pass even if the sign-in were about to open.
      await advanceTime(1000);

      expect(isSignInShown()).toBe(false);
      expect([marketingStorage.get('tourInstallshown'), globalStorage.get('isDeepLinkEnabled')]).toEqual([true, true]);
      // Maps quiz pages to the chosen answers. `Object.entries` gives the keys as strings, hence
      // `+page`, and lists integer keys in ascending order. That order matters, because the
      // request is compared as JSON text.
      const answerIdByPage = { 37: 358, 40: 400, 43: 526, 85: 604 };
      const answers = Object.entries(answerIdByPage).map(([page, id]) => ({
        quiz_page_id: +page,
        values: [id],
        type: 'question',
      }));
      // Comparing the whole list also proves that the answers were sent in a single request, not
      // one per question.
      expect((await getSaveRequests()).map(({ form }) => form)).toEqual([
        { quiz_id: '25', answers: JSON.stringify(answers) },
      ]);
      // The first character of `ui` is the step number: '7 - SET_NOTIFICATION_SCREEN' gives '7'.
      // There is no '1', because a signed-in user goes from the welcome straight to the greeting.
      expect(getReportedParams('Landing View').map((params) => (params as { ui: string }).ui[0])).toEqual([
        '0',
        '2',
        '3',
        '6',
        '7',
      ]);
      // An array in `toMatchObject` must match in length too, so this also checks that the end is
      // reported once.
      expect(getReportedParams('Tour End')).toMatchObject([
        {
          ui: '7 - SET_NOTIFICATION_SCREEN',
          funnel_source: 'Tour install',
          'quiz_answer.value': ['Piano', 'Pop', 'Professional', '18 to 29'],
          'quiz_answer.question': ['instrument', 'genre', 'level', 'age'],
        },
      ]);
    },
  );

  test('asks a guest for their name, but the right-arrow key skips this step', async () => {
    await openFirstTour();
    await pressArrow();
    const field = await waitUntil(() => screen.getByLabelText('Enter your name'));
    // A name of two spaces counts as empty.
    await fillField(field, '  ');
    expect(isDisabled('Continue')).toBe(true);
    await press('Login');
    // The sign-in dialog is open now, so the key must be ignored. The two views reported are the
    // welcome and the name step.
    await pressArrow();
    expect(getReportedParams('Landing View')).toHaveLength(2);

    act(() => void store.dispatch(authStoreChunk.actions.setIsVisible(false)));
    await pressArrow();
    // The text is matched in full, so this greeting has no name after it.
    await waitForText('Nice to meet you');
  });

  test('moves one step forward each time the right-arrow key is pressed', async () => {
    await openFirstTour();
    // The first three presses lead past the welcome, the name and the greeting. The fourth passes
    // all the questions at once, without answers.
    for (let step = 0; step < 4; step++) await pressArrow();
    await waitUntil(() => screen.getByRole('progressbar', { name: /Personalize/ }));
    await pressArrow();
    await waitForText('Almost there!');
    await pressArrow();
    await press('Turn on notification');
    await waitUntil(() => expect(getRoutes()).toEqual(['App']));
  });

  test('goes back through the answered questions, and keeps their answers', async () => {
    await signInAnna();
    await openFirstTour();
    await press('Continue');
    await press('Violin', 'checkbox');
    await press('Continue');
    await press('Jazz', 'checkbox');
    await press('Continue');
    await waitForText('How far have you come?');
    // Listed in the order of going back: from the third question to the second, then to the first.
    for (const question of ['What do you like to hear?', 'What do you play?']) {
      act(() => device.back());
      await waitForText(question);
    }
    expect(screen.getByRole('checkbox', { name: 'Violin' }).getAttribute('aria-checked')).toBe('true');
    // Continue leads to the second question again, not back to the third, from which the user
    // came.
    await press('Continue');
    await waitForText('What do you like to hear?');
  });

  test('goes back from the first question to the welcome screen, and keeps the name and the answer', async () => {
    await openFirstTour();
    await pressArrow();
    await fillField(await waitUntil(() => screen.getByLabelText('Enter your name')), 'Mia');
    await press('Continue');
    await press('Continue');
    await press('Violin', 'checkbox');
    act(() => device.back());
    await waitForText('Nice to meet you, Mia');
    await advanceTime(2000);
    act(() => device.back());
    await waitUntil(() => expect(screen.getByLabelText('Enter your name')).toHaveProperty('value', 'Mia'));
    act(() => device.back());
    await waitUntil(() => expect(screen.queryByLabelText('Enter your name')).toBeNull());
    // Going back sends nothing to the server, so the answer found again below was kept in the app.
    expect(await getSaveRequests()).toEqual([]);

    await pressArrow();
    await press('Continue');
    await press('Continue');
    await waitUntil(() => screen.getByRole('checkbox', { name: 'Violin', checked: true }));
  });

  test('reports each change of an answer, and reports a page as completed only once the next page is shown', async () => {
    await signInAnna();
    await openFirstTour();
    await press('Continue');
    // Selects Piano, adds Violin, then deselects Piano, which leaves Violin as the answer.
    for (const name of ['Piano', 'Violin', 'Piano']) await press(name, 'checkbox');
    fireEvent.click(screen.getByRole('button', { name: 'Continue' }));

    // 'Tour Quiz ' has 10 characters, so 'Tour Quiz Step View' becomes 'Step View'. At the end,
    // the view of the next page comes before the success of the page just left.
    expect(
      getReportedTitles()
        .filter((title) => title.startsWith('Tour Quiz'))
        .map((title) => title.slice(10)),
    ).toEqual(['Start', 'Step View', 'Option Select', 'Option Select', 'Option Unselect', 'Step View', 'Step Success']);
    // The second selection reports just the option that was tapped, although Piano was still
    // selected at that time.
    expect(getReportedParams('Tour Quiz Option Select')[1]).toMatchObject({
      value: 'instrument',
      'quiz_answer.value': ['Violin'],
    });
    expect(getReportedParams('Tour Quiz Option Unselect')).toMatchObject([
      { ui: 'question', 'quiz_answer.value': ['Piano'] },
    ]);
    expect(getReportedParams('Tour Quiz Step Success')).toMatchObject([
      { value: 'instrument', 'quiz_answer.value': ['Violin'] },
    ]);
  });

  test('ends with the permission screen and the sign-in even if the answers weren’t saved', async () => {
    await failNextSave();
    await openFirstTour();
    // A guest needs three presses to reach the questions, because the name step comes between the
    // welcome and the greeting.
    for (let step = 0; step < 3; step++) await pressArrow();
    await answerAll();
    await press('Continue');
    await waitForReminderStep();
    await advanceTime(1500);
    // The reminder is on at first, so this press turns it off. Continue then leads to the
    // permission screen.
    await press('Remind me every day at', 'checkbox');
    await press('Continue');

    await press('Turn on notification');
    await waitUntil(() => expect(getRoutes()).toEqual(['App']));
    expect(isSignInShown()).toBe(true);
    // 'Tour End' comes first because it is reported when the tour loses the focus, which happens
    // as the permission screen opens.
    expect(getReportedTitles().filter((title) => /^Tour (End|Notifications .* Click)/.test(title))).toEqual([
      'Tour End',
      'Tour Notifications Allow Click',
      'Tour Notifications No Click',
    ]);
  });

  test('is stored as finished on the device before the app’s state changes', async () => {
    await openTourAt(7);
    await waitForText('Almost there!');
    const storedValues: unknown[] = [];
    // Records the stored flag at each change of the store once the tour no longer counts as
    // running. The first record must already be true, or code that reacts to that change would
    // still find the tour unfinished. If nothing were recorded, the check would fail as well.
    const unsubscribe = store.subscribe(() => {
      if (!getStoreValue(authStoreChunk.props.getIsModalInTour))
        storedValues.push(marketingStorage.get('tourInstallshown'));
    });
    await pressArrow();
    unsubscribe();
    expect(storedValues[0]).toBe(true);
  });

  test('reports the ad campaign that led to the install, but not an organic install', async () => {
    const setConversionData = (data: Record<string, string>) =>
      act(() => void store.dispatch(analyticsStoreChunk.actions.setConversionData(data)));
    await openFirstTour();
    // Neither this organic install nor the campaign set after the tour is marked as finished may
    // be reported, so just 'spring' is expected below.
    setConversionData({ af_status: 'Organic' });
    setConversionData({ af_status: 'Non-organic', campaign: 'spring', af_ad: 'violin' });
    marketingStorage.set('tourInstallshown', true);
    setConversionData({ af_status: 'Non-organic', campaign: 'late' });

    // `campaign` becomes `utm_campaign` and `af_ad` becomes `utm_term`. Values that the data lacks
    // are reported as empty strings, not left out.
    const campaign = { utm_campaign: 'spring', utm_source: '', utm_content: '', utm_term: 'violin' };
    expect(getReportedParams('Tour Deeplink Start')).toEqual([campaign]);
    expect(getReportedParams('UTM Update')).toMatchObject([
      {
        ...campaign,
        'utm_params.value': ['', '', '', '', '', '', 'spring', '', '', '', 'violin', '', '', '', '', '', 1],
      },
    ]);
  });
});

describe('the reminder step', () => {
  const scheduledEvent = 'Tour Install: Daily reminder';
  const forbiddenEvent = `${scheduledEvent} - push-notifications forbidden`;

  // `initialStatus` is what the store holds beforehand, and `answer` is what the device replies
  // when it is asked. A refusal must still end the tour, but without scheduling a reminder.
  test.each([
    { initialStatus: true, answer: 'granted', event: scheduledEvent, reminderCount: 1 },
    { initialStatus: null, answer: 'granted', event: scheduledEvent, reminderCount: 1 },
    { initialStatus: null, answer: 'denied', event: forbiddenEvent, reminderCount: 0 },
    { initialStatus: false, answer: 'denied', event: forbiddenEvent, reminderCount: 0 },
  ] as const)(
    'ends the tour only once, even after a double tap: %o',
    async ({ initialStatus, answer, event, reminderCount }) => {
      device.permission('notifications', 'prompt', answer);
      store.dispatch(changeNotificationSubscribeStatus(initialStatus));
      await openTourAt(7);
      await waitForText(/at least 11 minutes/);
      // The button is looked up once and clicked twice in a row, so the second click comes before
      // the first one's asynchronous work has finished.
      const button = screen.getByRole('button', { name: 'Continue' });
      fireEvent.click(button);
      fireEvent.click(button);
      await waitUntil(() => expect(getRoutes()).toEqual(['App']));
      expect(isSignInShown()).toBe(false);
      await advanceTime(1000);

      // The sign-in isn't open yet when the app appears, but is after another 1000 ms.
      expect(isSignInShown()).toBe(true);
      // `forbiddenEvent` starts with `scheduledEvent`, so the filter catches both, and the
      // comparison rules out a second report as well as the wrong one.
      expect(getReportedTitles().filter((title) => title.startsWith(scheduledEvent))).toEqual([event]);
      expect(device.calls.filter(({ api }) => api.endsWith('localNotificationSchedule'))).toHaveLength(reminderCount);
    },
  );

  test('turns the reminder back on at the first tap on the time, and opens the time picker at the second', async () => {
    await openTourAt(7);
    // Turns the reminder off, so that the first tap on the time has something to turn back on.
    await press('Remind me every day at', 'checkbox');
    await press(/^\d\d:\d\d$/);
    expect(getStoreValue(getDateTimePickerModalState).isVisible).toBe(false);
    await press(/^\d\d:\d\d$/);
    const { value, onChange } = getStoreValue(getDateTimePickerModalState);
    // Adds 30 minutes to the time that the picker was given, so the new time differs from it
    // whatever the default is.
    const newTime = new Date(value.getTime() + 30 * 60_000);
    act(() => onChange(newTime));
    await press('Continue');
    await waitUntil(() =>
      expect(getReportedParams(scheduledEvent)).toEqual([
        { isAllowed: true, time: newTime.toTimeString().slice(0, 5), timeWasChanged: true },
      ]),
    );
  });

  test('shows the time of a reminder that is already set', async () => {
    const { setDailyReminderTime } = profileStoreChunk.actions;
    // Built as local time but stored in UTC, so the button shows 18:30 only if the time is
    // converted back to the local zone.
    store.dispatch(setDailyReminderTime(new Date(2026, 2, 4, 18, 30).toISOString()));
    await openTourAt(7);
    await waitUntil(() => screen.getByRole('button', { name: '18:30' }));
  });
});

describe('the preferences update', () => {
  // The order matters: the app loads its answers first, then `beforeOpening` can change them on
  // the server, and then the update opens. Waiting for the end of the loading keeps the tests from
  // acting on old answers.
  async function openUpdate(beforeOpening = async () => {}) {
    await store.dispatch(loadTourAnswerThunk());
    await beforeOpening();
    renderScreens([app, tour], <NewAlertNotifications />);
    await act(async () => openPreferencesUpdate(Screen.hubMain));
    await waitUntil(() => expect(getStoreValue(quizSelectors.getIsLoadingQuiz)).toBe(false));
  }

  test.each([
    { isRejected: false, toast: 'Your preferences have been updated' },
    { isRejected: true, toast: 'Your preferences could not be saved' },
  ])('returns to the screen that opened it, and shows "$toast"', async ({ isRejected, toast }) => {
    await signInAnna();
    await openUpdate();
    // Set after the opening and right before the changes, so that it hits the save that they
    // cause.
    if (isRejected) await failNextSave();
    await waitForText('Piano, Cello');
    await press(/Your Level/);
    await press('Virtuoso', 'radio');
    // The level is the third of four questions, so one press leaves it and the next one passes the
    // age, which already has an answer.
    await press('Continue');
    await press('Continue');
    await waitForText('Your current preferences');
    await press('Continue');
    await waitForReminderStep();
    await press('Remind me every day at', 'checkbox');
    await press('Continue');

    expect(getRoutes()).toEqual(['App']);
    expect(NavigationService.getEventSource()).toMatchObject({ routeName: 'HubMain', routeParams: { hubId: 9999 } });
    await waitForText(toast);
    // The new level stays in the app even if the server has rejected it.
    await waitUntil(() => expect(getStoreValue(quizSelectors.getQuizAnswersNames)).toContain('Virtuoso'));
  });

  test('shows the answers that the user has changed on another device', async () => {
    await signInAnna();
    await openUpdate(async () => {
      const answers = JSON.stringify([{ quiz_page_id: 37, values: [358, 361] }]);
      // Sent directly to the server, after the app has loaded its own answers. Seeing Violin
      // therefore shows that opening the update reads them again.
      await send('POST /quiz/question-answer', { quiz_id: 25, answers }, await createAccessToken(1));
    });
    await waitForText('Piano, Violin');
  });

  test('keeps an answer from another device if the user changes the question before the answers have loaded', async () => {
    await signInAnna();
    await store.dispatch(loadTourAnswerThunk());
    const token = await createAccessToken(1);
    const answers = JSON.stringify([{ quiz_page_id: 37, values: [358, 361] }]);
    await send('POST /quiz/question-answer', { quiz_id: 25, answers }, token);
    // Has to come before the update opens, because it holds back the reply to the read that the
    // opening starts.
    const reply = holdResponse('question-answer');
    renderScreens([app, tour]);
    await act(async () => openPreferencesUpdate(Screen.hubMain));
    // Makes sure that the read is under way before the user changes anything. Its reply is
    // released 2000 ms later.
    await reply.arrived;
    setTimeout(() => void reply.release(), 2000);
    await press(/Your Instruments/);
    await press('Guitar', 'checkbox');
    for (let page = 0; page < 4; page++) await press('Continue');
    await waitForText('Your current preferences');
    // Without this wait, the request below could read the answers before the save has reached the
    // server.
    await waitForAnswersSave();
    const { body } = await send('GET /quiz/question-answer', { key: 2 }, token);
    // The app had loaded Piano and Cello, and the other device saved Piano and Violin. Ticking
    // Guitar must be applied to the later list, which gives Piano, Violin and Guitar; sending the
    // app's old list would have lost Violin.
    expect(body[0].values.map(({ value }: { value: string }) => value)).toEqual(['Piano', 'Violin', 'Guitar']);
  });

  test('keeps an answer that is selected while the answers to another question are being saved', async () => {
    await signInAnna();
    await openUpdate();
    await press(/Your Level/);
    await press('Virtuoso', 'radio');
    await press('Continue');
    await press('Continue');
    await press(/Your Instruments/);
    await press('Violin', 'checkbox');
    // Gives the save of the level time to finish. If its result replaced all the answers in the
    // app, the tick on Violin would be gone by the check below.
    await advanceTime(1000);
    await waitUntil(() => expect(getStoreValue(quizSelectors.getIsLoadingQuiz)).toBe(false));
    await advanceTime(100);
    expect(screen.getByRole('checkbox', { name: 'Violin', checked: true })).toBeTruthy();
  });

  test('starts at the first question if there are no answers, even if the quiz was on a later page', async () => {
    await openUpdate();
    await answerAll();
    await waitForText('Your current preferences');
    await press(/Your Instruments/);
    await waitForText('What do you play?');
    // Pages count from 0, so with four questions a `quizStep` of 4 lies past the last one. With
    // the answers gone too, the quiz must return to page 0.
    act(
      () => void store.dispatch(quizStoreChunk.actions.setPartialFieldsCustom({ quizAnswersValues: {}, quizStep: 4 })),
    );
    await waitUntil(() => expect(getStoreValue(quizSelectors.getQuizStep)).toBe(0));
    await waitForText('What do you play?');
  });

  test('requires an answer to each question shown, and doesn’t finish the first tour when the user leaves', async () => {
    // Makes the quiz requests fail, so that the update has to work without the server. It then
    // asks two questions instead of four.
    await callTestControl('next', { path: '/v2/quiz/*', status: 500, times: 100 });
    await openUpdate();
    await press('Piano', 'checkbox');
    await press('Continue');
    await press('Pop', 'checkbox');
    await press('Continue');
    await waitForText('Your current preferences');
    expect(isDisabled('Continue')).toBe(false);
    // Empties the answer to the second question, which is one of those shown, so Continue must be
    // disabled again.
    act(
      () => void store.dispatch(quizStoreChunk.actions.setQuizAnswersValues({ id37: ['Piano'], id40: [], id43: [] })),
    );
    expect(isDisabled('Continue')).toBe(true);

    await press('Go back');
    expect(getRoutes()).toEqual(['App']);
    // The end is reported without a step, and the finished flag stays unset, so leaving the update
    // doesn't count as having completed the first tour.
    expect(getReportedParams('Tour End')).toMatchObject([{ ui: undefined }]);
    expect(marketingStorage.get('tourInstallshown')).toBeUndefined();
  });
});
