/*
 * Runs the signed-in user's card against a test server and checks what its count columns show
 * while loading, after a failure and after reconnecting. The columns are found by their accessible
 * name, which joins the count and the label, such as "0 Scores".
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { changeLibrarySearchText } from '@/legacy/library';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { setConnected, signIn } from '@/modules/startedApp.test.setup';
import { updateMyScores } from '@/modules/uploads/userScoresThunks';
import { fetchUserInfo } from '@/modules/users/userThunks';
import { store } from '@/store';
import { getLoggedRequestFields } from '../../../service/testClient';
import { openScreen, prepareResponse } from '../community.test.setup';
import { OwnProfileCard } from './OwnProfileCard';

test('the number of scores is a dash until all of them have loaded, even after a search in My Scores', async () => {
  await signIn(1);
  store.dispatch(changeLibrarySearchText('snow'));
  // This update runs while the search text is set, and the text is cleared afterwards, so the card
  // starts with whatever a filtered load has left in the store.
  await store.dispatch(updateMyScores());
  store.dispatch(changeLibrarySearchText(''));
  // Holding the response keeps the total unknown until release, which gives the test time to see
  // the dash.
  const response = holdResponse('/collection/uploaded');
  await openScreen('MyProfileMain', () => <OwnProfileCard userId={1} />);
  await screen.findByRole('button', { name: /^–\s?Scores/ });
  await act(response.release);
  await screen.findByRole('button', { name: /^\d+\s?Scores/ });
});

test('if the profile card fails to load, its spinners disappear, and it loads when the network is back', async () => {
  await signIn(5);
  await prepareResponse({ path: '/v2/user/profile/info', status: 500 });
  await openScreen('MyProfileMain', () => <OwnProfileCard userId={5} />);
  // One spinner for each of the four columns, as there is no profile yet.
  expect(screen.getAllByRole('progressbar')).toHaveLength(4);
  await waitFor(() => expect(screen.queryAllByRole('progressbar')).toEqual([]));

  // Going offline first makes the card's offline flag change twice, and the change back triggers
  // the second load.
  act(() => void setConnected(false));
  act(() => void setConnected(true));
  await screen.findByRole('button', { name: /^0\s?Scores/ });
  expect(await getLoggedRequestFields('GET /user/profile/info')).toHaveLength(2);

  // The card selects the profile by its own userId, so loading user 2 must leave its heading as it
  // was.
  await act(() => store.dispatch(fetchUserInfo(2)));
  screen.getByRole('heading', { name: 'dora' });
});
