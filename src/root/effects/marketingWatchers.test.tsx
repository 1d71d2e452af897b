import { act, render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { getStoreValue, store, StoreProvider } from '@/store';
import { tokenOf } from '../../../service/testClient';
import { QuizAnswersWatcher, SignOutWatcher } from './marketingWatchers';

prepareApp();

test.each([
  ['who was signed in at the start', true, tourId],
  ['who signed in later', false, 20240101],
])('someone %s and signs out', (_, isSignedIn, tourUpdateId) => {
  const setToken = (token: string | null) => store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token }));
  store.dispatch(marketingStoreChunk.actions.setTourUpdateId(20240101));
  setToken(isSignedIn ? 'token' : null);
  render(
    <StoreProvider store={store}>
      <SignOutWatcher />
    </StoreProvider>,
  );

  act(() => void setToken('token'));
  act(() => void setToken(null));
  expect(getStoreValue(marketingStoreChunk.props.getTourUpdateId)).toBe(tourUpdateId);
});

test('the quiz answers come and go with their user', async () => {
  marketingStorage.set('tourInstallshown', true);
  const getAnswers = () => getStoreValue(quizStoreChunk.props.getQuizAnswersNames);
  const setToken = (token: string | null) => {
    const user = { id: 1, name: 'anna', email: null, avatar: null };
    act(() => void store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token, user })));
  };
  render(
    <StoreProvider store={store}>
      <QuizAnswersWatcher />
    </StoreProvider>,
  );

  setToken(await tokenOf(1));
  await waitFor(() => expect(getAnswers()).toContain('Cello'));
  setToken(null);
  await waitFor(() => expect(getAnswers()).toEqual([]));
});
