import { CustomerSupportModule, type SupportIdentity } from '@platform';
import { deviceConstants, succeeds } from '@/core';
import { getProfileName, getReplyEmail } from '@/legacy/profile';
import { createStateOutsideStore, onUserLeave, type RootState, store } from '@/store';
import { authStoreChunk, getIsAuthorized, getUserId } from './authStoreChunk';

/** Whether the user is signed in to customer support: with their identity, or as an anonymous visitor. */
const known = createStateOutsideStore('user', () => ({ isIdentified: false, isUnidentified: false }));

const { appRelease, deviceId, deviceModel, systemName, systemVersion } = deviceConstants;

function createIdentity(state: RootState) {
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
  if (known.isIdentified) return;
  const identity = createIdentity(store.getState());
  known.isIdentified = true;
  try {
    if (known.isUnidentified) await CustomerSupportModule.logout();
    known.isUnidentified = false;
    await CustomerSupportModule.setupIdentity(identity);
  } catch (error) {
    known.isIdentified = false;
    throw error;
  }
}

/** Opens the help center. Guests can stay anonymous there, but not in a conversation. */
export async function showHelpCenter() {
  if (getIsAuthorized(store.getState())) await setupIdentity();
  else if (!known.isIdentified && !known.isUnidentified) {
    await CustomerSupportModule.loginUnidentified();
    known.isUnidentified = true;
  }
  void CustomerSupportModule.showHelpCenter();
}

export async function showConversations() {
  await setupIdentity();
  void CustomerSupportModule.showConversations();
}

/** Makes customer support forget the user. Resolves when that's done. */
export async function resetIdentity() {
  known.isIdentified = false;
  known.isUnidentified = false;
  await CustomerSupportModule.logout();
}

export async function logout() {
  known.isIdentified = false;
  void CustomerSupportModule.logout();
}

onUserLeave(() => void succeeds(resetIdentity(), 'resetIdentity'));
