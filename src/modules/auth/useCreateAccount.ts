/*
 * Creates an account from the data collected during sign-up, by dispatching either a provider's
 * login thunk or the thunk for a username and password. The hook also ties the attempt to the
 * screen through `useCancelSignInOnLeave`.
 */
import { store } from '@/store';
import { authStoreChunk } from './authStoreChunk';
import { authThunks } from './authThunks';
import type { Consent, TSignUpParams } from './authTypes';
import { useCancelSignInOnLeave } from './signInAttempt';

const socialThunks = {
  apple: authThunks.appleLogin,
  google: authThunks.googleLogin,
  facebook: authThunks.facebookLogin,
};

/**
 * `social` decides which fields count: with a provider only `token` and the consent are sent,
 * otherwise `username` goes out as `login`.
 */
function createAccount(
  { social, token = '', username = '', email = '', password = '' }: TSignUpParams,
  consent?: Consent,
) {
  store.dispatch(authStoreChunk.actions.setIsLoginLoading(true));
  void store.dispatch(
    social
      ? socialThunks[social]({ token, consent, shouldCloseStack: true })
      : authThunks.createAccount({ login: username, email, password, consent, shouldCloseStack: true }),
  );
}

/** Returns a function that creates an account at the end of the sign-up screens, and then closes them. */
export function useCreateAccount() {
  useCancelSignInOnLeave();
  return { onCreateAccountPress: createAccount };
}
