/*
 * Checks which calls reach the customer support module, and with what identity, when guests and
 * users open support. The first test compares the whole order of calls. The second builds up its
 * state in steps: a guest without an email, a guest with one, then a signed-in user.
 */
import { beforeEach, expect, test } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { legacyReducers } from '@/legacy/legacyReducers';
import { changeProfileEmailAction } from '@/legacy/profile';
import { prepareApp } from '@/modules/app.test.setup';
import { setLegacyReducers, store } from '@/store';
import { authStoreChunk } from './authStoreChunk';
import { resetIdentity, showConversations, showHelpCenter } from './supportIdentity';

setLegacyReducers(legacyReducers);
prepareApp();

// The reset comes first because it calls `logout` itself, which would otherwise be the first
// recorded call of each test.
beforeEach(async () => {
  await resetIdentity();
  clearDeviceCalls();
});

const getSupportCalls = () =>
  getDeviceCalls().flatMap(({ api }) =>
    api.startsWith('CustomerSupportModule.') ? [api.replace('CustomerSupportModule.', '')] : [],
  );
/**
 * Takes the latest identity, since the second test sets up three of them without clearing the
 * calls in between.
 */
const getIdentity = () => getDeviceCalls().findLast(({ api }) => api.endsWith('setupIdentity'))?.args[0];

test('a guest stays anonymous in the help center until they first open their conversations', async () => {
  await showHelpCenter();
  await showHelpCenter();
  await showConversations();
  await showHelpCenter();
  await showConversations();
  // The second visit to the help center needs no new login. The `logout` comes from the first
  // `showConversations`, which ends the anonymous session before it identifies the guest.
  const guestCalls = ['loginUnidentified', 'showHelpCenter', 'showHelpCenter', 'logout'];
  expect(getSupportCalls()).toEqual([
    ...guestCalls,
    'setupIdentity',
    'showConversations',
    'showHelpCenter',
    'showConversations',
  ]);
});

test('customer support receives the email address that a guest has entered, or a user’s id and email', async () => {
  await showConversations();
  expect(getIdentity()).toMatchObject({
    email: undefined,
    conversationsEnabled: false,
    customFields: { Email: 'Unknown' },
  });
  expect(getIdentity()).not.toHaveProperty('customFields.User');

  store.dispatch(changeProfileEmailAction('guest@example.test'));
  // Without this reset, `setupIdentity` would return early and support would keep the identity
  // that has no email.
  await resetIdentity();
  await showConversations();
  expect(getIdentity()).toMatchObject({ email: 'guest@example.test', customFields: { Email: 'guest@example.test' } });

  const user = { id: 7, name: 'anna', email: 'anna@example.test', avatar: null };
  store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token: 'token', user }));
  await resetIdentity();
  await showHelpCenter();
  expect(getIdentity()).toMatchObject({ email: user.email, conversationsEnabled: true, customFields: { User: '7' } });
});
