import { useEffect } from 'react';
import { changeActionSheetModalItems, changeActionSheetModalStatus } from '@/legacy/settings';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { type Thunk, useActions, useValues } from '@/store';

const { setForcedLogOut, setIsVisible } = authStoreChunk.actions;

export const sessionExpired = {
  title: 'Your session has expired',
  text: 'Please, log into your account again.',
  button: 'Log In',
};

/** The sheet goes before the sign-in comes. */
const signInDelay = 200;

const showSessionExpired = (): Thunk => (dispatch) => {
  function logIn() {
    dispatch(changeActionSheetModalStatus(false));
    setTimeout(() => dispatch(setIsVisible(true)), signInDelay);
  }
  dispatch(setForcedLogOut(false));
  dispatch(
    changeActionSheetModalItems([
      sessionExpired.title,
      sessionExpired.text,
      { button: true, text: sessionExpired.button, onPress: logIn },
    ]),
  );
  dispatch(changeActionSheetModalStatus(true));
};

/** Tells the user when their session has ended by itself before they opened the app. Later `EndedSession` does. */
export function ForcedLogoutContainer() {
  const [isForced] = useValues([authStoreChunk.props.getForcedLogOut]);
  const { tell } = useActions({ tell: showSessionExpired });

  useEffect(() => {
    if (isForced) tell();
  }, [isForced, tell]);

  return null;
}
