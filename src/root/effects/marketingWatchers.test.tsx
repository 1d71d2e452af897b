/*
 * Tests two watchers against the real store: one that marks the update tour as seen after a
 * sign-out, and one that loads the quiz answers when the user changes. Both tests change the auth
 * chunk and then read the resulting store values. The quiz test also uses the test server's
 * accounts and its request log, and its steps build on each other.
 */
import { act, render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { switchUser, getStoreValue, store, StoreProvider } from '@/store';
import { getLoggedRequestFields, createAccessToken } from '../../../service/testClient';
import { QuizAnswersLoader, SkipUpdateTourAfterSignOut } from './marketingWatchers';

prepareApp();

// Both rows end signed out and differ in the state at the mount. The first goes from signed in to
// signed out, so 20240101 becomes `tourId`. The second signs in after the mount, which the watcher
// doesn't count, so 20240101 stays.
test.each([
  ['counts as seen if the user was signed in at the start', true, tourId],
  ['doesn’t count as seen if the user signed in later', false, 20240101],
])('after a sign-out, the tour of an update %s', (_, isSignedIn, tourUpdateId) => {
  const setToken = (token: string | null) => store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token }));
  store.dispatch(marketingStoreChunk.actions.setTourUpdateId(20240101));
  setToken(isSignedIn ? 'token' : null);
  render(
    <StoreProvider store={store}>
      <SkipUpdateTourAfterSignOut />
    </StoreProvider>,
  );

  act(() => void setToken('token'));
  act(() => void setToken(null));
  expect(getStoreValue(marketingStoreChunk.props.getTourUpdateId)).toBe(tourUpdateId);
});

test('the quiz answers belong to the current user, and a new account gets the answers of the guest', async () => {
  const selectAnswer = () => {
    store.dispatch(
      quizStoreChunk.actions.setTourQuizDataFlatItem({ answerId: 38, title: 'Harp', isMultiSelect: true }),
    );
  };
  const getInstruments = () => getStoreValue(quizStoreChunk.props.getQuizAnswersValues)['id37'];
  const changeUser = async (id?: number) => {
    const token = id ? await createAccessToken(id) : null;
    act(() => {
      // Both dispatches share one `act`, so the effects see the new user and token together.
      store.dispatch(switchUser(id));
      const user = { id: id ?? null, name: null, email: null, avatar: null };
      store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token, user }));
    });
  };
  render(
    <StoreProvider store={store}>
      <QuizAnswersLoader />
    </StoreProvider>,
  );

  await changeUser(2);
  // The flag of the first tour isn't set yet, so the watcher returns before it remembers user 2.
  expect(getStoreValue(quizStoreChunk.props.getIsLoadingQuiz), 'no quiz is loaded during the first tour').toBe(false);
  await changeUser();
  marketingStorage.set('tourInstallshown', true);

  act(selectAnswer);
  await changeUser(1);
  // The guest chose Harp, but account 1 already has answers on the server, and those win.
  await waitFor(() => expect(getInstruments(), 'an account with answers keeps them').toContain('Cello'));
  await changeUser();
  expect(getInstruments()).toEqual([]);

  act(selectAnswer);
  await changeUser(4);
  // Until the request is logged, `requestFields` is undefined and the check fails, so `waitFor`
  // tries again.
  await waitFor(async () => {
    const [requestFields] = await getLoggedRequestFields('POST /quiz/question-answer');
    expect(requestFields?.['answers']).toContain('38');
  });
  expect(getInstruments()).toEqual(['Harp']);
});
