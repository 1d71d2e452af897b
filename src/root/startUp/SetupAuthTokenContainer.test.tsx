/*
 * Renders the container with different tokens in the store, and checks whether it asks for a
 * refresh, what it reports, and that its children appear in each case. The refresh itself is
 * replaced, so no request is sent.
 */
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { setEventReporter } from '@/reporting';
import { store } from '@/store';
import { SetupAuthTokenContainer } from './SetupAuthTokenContainer';

prepareApp();
const refresh = vi.spyOn(authThunks, 'refreshToken').mockReturnValue(async () => {});
const reportEvent = vi.fn();
setEventReporter(reportEvent);
beforeEach(() => void vi.clearAllMocks());

/**
 * Only the middle part of a token is filled, because the expiry is read from there. It's in
 * seconds: 14 minutes give the current time plus 840.
 */
const createToken = (minutes: number) =>
  `.${btoa(JSON.stringify({ exp: Math.round(Date.now() / 1000 + minutes * 60) }))}.`;

async function startApp(token: string | null, refreshToken: string | null = null) {
  store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token, refreshToken }));
  render(
    <SetupAuthTokenContainer>
      <Text>The app</Text>
    </SetupAuthTokenContainer>,
  );
  // Fails if the children don't appear in time, so each test also checks that the app opens.
  await screen.findByText('The app');
}

test.each<[who: string, token: string | null]>([
  ['a guest', null],
  ['a token that is valid for 16 minutes', createToken(16)],
  ['an unreadable token', 'shreds'],
])('the app opens without a token refresh for %s', async (_, token) => {
  await startApp(token);
  // Joins the calls of both mocks, so that one empty list proves that nothing was refreshed or
  // reported.
  expect([refresh, reportEvent].flatMap(({ mock }) => mock.calls)).toEqual([]);
});

test('a token that expires soon is refreshed first, but the app opens even if that fails', async () => {
  // The container handles a rejected refresh like a finished one, so the app opens without waiting
  // for the timeout.
  refresh.mockReturnValueOnce(() => Promise.reject(new Error('No network')));
  await startApp(createToken(14), 'again');
  expect(refresh).toHaveBeenCalledWith('again');
  // Slightly less than 14 minutes are left by then, which is rounded to 14.
  expect(reportEvent).toHaveBeenCalledWith('Dev: refresh token on start', { left_to_live: 14 });
});

// The refresh is still requested, with null, but this test only checks the report.
test('an expired token without a refresh token is reported', async () => {
  await startApp(createToken(-1));
  expect(reportEvent.mock.calls.map(([title]) => title)).toEqual(['Dev: refresh token not found on start']);
});
