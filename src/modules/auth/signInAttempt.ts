import { useEffect } from 'react';
import { createStateOutsideStore, ignoreResultUnless, store } from '@/store';
import { authStoreChunk } from './authStoreChunk';

const signInForm = createStateOutsideStore('device', () => ({
  /** Number of times that the user has left a sign-in form. */
  leaveCount: 0,
}));

/**
 * Wraps a promise that a sign-in waits for. After the user has left the form, it never settles: they aren't signed in
 * and see no error. If an account was created anyway, they get into it by logging in or by repeating the sign-up.
 */
export function ignoreResultIfFormLeft<Result>(promise: Promise<Result>) {
  const { leaveCount } = signInForm;
  return ignoreResultUnless(() => leaveCount === signInForm.leaveCount, promise);
}

export function cancelSignInAttempt() {
  signInForm.leaveCount++;
  store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ isLoginLoading: false, pendingAuthMethod: null }));
}

/** Cancels a sign-in when the component unmounts or shows another form. */
export function useCancelSignInOnLeave(formKey?: string | number) {
  useEffect(() => cancelSignInAttempt, [formKey]);
}
