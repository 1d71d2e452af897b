import { createSameUserCheck, ignoreResultUnless } from '@/store';

/** Sends a request, perhaps several times. `getToken` throws if nothing may be sent for this user any more. */
type Call<Reply> = (getToken: () => string | null) => Promise<Reply>;

/** Makes a call for the current user or guest. If they leave, it never settles, so no code runs for the next user. */
export function callAsCurrentUser<Reply>(readToken: () => string | null, makeCall: Call<Reply>) {
  const isSameUser = createSameUserCheck();
  const wasSignedIn = !!readToken();
  function getToken() {
    const token = readToken();
    // A guest's change must not reach the account that they sign in to, and a user must not continue as a guest.
    if (!isSameUser() || !!token !== wasSignedIn) throw new Error('Not authorized.');
    return token;
  }
  return ignoreResultUnless(isSameUser, makeCall(getToken));
}
