import { useEffect } from 'react';
import { createModuleState, type Thunk, useActions } from '@/store';
import { authStoreChunk } from './authStoreChunk';

const forms = createModuleState('device', () => ({
  /** How many have been left. */
  left: 0,
}));

/** Tells whether the form that is open now still is. */
function watchSignInForm() {
  const { left } = forms;
  return () => left === forms.left;
}

/**
 * For all that a sign-in waits for. Once its form has been left nothing comes any more: nobody is signed in, and nobody
 * told of a failure. Whoever has got an account meanwhile can log in with it, or sign up once more as they did.
 */
export function ignoreResultIfFormLeft<Answer>(answer: Promise<Answer>) {
  const isOpen = watchSignInForm();
  return new Promise<Answer>((resolve, reject) => {
    answer.then(
      (value) => isOpen() && resolve(value),
      (error: Error) => isOpen() && reject(error),
    );
  });
}

export const cancelSignInAttempt = (): Thunk => (dispatch) => {
  forms.left++;
  dispatch(authStoreChunk.actions.setPartialFieldsCustom({ isLoginLoading: false, pendingAuthMethod: null }));
};

/** For a component that holds such a form, or several in turn. */
export function useCancelSignInOnLeave(form?: string | number) {
  const { leave } = useActions({ leave: cancelSignInAttempt });
  useEffect(() => () => leave(), [form, leave]);
}
