import { useEffect } from 'react';
import { createStateOutsideStore, store } from '@/store';
import { authStoreChunk } from './authStoreChunk';

const forms = createStateOutsideStore('device', () => ({
  /** Number of times that the user has left a sign-in form. */
  left: 0,
}));

/**
 * Wraps a promise that a sign-in waits for. After the user has left the form, it never settles: they aren't signed in
 * and see no error. If an account was created anyway, they get into it by logging in or by repeating the sign-up.
 */
export function ignoreResultIfFormLeft<Result>(promise: Promise<Result>) {
  const { left } = forms;
  const isOpen = () => left === forms.left;
  return new Promise<Result>((resolve, reject) => {
    promise.then(
      (value) => isOpen() && resolve(value),
      (error: Error) => isOpen() && reject(error),
    );
  });
}

export function cancelSignInAttempt() {
  forms.left++;
  store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ isLoginLoading: false, pendingAuthMethod: null }));
}

/** Cancels a sign-in when the component unmounts or shows another form. */
export function useCancelSignInOnLeave(form?: string | number) {
  useEffect(() => cancelSignInAttempt, [form]);
}
