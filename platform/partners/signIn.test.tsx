import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test } from 'vitest';
import { setNextSignInOutcome, AppleAuth, FacebookLogin, GoogleSignin } from './signIn';

const user = userEvent.setup();
const pressButton = async (name: string) => user.click(await screen.findByRole('button', { name }));
const decodeToken = (token = '') => JSON.parse(Buffer.from(token, 'base64url').toString()) as Record<string, string>;

const permissions = ['public_profile', 'email'];
const anna = { id: 'a1', email: 'anna@example.org', name: 'Änna' };

async function typeAccount(name: string, email: string) {
  await user.type(await screen.findByLabelText('Name'), name);
  await user.type(screen.getByLabelText('Email'), email);
  await pressButton('Use this account');
}

describe('GoogleSignin', () => {
  test('offers the same account at the next sign-in', async () => {
    const firstSignIn = GoogleSignin.signIn();
    await typeAccount('Zoë', 'zoe@example.org');
    await firstSignIn;
    const account = decodeToken((await GoogleSignin.getTokens()).accessToken);
    expect(account).toEqual({ id: expect.any(String), name: 'Zoë', email: 'zoe@example.org' });

    const secondSignIn = GoogleSignin.signIn();
    await pressButton('zoe@example.org');
    await secondSignIn;
    expect(decodeToken((await GoogleSignin.getTokens()).accessToken)).toEqual(account);
  });

  test('rejects if the user cancels', async () => {
    const rejection = expect(GoogleSignin.signIn()).rejects.toThrow('canceled');
    await pressButton('Cancel');
    await rejection;
  });
});

describe('AppleAuth', () => {
  const request = { requestedOperation: 'login', requestedScopes: ['email'] };

  test('resolves to a token, or rejects with code 1001 if the user cancels', async () => {
    setNextSignInOutcome('apple', anna);
    expect(decodeToken((await AppleAuth.performRequest(request)).identityToken)).toEqual(anna);
    setNextSignInOutcome('apple', 'cancel');
    await expect(AppleAuth.performRequest(request)).rejects.toMatchObject({ code: '1001' });
  });
});

describe('FacebookLogin', () => {
  test.each([
    ['an account', anna, { isCancelled: false, grantedPermissions: permissions }, anna.id],
    [
      'an account without an email',
      'noEmail',
      { isCancelled: false, grantedPermissions: ['public_profile'] },
      expect.any(String),
    ],
  ] as const)('signs in with %s', async (_, outcome, expected, id) => {
    setNextSignInOutcome('facebook', outcome);
    expect(await FacebookLogin.logInWithPermissions(permissions)).toEqual(expected);
    expect(decodeToken((await FacebookLogin.getCurrentAccessToken())?.accessToken)).toMatchObject({ id });
  });

  test('resolves if the user cancels, but rejects if the sign-in fails', async () => {
    FacebookLogin.logOut();
    setNextSignInOutcome('facebook', 'cancel');
    expect(await FacebookLogin.logInWithPermissions(permissions)).toMatchObject({ isCancelled: true });
    setNextSignInOutcome('facebook', 'error');
    await expect(FacebookLogin.logInWithPermissions(permissions)).rejects.toThrow();
    expect(await FacebookLogin.getCurrentAccessToken()).toBeNull();
  });
});
