import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test } from 'vitest';
import { answerNextSignIn, AppleAuth, FacebookLogin, GoogleSignin } from './signIn';

const user = userEvent.setup();
const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
const read = (token = '') => JSON.parse(Buffer.from(token, 'base64url').toString()) as Record<string, string>;

const permissions = ['public_profile', 'email'];
const anna = { id: 'a1', email: 'anna@example.org', name: 'Änna' };

async function typeAccount(name: string, email: string) {
  await user.type(await screen.findByLabelText('Name'), name);
  await user.type(screen.getByLabelText('E-mail'), email);
  await press('Use this account');
}

describe('GoogleSignin', () => {
  test('finds the same account at the second sign-in', async () => {
    const first = GoogleSignin.signIn();
    await typeAccount('Zoë', 'zoe@example.org');
    await first;
    const account = read((await GoogleSignin.getTokens()).accessToken);
    expect(account).toEqual({ id: expect.any(String), name: 'Zoë', email: 'zoe@example.org' });

    const second = GoogleSignin.signIn();
    await press('zoe@example.org');
    await second;
    expect(read((await GoogleSignin.getTokens()).accessToken)).toEqual(account);
  });

  test('rejects when it is left', async () => {
    const failed = expect(GoogleSignin.signIn()).rejects.toThrow('canceled');
    await press('Cancel');
    await failed;
  });
});

describe('AppleAuth', () => {
  const request = { requestedOperation: 'login', requestedScopes: ['email'] };

  test('answers a token, or rejects with its code when it is left', async () => {
    answerNextSignIn('apple', anna);
    expect(read((await AppleAuth.performRequest(request)).identityToken)).toEqual(anna);
    answerNextSignIn('apple', 'cancel');
    await expect(AppleAuth.performRequest(request)).rejects.toMatchObject({ code: '1001' });
  });
});

describe('FacebookLogin', () => {
  test.each([
    ['an account', anna, { isCancelled: false, grantedPermissions: permissions }, anna.id],
    [
      'an account without e-mail',
      'noEmail',
      { isCancelled: false, grantedPermissions: ['public_profile'] },
      expect.any(String),
    ],
  ] as const)('signs in with %s', async (_what, outcome, answer, id) => {
    answerNextSignIn('facebook', outcome);
    expect(await FacebookLogin.logInWithPermissions(permissions)).toEqual(answer);
    expect(read((await FacebookLogin.getCurrentAccessToken())?.accessToken)).toMatchObject({ id });
  });

  test('tells a cancelled sign-in from a failed one, and forgets its token', async () => {
    FacebookLogin.logOut();
    answerNextSignIn('facebook', 'cancel');
    expect(await FacebookLogin.logInWithPermissions(permissions)).toMatchObject({ isCancelled: true });
    answerNextSignIn('facebook', 'error');
    await expect(FacebookLogin.logInWithPermissions(permissions)).rejects.toThrow();
    expect(await FacebookLogin.getCurrentAccessToken()).toBeNull();
  });
});
