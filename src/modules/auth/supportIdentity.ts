/*
 * Signs the user in to customer support just before a support screen opens. Conversations need an
 * identity, built from the store's state, while guests can open the help center as anonymous
 * visitors. The flags in `supportSession` prevent repeated logins, so changed user data reaches
 * support only after `resetIdentity` has cleared them.
 */
import { CustomerSupportModule, type SupportIdentity } from '@platform';
import { deviceConstants, succeeds } from '@/core';
import { getProfileName, getReplyEmail } from '@/legacy/profile';
import { createStateOutsideStore, getStoreValue, onUserLeave, type RootState, store } from '@/store';
import { authStoreChunk, getIsAuthorized, getUserId } from './authStoreChunk';

/** Whether the user is signed in to customer support: with their identity, or as an anonymous visitor. */
const supportSession = createStateOutsideStore('user', () => ({ isIdentified: false, isAnonymous: false }));

const { appRelease, deviceId, deviceModel, systemName, systemVersion } = deviceConstants;

function createIdentity(state: RootState) {
  // An empty email becomes undefined here, so that the `??` below can replace it with "Unknown".
  const email = getReplyEmail(state) || undefined;
  const isAuthorized = getIsAuthorized(state);
  const customFields = {
    Email: email ?? 'Unknown',
    App: appRelease,
    Device: deviceId,
    Platform: `${deviceModel || 'Unknown'} / ${systemName} ${systemVersion}`,
    ...(isAuthorized && {
      User: getUserId(state)?.toString(),
      username: getProfileName(state) || authStoreChunk.props.getUser(state).name || undefined,
    }),
  };
  return { email, conversationsEnabled: isAuthorized, customFields } as SupportIdentity;
}

export async function setupIdentity() {
  if (supportSession.isIdentified) return;
  const identity = createIdentity(store.getState());
  // Set before the first await, so that a second call in the meantime returns early instead of
  // setting up the identity twice. That call doesn't wait for the first to finish.
  supportSession.isIdentified = true;
  try {
    if (supportSession.isAnonymous) await CustomerSupportModule.logout();
    // The visitor is logged out by now, even if the next call fails, so a retry mustn't log out
    // again.
    supportSession.isAnonymous = false;
    await CustomerSupportModule.setupIdentity(identity);
  } catch (error) {
    // Lets the next call try again after a failure.
    supportSession.isIdentified = false;
    throw error;
  }
}

/** Opens the help center. Guests can stay anonymous there, but not in a conversation. */
export async function showHelpCenter() {
  if (getStoreValue(getIsAuthorized)) await setupIdentity();
  else if (!supportSession.isIdentified && !supportSession.isAnonymous) {
    await CustomerSupportModule.loginUnidentified();
    // Set only after the login has worked, so that a failed one is repeated on the next visit.
    supportSession.isAnonymous = true;
  }
  void CustomerSupportModule.showHelpCenter();
}

export async function showConversations() {
  await setupIdentity();
  void CustomerSupportModule.showConversations();
}

/** Makes customer support forget the user. Resolves when that's done. */
export async function resetIdentity() {
  supportSession.isIdentified = false;
  supportSession.isAnonymous = false;
  await CustomerSupportModule.logout();
}

export async function logout() {
  supportSession.isIdentified = false;
  void CustomerSupportModule.logout();
}

onUserLeave(() => void succeeds(resetIdentity(), 'resetIdentity'));
