/*
 * Joins the locally held user name and password with the error and loading flag from the auth
 * store.
 */
import { useEffect, useState } from 'react';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { useActions, useValues } from '@/store';

const { getError, getIsLoginLoading } = authStoreChunk.props;

/** State of a login form. Editing the user name clears the error, but editing the password doesn't. */
export function useLoginForm() {
  const [error, isLoading] = useValues([getError, getIsLoginLoading]);
  const { signIn, setErrorCustom } = useActions({
    signIn: authThunks.login,
    setErrorCustom: authStoreChunk.actions.setErrorCustom,
  });
  const [login, setLogin] = useState('');
  const [password, setPassword] = useState('');

  useEffect(() => {
    setErrorCustom(null);
    // The cleanup also runs on unmount, so the error doesn't wait in the store for the next form.
    return () => void setErrorCustom(null);
  }, [login, setErrorCustom]);

  function submit() {
    // A repeated submit during a login is dropped. Empty fields aren't checked here: `isFilled` is
    // for that.
    if (!isLoading) void signIn({ login, password });
  }

  return {
    login,
    setLogin,
    password,
    setPassword,
    error,
    isLoading,
    isFilled: !!login && !!password,
    submit,
  };
}
