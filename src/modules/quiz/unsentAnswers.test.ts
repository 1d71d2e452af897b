/*
 * Runs the quiz thunks against a test service to check that saving one answer leaves the account's
 * other answers alone. The tests change the level as Anna or as a guest, then compare the texts in
 * her account, and often those in the store, with the expected ones. Held or failed replies fix
 * the order in which loads, saves and a sign-in overlap. The store, the marketing storage and the
 * timers are shared, so they are reset around each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { signIn, startAnew } from '@/modules/startedApp.test.setup';
import { TourSteps } from '@/modules/tour/tourSteps';
import { applyTourRouteParams } from '@/modules/tour/tourThunks';
import { getStoreValue, store } from '@/store';
import { callTestControl, send, createAccessToken } from '../../../service/testClient';
import { quizStoreChunk } from './quizStoreChunk';
import { markQuizOpened, endQuizThunk, loadTourAnswerThunk } from './quizThunks';
import type { TQuizSavedAnswer } from './quizTypes';

const { dispatch } = store;
const { actions, props } = quizStoreChunk;
const anna = 1;
const annasAnswers = {
  id37: ['Piano', 'Cello'],
  id40: ['Classical', 'Folk'],
  id43: ['Intermediate'],
  id85: ['30 to 44'],
};

/** Returns the answers in Anna's account, as another device would load them. */
async function getAccountAnswers() {
  // Uses a token of its own, so the result doesn't depend on who is signed in to the store. A page
  // 43 with the value "Intermediate" becomes id43: ['Intermediate'], which can be compared
  // directly with getQuizAnswersValues.
  const { body } = await send('GET /quiz/question-answer', { key: 2 }, await createAccessToken(anna));
  const pages = body as Required<TQuizSavedAnswer>[];
  return Object.fromEntries(pages.map((page) => [`id${page.quiz_page_id}`, page.values.map(({ value }) => value)]));
}

/** Replaces all answers in Anna's account from another device: violin, jazz, beginner, under 18. */
async function answerElsewhere() {
  // All four ids are sent under page 37, yet they are read back under their own pages, as
  // answersElsewhere lists them.
  const answers = JSON.stringify([{ quiz_page_id: 37, values: [361, 409, 517, 601] }]);
  await send('POST /quiz/question-answer', { quiz_id: 25, answers }, await createAccessToken(anna));
}
const answersElsewhere = { id37: ['Violin'], id40: ['Jazz'], id43: ['Beginner'], id85: ['Under 18'] };

/**
 * Limited to GET, so that a POST which saves answers to the same path isn't affected.
 */
const failNextRead = () => callTestControl('next', { method: 'GET', path: '/v2/quiz/question-answer', status: 500 });
const load = () => dispatch(loadTourAnswerThunk());

/** Starts to load the account's answers. Returns a function that delivers the reply and waits for the load to end. */
async function startSlowLoad() {
  const reply = holdAnswer('question-answer');
  const loading = load();
  await reply.arrived;
  // Returns a function because returning the promise itself from an async function would make the
  // caller wait for the held reply.
  return async () => {
    await reply.release();
    await loading;
  };
}

/** Opens the quiz at the question about the level, chooses "Virtuoso" and leaves the quiz. */
async function changeLevel(whileOpen = async () => {}) {
  // Comes first, so that the current user already owns the changes when the save calls
  // claimChanges, which would otherwise drop the choice.
  markQuizOpened();
  dispatch(actions.setQuizStep(2));
  dispatch(actions.setTourQuizDataFlatItem({ answerId: 529, title: 'Virtuoso', isMultiSelect: false }));
  await whileOpen();
  await dispatch(endQuizThunk());
}

beforeEach(async () => {
  // The reload that follows each quiz must not reach the next test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await startAnew();
  marketingStorage.clear();
});
afterEach(() => vi.useRealTimers());

// The save carries [529] for page 43 and empty lists for the other questions, whose answers the
// service must keep.
test.each([
  ['before the others have loaded', () => changeLevel()],
  [
    'after the others failed to load',
    async () => {
      await failNextRead();
      await load();
      await changeLevel();
    },
  ],
  ['while the others load', async () => changeLevel(await startSlowLoad())],
  [
    'when the others load after the quiz was left',
    async () => {
      // The load begins before the quiz opens, but its reply is delivered after the save.
      const finishLoad = await startSlowLoad();
      await changeLevel();
      await finishLoad();
    },
  ],
])('changing one answer on a new device keeps the others: %s', async (_, change) => {
  await signIn(anna);
  await change();
  const answers = { ...annasAnswers, id43: ['Virtuoso'] };
  expect(await getAccountAnswers()).toEqual(answers);
  await load();
  expect(getStoreValue(props.getQuizAnswersValues)).toEqual(answers);
});

test('changing one answer doesn’t undo changes that another device has made to other answers', async () => {
  await signIn(anna);
  await load();
  await answerElsewhere();
  applyTourRouteParams({ step: TourSteps.UPDATE_QUIZ_STEP });
  // The route change returns nothing to wait for, so the test polls until the reload has replaced
  // the old answers.
  await vi.waitFor(() => expect(getStoreValue(props.getQuizAnswersValues)).toEqual(answersElsewhere));
  await changeLevel();
  expect(await getAccountAnswers()).toEqual({ ...answersElsewhere, id43: ['Virtuoso'] });
});

test('an unsent answer is sent at the next start, and doesn’t clear the other answers', async () => {
  // Without changedPages, takeUnsentAnswers returns both pages: { id37: [], id43: [529] }. The
  // empty list must not remove "Piano" and "Cello".
  const answers = JSON.stringify([
    { quiz_page_id: 37, values: [], type: 'question' },
    { quiz_page_id: 43, values: [529], type: 'question' },
  ]);
  marketingStorage.set('unsentQuizAnswers-1', { quiz_id: 25, answers });
  await signIn(anna);
  await load();
  expect(await getAccountAnswers()).toEqual({ ...annasAnswers, id43: ['Virtuoso'] });
});

test('the answer of a guest who signs in while it is being saved doesn’t change the account', async () => {
  const reply = holdAnswer('question-answer');
  // Not awaited yet, because endQuizThunk waits for the save whose reply is held.
  const change = changeLevel();
  await reply.arrived;
  await signIn(anna);
  await reply.release();
  await change;
  expect(await getAccountAnswers()).toEqual(annasAnswers);
});

test('newer answers from the account replace old ones, even if another tab stores the old ones again', async () => {
  await signIn(anna);
  await load();
  await answerElsewhere();
  const finishLoad = await startSlowLoad();
  // Stores equal ids in new objects during the load. mergeChanges looks at the recorded changes,
  // and there are none, so the loaded pages still win.
  dispatch(actions.setQuizAnswers(structuredClone(getStoreValue(props.getQuizAnswers))));
  await finishLoad();
  expect(getStoreValue(props.getQuizAnswersValues)).toEqual(answersElsewhere);
});
