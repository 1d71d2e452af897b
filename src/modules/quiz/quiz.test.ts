/*
 * Runs the quiz's actions and thunks through the real store and checks the state they leave. The
 * first tests dispatch actions of `quizStoreChunk` directly, so they show how a quiz is stored,
 * how taps change the selection and how the step moves on. The tests under "saved answers" replace
 * the three service functions with spies and dispatch the load, send and end thunks, controlling
 * when each request settles. All tests share one store, so they rely on the reset before each
 * test, and most taps go to page 37, which is the first page of both the built-in quiz and the
 * test quiz.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { switchUser, getStoreValue, store } from '@/store';
import { fillContentWithReplacements } from './pageSettings';
import * as services from './quizServices';
import { getCurrentQuizQuestionId, getIsQuizDone, getTourQuizDataNew, quizStoreChunk } from './quizStoreChunk';
import { markQuizOpened, endQuizThunk, loadTourAnswerThunk, sendTourAnswersThunk } from './quizThunks';
import type { TQuiz, TQuizSavedAnswer } from './quizTypes';

prepareApp();
const { actions, getRoot } = quizStoreChunk;
const getState = () => getStoreValue(getRoot);
// Uses the whole initial state, because `resetState` leaves out `changedAnswers` and `changedBy`,
// and unsent answers would leak into the next test. `void` matters too: Vitest would call a
// function returned from this hook as a cleanup.
beforeEach(() => void store.dispatch(actions.setPartialFieldsCustom(quizStoreChunk.getInitialState())));

const createPage = (id: number, type = 'question') => ({
  id,
  type,
  external_id: `q${id}`,
  title: '',
  settings: '{}',
  answers: [],
});
/**
 * The middle page isn't a question, so `quizIds` becomes [37, 40] while `lastQuizStep` is still 2.
 * The pages have no answers, which is fine because selecting an answer doesn't look it up on the
 * page.
 */
const quiz: TQuiz = { id: 25, external_id: 2, pages: [createPage(37), createPage(50, 'social'), createPage(40)] };
/**
 * Toggles the answer on the current page, so a second call with the same id deselects it.
 */
const selectAnswer = (answerId: number, title: string) =>
  store.dispatch(actions.setTourQuizDataFlatItem({ answerId, title, isMultiSelect: true }));
/**
 * Numbers the answers from 1 by position: 'Piano', 'Violin' get the ids 1 and 2. Tests that select
 * answers by hand use the same ids, so that they match the saved ones.
 */
const createSavedAnswer = (pageId: number, ...values: string[]): TQuizSavedAnswer => ({
  quiz_page_id: pageId,
  values: values.map((value, index) => ({ answer_id: index + 1, value })),
});

test('the initial state contains the built-in quiz', () => {
  const { tourQuizDataNew } = getState();
  // Replaces each section with its answers and keeps answers without a section. The instrument
  // page has 6 + 7 + 4 + 5 + 3 + 1 = 26 choices in its six sections.
  const choices = Object.values(tourQuizDataNew).map(({ answers }) =>
    answers.flatMap(({ data, ...answer }) => data ?? [answer]),
  );
  expect(choices.map(({ length }) => length)).toEqual([26, 40, 5]);
  expect(tourQuizDataNew[0]!.title).toBe('What instruments do you play or would like to start playing?');
  expect(choices[1]![0]).toEqual({ id: 397, title: 'Traditional Classical', value: 'Classical' });
});

test.each<TQuiz>([
  { ...quiz, pages: [] },
  { ...quiz, id: undefined },
])('a quiz without pages or id restores the built-in quiz: %o', (invalidQuiz) => {
  // The name is part of `initialQuiz`. A valid quiz leaves it alone and restoring the built-in
  // quiz clears it, so it shows which of the two happened.
  store.dispatch(actions.setUserName('Clara'));
  store.dispatch(actions.setTourQuiz(quiz));
  expect(getState()).toMatchObject({
    lastQuizStep: 2,
    quizIds: [37, 40],
    quizAnalyticsUi: { id50: 'social' },
    userName: 'Clara',
  });
  store.dispatch(actions.setTourQuiz(invalidQuiz));
  store.dispatch(actions.resetTourStep());
  expect(getState()).toMatchObject({ quizIds: [], userName: '', tourQuizDataNew: { 0: { answers: { length: 6 } } } });
});

test('tapping an answer adds or removes both its id and its text', () => {
  const tapAnswer = (answerId: number, isMultiSelect = true) =>
    store.dispatch(actions.setTourQuizDataFlatItem({ answerId, title: `t${answerId}`, isMultiSelect }));
  // The second tap on 376 removes it again, which leaves 358 and 361 in the order of their
  // selection.
  [358, 376, 361, 376].forEach((id) => tapAnswer(id));
  expect([getState().quizAnswers['id37'], getState().quizAnswersValues['id37']]).toEqual([
    [358, 361],
    ['t358', 't361'],
  ]);

  // Step 2 of the built-in quiz is page 43, so the next taps change `id43`. With single selection,
  // 520 replaces 517, and tapping 520 once more leaves the list empty.
  store.dispatch(actions.setQuizStep(2));
  tapAnswer(517, false);
  tapAnswer(520, false);
  expect(getState().quizAnswers['id43']).toEqual([520]);
  tapAnswer(520, false);
  expect(getState().quizAnswers['id43']).toEqual([]);
});

// A match with the skip list adds 2 to the step instead of 1, so 0 becomes 2. On the last page it
// still adds 1, so 2 becomes 3, not 4. A null list skips nothing.
test.each([
  [0, [361], 2],
  [0, [1], 1],
  [0, null, 1],
  [2, [361], 3],
])(
  'on page %d, where answers %o skip a page, answer 361 leads to page %d',
  (startStep, skipNextAnswersIds, expectedStep) => {
    // Answer 361 is selected on both start pages, so the case on page 2 differs from the first one
    // only in being on the last page.
    store.dispatch(actions.setPartialFieldsCustom({ quizStep: startStep, quizAnswers: { id37: [361], id43: [361] } }));
    store.dispatch(actions.setQuizStepCustom({ skipNextAnswersIds }));
    expect(getState().quizStep).toBe(expectedStep);
    expect(getStoreValue(getTourQuizDataNew)?.id).toBe([37, 40, 43][expectedStep]);
    // Step 3 is past the last page, so there is no question whose id could be compared.
    if (expectedStep < 3) expect(getStoreValue(getCurrentQuizQuestionId)).toBe(`id${[37, 40, 43][expectedStep]}`);
  },
);

test('deselecting one of two answers with the same text keeps the other', () => {
  // The last entry deselects 394, which is at index 0, so index 0 is removed from both lists.
  // Matching by text instead would also remove the 'Other' of 541.
  for (const [answerId, title] of [
    [394, 'Other'],
    [358, 'Piano'],
    [541, 'Other'],
    [394, 'Other'],
  ] as const) {
    store.dispatch(actions.setTourQuizDataFlatItem({ answerId, title, isMultiSelect: true }));
  }
  expect(getState()).toMatchObject({
    quizAnswers: { id37: [358, 541] },
    quizAnswersValues: { id37: ['Piano', 'Other'] },
  });
});

// With `lastQuizStep` 2, update mode is done on step 2 and normal mode only on step 3. With a
// single page, step 0 must still be shown in update mode, so the quiz is done only from step 1.
test.each([
  { quizStep: 2, lastQuizStep: 2, isUpdateMode: false, isDone: false },
  { quizStep: 3, lastQuizStep: 2, isUpdateMode: false, isDone: true },
  { quizStep: 2, lastQuizStep: 2, isUpdateMode: true, isDone: true },
  { quizStep: 0, lastQuizStep: 0, isUpdateMode: true, isDone: false },
  { quizStep: 1, lastQuizStep: 0, isUpdateMode: true, isDone: true },
])('the quiz skips its last page in update mode, unless it has only one page: %o', ({ isDone, ...fields }) => {
  store.dispatch(actions.setPartialFieldsCustom(fields));
  expect(getStoreValue(getIsQuizDone)).toBe(isDone);
});

// The first answer is the one selected first, 361, although 358 comes first among the keys of the
// texts. Its text contains `$&`, which `String.replace` would expand to the matched placeholder if
// it were passed as a plain replacement string.
test.each([
  [
    'becomes the text for the first answer',
    { id37: [361, 358] },
    { id37: { 358: 'pianists', 361: '$& players' } },
    'Hello $& players!',
  ],
  ['stays if the page has no texts', { id37: [358] }, null, 'Hello {id37}!'],
  ['is removed if the user has not answered', {}, { id37: { 358: 'pianists' } }, 'Hello !'],
  ['is removed if the answer has no text', { id37: [1] }, { id37: { 358: 'pianists' } }, 'Hello !'],
])('a placeholder %s', (_, answers, placeholderTexts, filledText) => {
  expect(fillContentWithReplacements('Hello {id37}!', answers, placeholderTexts)).toBe(filledText);
});

describe('saved answers', () => {
  const getQuiz = vi.spyOn(services, 'quizDataService');
  const getAnswers = vi.spyOn(services, 'tourAnswersService');
  const sendAnswers = vi.spyOn(services, 'quizService');
  beforeEach(() => {
    // `mockReset` also drops unused one-time results and the call counts of the previous test. The
    // defaults set here are a loaded quiz, an account without answers and a send that succeeds.
    getQuiz.mockReset().mockResolvedValue(quiz);
    getAnswers.mockReset().mockResolvedValue([]);
    sendAnswers.mockReset().mockResolvedValue({});
  });

  test('are converted to names, each with its question', () => {
    store.dispatch(actions.setTourQuiz(quiz));
    store.dispatch(
      actions.setTourDataCustom({
        tourAnswers: [createSavedAnswer(37, 'Piano', 'Violin'), createSavedAnswer(40, 'Jazz')],
      }),
    );
    // `quizIds` now holds strings, because it comes from the saved answers and no longer from the
    // loaded pages.
    expect(getState()).toMatchObject({
      quizAnswersNames: ['Piano', 'Violin', 'Jazz'],
      quizQuestions: ['q37', 'q37', 'q40'],
      quizAnswers: { id37: [1, 2], id40: [1] },
      quizIds: ['37', '40'],
      isUpdateMode: false,
    });
  });

  test.each([
    ['the list is empty', []],
    ['their pages are in another order', [createSavedAnswer(40, 'Jazz'), createSavedAnswer(37, 'Piano')]],
    ['their page isn’t in the quiz', [createSavedAnswer(99, 'Yes')]],
  ])('restore the built-in quiz if %s', (_, tourAnswers) => {
    // Loading the quiz first sets `quizIds` to [37, 40], so the empty list below proves that the
    // built-in quiz was restored.
    store.dispatch(actions.setTourQuiz(quiz));
    store.dispatch(actions.setTourDataCustom({ tourAnswers }));
    expect(getState()).toMatchObject({
      quizAnswersNames: [],
      quizIds: [],
      isUpdateMode: true,
      tourQuizDataNew: { 0: { answers: { length: 6 } } },
    });
  });

  test('are requested with the external id of the loaded quiz, and stay if that request fails', async () => {
    getQuiz.mockResolvedValue({ ...quiz, external_id: 'x7' });
    getAnswers.mockResolvedValue([createSavedAnswer(37, 'Piano')]);
    await store.dispatch(loadTourAnswerThunk());
    expect(getAnswers).toHaveBeenCalledWith('x7');
    expect(getState()).toMatchObject({ quizAnswersNames: ['Piano'], isLoadingQuiz: false });

    // Restoring the built-in quiz would clear this name, so finding it afterwards shows that the
    // failed request reset nothing.
    store.dispatch(actions.setUserName('Clara'));
    getAnswers.mockRejectedValue(new Error('No network'));
    await store.dispatch(loadTourAnswerThunk());
    expect(getState()).toMatchObject({ quizAnswersNames: ['Piano'], quizExternalId: 'x7', userName: 'Clara' });
  });

  test('keep the quiz hidden until they have loaded, even if an older load fails meanwhile', async () => {
    let failOlderLoad = () => {};
    // Only the first load gets this pending promise. The second gets the default quiz and goes on
    // to request the answers, so the order of the two dispatches below matters.
    getQuiz.mockReturnValueOnce(new Promise((_, reject) => (failOlderLoad = () => reject(new Error('Aborted')))));
    let resolveAnswers = () => {};
    getAnswers.mockReturnValueOnce(new Promise((resolve) => (resolveAnswers = () => resolve([]))));
    const olderLoad = store.dispatch(loadTourAnswerThunk());
    const newestLoad = store.dispatch(loadTourAnswerThunk());
    // The older load is still waiting for its quiz, so this call must come from the newest one.
    // Only then does the older load fail, while the newest is waiting for its answers.
    await vi.waitFor(() => expect(getAnswers).toHaveBeenCalled());
    failOlderLoad();
    await olderLoad;
    expect(getState().isLoadingQuiz).toBe(true);
    resolveAnswers();
    await newestLoad;
    expect(getState().isLoadingQuiz).toBe(false);
  });

  test('are sent again before the next load if the service never replied', async () => {
    getAnswers.mockResolvedValue([createSavedAnswer(37, 'Piano')]);
    sendAnswers.mockRejectedValueOnce(new Error('Aborted'));
    store.dispatch(actions.setTourQuiz(quiz));
    selectAnswer(1, 'Piano');
    expect(await store.dispatch(sendTourAnswersThunk())).toBe(false);
    // This load sends the kept answers again and the service accepts them. The next load has
    // nothing left to send, so the total is two calls: the failed one and its repetition.
    await store.dispatch(loadTourAnswerThunk());
    await store.dispatch(loadTourAnswerThunk());
    expect(sendAnswers).toHaveBeenCalledTimes(2);
    expect(sendAnswers.mock.calls[1]).toEqual(sendAnswers.mock.calls[0]);
  });

  test('wait until the quiz that has their question is loaded', async () => {
    // The first load gets a quiz without pages, so the built-in one with pages 37, 40 and 43
    // stays. Later loads get a quiz with only page 85. Each changed answer therefore fits just one
    // of the two quizzes.
    getQuiz.mockResolvedValueOnce({}).mockResolvedValue({ ...quiz, pages: [createPage(85)] });
    store.dispatch(actions.setChangedAnswers({ id37: [361], id85: [601] }));
    for (let attempt = 0; attempt < 3; attempt++) await store.dispatch(loadTourAnswerThunk());
    // The body holds the answers as a JSON string with one entry per page. This collects the
    // answer ids of each call.
    const sentIds = sendAnswers.mock.calls.map(([{ answers }]) =>
      (JSON.parse(answers) as { values: number[] }[]).flatMap(({ values }) => values),
    );
    expect(sentIds).toEqual([[361], [601]]);
  });

  test('of a guest who signs in and out again aren’t sent for the next guest', async () => {
    sendAnswers.mockRejectedValueOnce(new Error('Aborted'));
    selectAnswer(1, 'Piano');
    await store.dispatch(sendTourAnswersThunk());
    // Signing in hands the guest's unsent changes to account 7, so the next guest must start
    // without them. The single call counted below is the failed attempt from before the switch.
    store.dispatch(switchUser(7));
    store.dispatch(switchUser());
    await store.dispatch(loadTourAnswerThunk());
    expect(sendAnswers).toHaveBeenCalledTimes(1);
  });

  test('are saved one after the other, so that older ones can’t arrive last', async () => {
    let resolveSend = () => {};
    sendAnswers.mockReturnValueOnce(new Promise((resolve) => (resolveSend = () => resolve({}))));
    store.dispatch(actions.setTourQuiz(quiz));
    selectAnswer(1, 'Piano');
    const olderSave = store.dispatch(sendTourAnswersThunk());
    // Lets the older save run for one microtask before the next tap. Its body is expected to hold
    // only answer 1, and the newer one both answers.
    await Promise.resolve();
    selectAnswer(2, 'Violin');
    const newerSave = store.dispatch(sendTourAnswersThunk());
    // Waits for a full timer turn, which runs all pending microtasks first. Without it, the count
    // of 1 could just mean that the newer save hadn't got to its request yet.
    await new Promise((resolve) => setTimeout(resolve));
    expect(sendAnswers).toHaveBeenCalledTimes(1);
    resolveSend();
    expect(await Promise.all([olderSave, newerSave])).toEqual([true, true]);
    const sentValues = sendAnswers.mock.calls.map(
      ([{ answers }]) => (JSON.parse(answers) as { values: number[] }[])[0]!.values,
    );
    expect(sentValues).toEqual([[1], [1, 2]]);
  });

  test.each([
    ['the quiz fails to load on a device that loaded it before', true, () => Promise.reject(new Error('No network'))],
    ['the quiz fails to load on a new device', false, () => Promise.reject(new Error('No network'))],
    ['the loaded quiz is empty', true, async () => ({})],
  ])('load even if %s, and the next change is sent', async (_, wasLoadedBefore, loadQuiz) => {
    // Page 85 isn't in the built-in quiz, so it can be sent later only if the page ids come from
    // the saved state and not from the built-in pages.
    getQuiz.mockResolvedValue({ ...quiz, pages: [createPage(37), createPage(85)] });
    getAnswers.mockResolvedValue([createSavedAnswer(37, 'Piano'), createSavedAnswer(85, '30 to 44')]);
    if (wasLoadedBefore) await store.dispatch(loadTourAnswerThunk());
    const { tourQuizDataNew, quizAnalyticsQuestions } = quizStoreChunk.getInitialState();
    // Imitates a restart of the app: these two fields aren't in the `persist` list, so they go
    // back to the built-in quiz, while `quizIds` and the answers stay.
    store.dispatch(actions.setPartialFieldsCustom({ tourQuizDataNew, quizAnalyticsQuestions }));

    getQuiz.mockImplementation(loadQuiz);
    await store.dispatch(loadTourAnswerThunk());
    expect(getState().quizAnswersNames).toEqual(['Piano', '30 to 44']);
    selectAnswer(2, 'Violin');
    await store.dispatch(sendTourAnswersThunk());
    // Page 37 has the saved answer 1 and the new answer 2. Page 85, which the user hasn't changed,
    // is sent with an empty list.
    expect(JSON.parse(sendAnswers.mock.lastCall![0].answers)).toEqual([
      { quiz_page_id: 37, values: [1, 2], type: 'question' },
      { quiz_page_id: 85, values: [], type: 'question' },
    ]);
  });

  // Passing the empty list to `setTourDataCustom` would restore the built-in quiz, clear the name
  // and turn on update mode. The load must leave all three as they are.
  test('that are empty, as in a new account, don’t reset the name and quiz of the first tour', async () => {
    store.dispatch(actions.setUserName('Nadia'));
    await store.dispatch(loadTourAnswerThunk());
    expect(getState()).toMatchObject({ userName: 'Nadia', quizIds: [37, 40], isUpdateMode: false });
  });

  test.each([
    [
      'the account has other answers',
      [createSavedAnswer(37, 'Piano'), createSavedAnswer(40, 'Jazz')],
      { id37: ['Violin'], id40: ['Jazz'] },
    ],
    ['the account has none', [], { id37: ['Violin'] }],
  ])('that load during the quiz don’t replace the selected ones: %s', async (_, tourAnswers, quizAnswersValues) => {
    // Selects an answer while the first request is under way, like a user who taps before the
    // saved answers arrive. Page 37 then keeps 'Violin', and the untouched page 40 takes 'Jazz'
    // from the account.
    getAnswers.mockResolvedValue(tourAnswers).mockImplementationOnce(async () => {
      selectAnswer(2, 'Violin');
      return tourAnswers;
    });
    // Fake timers keep the reload after the quiz from running in the next test.
    vi.useFakeTimers();
    markQuizOpened();
    await store.dispatch(loadTourAnswerThunk());
    await store.dispatch(endQuizThunk());
    vi.useRealTimers();
    expect(getState()).toMatchObject({ quizAnswersValues, isUpdateMode: false, lastQuizStep: 2 });
    expect(sendAnswers).toHaveBeenCalledTimes(1);
  });

  test('that load during the quiz don’t select the only answer again that the user has deselected', async () => {
    getAnswers.mockResolvedValue([createSavedAnswer(37, 'Piano')]);
    await store.dispatch(loadTourAnswerThunk());
    vi.useFakeTimers();
    markQuizOpened();
    // The load above has already selected answer 1, so this call deselects it and leaves an empty
    // list. That list counts as the user's choice until the quiz ends.
    selectAnswer(1, 'Piano');
    await store.dispatch(loadTourAnswerThunk());
    expect(getState().quizAnswersValues['id37']).toEqual([]);
    await store.dispatch(endQuizThunk());
    vi.useRealTimers();
    // With the quiz over, the service's answers apply again, and the mock still returns 'Piano'.
    await store.dispatch(loadTourAnswerThunk());
    expect(getState().quizAnswersValues['id37']).toEqual(['Piano']);
  });

  test('reload soon after the quiz, unless the user has opened it again', async () => {
    vi.useFakeTimers();
    markQuizOpened();
    await store.dispatch(endQuizThunk());
    markQuizOpened();
    // Covers the delay of the reload and also lets promises settle between timers. The reload
    // planned by the first `endQuizThunk` must not run, because the quiz was opened again in the
    // meantime.
    await vi.advanceTimersByTimeAsync(2000);
    expect(getQuiz).not.toHaveBeenCalled();
    await store.dispatch(endQuizThunk());
    await vi.advanceTimersByTimeAsync(2000);
    vi.useRealTimers();
    expect(getQuiz).toHaveBeenCalledOnce();
  });
});
