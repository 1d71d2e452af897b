/*
 * Checks that quiz answers survive slow, failed and competing requests, and that they stay with
 * the right account. Tests act through the store as this device, while getAccountAnswers and
 * answerOnOtherDevice talk to the test service directly with an account's token and so bypass the
 * app's state. Faults and held responses must be set up before the request they should hit. Just
 * the timeouts are faked, so network traffic runs in real time while retries and reloads wait for
 * the clock to be advanced.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NativeMD5 } from '@platform';
import { defaultRetryDelay } from '@/api';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, reloadPersistedState, resetStoreState, store, switchUser } from '@/store';
import { callTestControl, createAccessToken, createApiKeyHeaders, send } from '../../../service/testClient';
import { quizStoreChunk } from './quizStoreChunk';
import { markQuizOpened, endQuizThunk, loadTourAnswerThunk } from './quizThunks';
import type { TQuizSavedAnswer } from './quizTypes';

const { dispatch } = store;
const { actions, props } = quizStoreChunk;
const [annaId, doraId] = [1, 5];
/**
 * What Anna's account holds at the start of each test; Dora's holds nothing.
 */
const annasAnswers = {
  id37: ['Piano', 'Cello'],
  id40: ['Classical', 'Folk'],
  id43: ['Intermediate'],
  id85: ['30 to 44'],
};

/** Returns the answers in an account, as another device would load them. */
async function getAccountAnswers(userId = annaId) {
  const { body } = await send('GET /quiz/question-answer', { key: 2 }, await createAccessToken(userId));
  const pages = body as Required<TQuizSavedAnswer>[];
  return Object.fromEntries(pages.map((page) => [`id${page.quiz_page_id}`, page.values.map(({ value }) => value)]));
}

/** Replaces all answers in Anna's account from another device: violin, jazz, beginner, under 18. */
async function answerOnOtherDevice() {
  // The four values are sent under page 37 but come back under pages 37, 40, 43 and 85, as
  // otherDeviceAnswers lists them.
  const answers = JSON.stringify([{ quiz_page_id: 37, values: [361, 409, 517, 601] }]);
  await send('POST /quiz/question-answer', { quiz_id: 25, answers }, await createAccessToken(annaId));
}
const otherDeviceAnswers = { id37: ['Violin'], id40: ['Jazz'], id43: ['Beginner'], id85: ['Under 18'] };

const failNext = (method: 'GET' | 'POST', fault: object = { status: 500 }) =>
  callTestControl('next', { method, path: '/v2/quiz/question-answer', ...fault });
/** Chooses "Virtuoso" without a network. */
async function changeLevelOffline() {
  // Three drops cover the first request and two retries. The change isn't awaited until the clock
  // has moved by two retry delays, because the faked timers would otherwise never fire.
  await failNext('POST', { drop: 'before', times: 3 });
  const change = changeLevel();
  await vi.advanceTimersByTimeAsync(2 * defaultRetryDelay);
  await change;
}
const load = () => dispatch(loadTourAnswerThunk());

/** Signs in on the service from this device. If the account has no answers, it gets those of the device's guest. */
const signInOnService = async (field: string) =>
  send('PUT /auth/login', { field, password: 'practice-1' }, '', createApiKeyHeaders(await NativeMD5.getClientId()));

/** Starts to load the account's answers. Returns a function that delivers the reply and waits for the load to end. */
async function startSlowLoad() {
  // The hold has to exist before the load sends its request, or the reply could get through.
  const slowResponse = holdResponse('question-answer');
  const loading = load();
  await slowResponse.arrived;
  return async () => {
    await slowResponse.release();
    await loading;
  };
}

/** Opens the quiz at the question about the level, chooses "Virtuoso" and leaves the quiz. */
async function changeLevel(whileOpen = async () => {}) {
  markQuizOpened();
  // Steps count from 0, so 2 is page id43, 0 is id37 and 3 is id85.
  dispatch(actions.setQuizStep(2));
  dispatch(actions.setTourQuizDataFlatItem({ answerId: 529, title: 'Virtuoso', isMultiSelect: false }));
  // Runs after the choice but before the save, so a load can finish while the choice is still
  // unsaved.
  await whileOpen();
  await dispatch(endQuizThunk());
}

beforeEach(async () => {
  // The reload that follows each quiz must not reach the next test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await resetApp();
});
afterEach(() => vi.useRealTimers());

test.each([
  ['before the others have loaded', () => changeLevel()],
  [
    'after the others failed to load',
    async () => {
      await failNext('GET');
      await load();
      await changeLevel();
    },
  ],
  ['while the others load', async () => changeLevel(await startSlowLoad())],
  [
    'when the others load after the quiz was left',
    async () => {
      const finishLoad = await startSlowLoad();
      await changeLevel();
      await finishLoad();
    },
  ],
])('changing one answer on a new device keeps the others: %s', async (_, change) => {
  await signIn(annaId);
  await change();
  const answers = { ...annasAnswers, id43: ['Virtuoso'] };
  expect(await getAccountAnswers()).toEqual(answers);
  // A further load shows that the device ends up with the same answers as the account.
  await load();
  expect(getStoreValue(props.getQuizAnswersValues)).toEqual(answers);
});

test('changing one answer doesn’t undo changes that another device has made to other answers', async () => {
  await signIn(annaId);
  // This load leaves the device with answers that are out of date by the time it saves.
  await load();
  await answerOnOtherDevice();
  await changeLevel();
  expect(await getAccountAnswers()).toEqual({ ...otherDeviceAnswers, id43: ['Virtuoso'] });
});

test('a changed answer that could not be sent is merged with the account’s other answers at the next start', async () => {
  await signIn(annaId);
  await load();
  await changeLevelOffline();
  await answerOnOtherDevice();
  // Imitates a restart: the state in memory is dropped and what was persisted is read back,
  // including the unsent answer.
  dispatch(resetStoreState());
  dispatch(reloadPersistedState());
  await load();
  expect(await getAccountAnswers()).toEqual({ ...otherDeviceAnswers, id43: ['Virtuoso'] });
});

test('a changed answer that could not be sent survives a reset of the quiz', async () => {
  await signIn(annaId);
  await changeLevelOffline();
  dispatch(actions.resetState());
  await load();
  expect(await getAccountAnswers()).toEqual({ ...annasAnswers, id43: ['Virtuoso'] });
});

test('a rejected answer stays selected, and is part of the next save', async () => {
  await signIn(annaId);
  await load();
  await failNext('POST');
  await changeLevel();
  // A reload would start after a second, and end within a few requests.
  await vi.advanceTimersByTimeAsync(2000);
  // Each check is a real round trip, so five of them give an unwanted reload time to finish before
  // the selection is compared.
  for (let request = 0; request < 5; request++) expect(await getAccountAnswers()).toEqual(annasAnswers);
  expect(getStoreValue(props.getQuizAnswersValues)['id43']).toEqual(['Virtuoso']);

  dispatch(actions.setQuizStep(3));
  dispatch(actions.setTourQuizDataFlatItem({ answerId: 601, title: 'Under 18', isMultiSelect: false }));
  await dispatch(endQuizThunk());
  expect(await getAccountAnswers()).toEqual({ ...annasAnswers, id43: ['Virtuoso'], id85: ['Under 18'] });
});

test.each([
  ['is accepted', undefined],
  ['is lost', { drop: 'before' }],
  ['gets a 498', { status: 498 }],
  ['gets a 429', { status: 429 }],
])(
  'answers of a guest who signs in while they are being saved don’t change this or the next account: the request %s',
  async (_, fault) => {
    if (fault) await failNext('POST', fault);
    const slowResponse = holdResponse('question-answer');
    // Kept without awaiting, because the response is held until after the sign-in.
    const saves = [changeLevel()];
    await slowResponse.arrived;
    // A second answer is given while the first save is in flight, so both a running and a later
    // save meet the change of user.
    dispatch(actions.setQuizStep(0));
    dispatch(actions.setTourQuizDataFlatItem({ answerId: 361, title: 'Violin', isMultiSelect: true }));
    saves.push(dispatch(endQuizThunk()));
    await signInOnService('anna');
    await signIn(annaId);
    // The reply reaches the app only now, when Anna is already the user.
    await slowResponse.release();
    // Enough time for any retry.
    await vi.advanceTimersByTimeAsync(5000);
    await Promise.all(saves);
    expect(await getAccountAnswers()).toEqual(annasAnswers);
    // Dora's account is empty, so signing in would hand it any answers still kept for this
    // device's guest.
    await signInOnService('dora');
    expect(await getAccountAnswers(doraId)).toEqual({});
  },
);

test('the choices of a guest who signs in during the first tour are saved with the later ones', async () => {
  markQuizOpened();
  // Chosen but not saved, as the quiz is still open at sign-in. The later save replaces Anna's
  // whole list for id37, Piano and Cello, with it.
  dispatch(actions.setTourQuizDataFlatItem({ answerId: 361, title: 'Violin', isMultiSelect: true }));
  await signIn(annaId);
  await changeLevel();
  expect(await getAccountAnswers()).toEqual({ ...annasAnswers, id37: ['Violin'], id43: ['Virtuoso'] });
});

test.each([
  ['for the first time', false],
  ['again', true],
])(
  'an unsent answer of a guest doesn’t change the account when they sign in on this device %s',
  async (_, hasSignedInBefore) => {
    if (hasSignedInBefore) {
      await signIn(annaId);
      await load();
      // Without an id, the device returns to a guest.
      dispatch(switchUser());
    }
    await changeLevelOffline();
    await signIn(annaId);
    await load();
    expect(await getAccountAnswers()).toEqual(annasAnswers);
    expect(getStoreValue(props.getQuizAnswersValues)).toEqual(annasAnswers);
  },
);

test('newer answers from the account replace old ones, even if another tab stores the old ones again', async () => {
  await signIn(annaId);
  await load();
  await answerOnOtherDevice();
  const finishLoad = await startSlowLoad();
  // The clone has equal content but a new identity, as a write from another tab would, and it
  // arrives during the load. The reply must still win.
  dispatch(actions.setQuizAnswers(structuredClone(getStoreValue(props.getQuizAnswers))));
  await finishLoad();
  expect(getStoreValue(props.getQuizAnswersValues)).toEqual(otherDeviceAnswers);
});
