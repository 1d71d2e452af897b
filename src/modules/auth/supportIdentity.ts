import { CustomerSupportModule, type SupportIdentity } from '@platform';
import { deviceConstants } from '@/core';
import { getProfileName, getSupportEmail } from '@/legacy/profile';
import { type RootState, store } from '@/store';
import { getIsAuthorized, getUserId } from './authStoreChunk';

/** As whom the support knows this run of the app: the user, an anonymous visitor, or nobody yet. */
let isIdentified = false;
let isUnidentified = false;

const { appRelease, deviceId, deviceModel, systemName, systemVersion } = deviceConstants;

function createIdentity(state: RootState) {
  const email = getSupportEmail(state) || undefined;
  const isAuthorized = getIsAuthorized(state);
  const customFields = {
    Email: email ?? 'Unknown',
    App: appRelease,
    Device: deviceId,
    Platform: `${deviceModel || 'Unknown'} / ${systemName} ${systemVersion}`,
    ...(isAuthorized && { User: getUserId(state)?.toString(), username: getProfileName(state) || undefined }),
  };
  return { email, conversationsEnabled: isAuthorized, customFields } as SupportIdentity;
}

export async function setupIdentity() {
  if (isIdentified) return;
  const identity = createIdentity(store.getState());
  isIdentified = true;
  try {
    if (isUnidentified) await CustomerSupportModule.logout();
    isUnidentified = false;
    await CustomerSupportModule.setupIdentity(identity);
  } catch (error) {
    isIdentified = false;
    throw error;
  }
}

export async function showHelpCenter() {
  if (!isIdentified && !isUnidentified) {
    await CustomerSupportModule.loginUnidentified();
    isUnidentified = true;
  }
  void CustomerSupportModule.showHelpCenter();
}

export async function showConversations() {
  await setupIdentity();
  void CustomerSupportModule.showConversations();
}

/** With every change of user. Ends when the support has forgotten the last one. */
export async function resetIdentity() {
  isIdentified = false;
  isUnidentified = false;
  await CustomerSupportModule.logout();
}

export async function logout() {
  isIdentified = false;
  void CustomerSupportModule.logout();
}
