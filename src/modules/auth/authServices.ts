import { ApiErrorCodes, apiEndpoints, errorMessage, getApi, isResponse, type Needs, type ServerValues } from '@/api';
import { device, succeeds } from '@/core';
import type { AuthResponse, Consent, RecaptchaReply, SocialProvider } from './authTypes';

/** The session can't be saved: no refresh token, or one that is too old or refused. */
export class RefreshTokenExpiredError extends Error {
  constructor() {
    super('Expired refresh token.');
  }
}

/** Sign-ups of the tour have an address alone, with type "email", and their device's own token. */
interface NewAccount {
  username?: string;
  email: string;
  password?: string;
  /** The solved challenge. */
  capcha?: string | null;
  consent?: Consent;
  type?: string;
  access_token?: string;
}

type SocialUserCheck = { type: 'success' } | { type: 'error'; message: string; code: number };

const deviceParams = { device_id: device.uniqueId };
const session: Needs<AuthResponse> = ['token', 'refresh_token', 'user_id'];
const toJson = (consent?: Consent) => consent && JSON.stringify(consent);

/** What a failed check says of the account: 403 is a new one. */
async function describeFailure(error: unknown): Promise<SocialUserCheck> {
  if (isResponse(error)) {
    const message = await errorMessage(error);
    return {
      type: 'error',
      message: message === ApiErrorCodes.unknown ? String(error.status) : message,
      code: error.status,
    };
  }
  const { message } = error as Error;
  return message.includes('Not authorized')
    ? { type: 'error', message: 'Not authorized.', code: 401 }
    : { type: 'error', message, code: 422 };
}

export const authServices = {
  oAuth: (access_token: string, provider: SocialProvider, consent?: Consent) =>
    getApi().post<AuthResponse>({
      url: apiEndpoints.authOauthEndpoint,
      needs: session,
      params: deviceParams,
      payload: { access_token, provider, consent: toJson(consent) },
    }),

  auth: (field: string, password: string, recaptchaToken?: string | null) =>
    getApi().put<AuthResponse>({
      url: apiEndpoints.authLoginEndpoint,
      needs: session,
      params: deviceParams,
      payload: { field, password, capcha: recaptchaToken || undefined },
    }),

  createAccount: ({ consent, ...account }: NewAccount) =>
    getApi().post<AuthResponse>({
      url: apiEndpoints.authLoginEndpoint,
      needs: session,
      params: deviceParams,
      payload: { ...account, capcha: account.capcha || undefined, consent: toJson(consent) },
    }),

  requestRecapture: () =>
    getApi().get<RecaptchaReply>({ url: apiEndpoints.authCaptchaEndpoint, needs: ['is_required'] }),

  async refreshToken(refreshToken: string) {
    try {
      return await getApi().post<{ token: string; refresh_token: string }>({
        url: apiEndpoints.authRefresh,
        owner: 'device',
        needs: ['token', 'refresh_token'],
        payload: { refresh_token: refreshToken, ...deviceParams },
      });
    } catch (error) {
      throw isResponse(error) && error.status === 401 ? new RefreshTokenExpiredError() : error;
    }
  },

  subscribeNotifications(oldToken: string | null, newToken: string) {
    const url = apiEndpoints.pushSubscriptionEndpoint;
    return oldToken
      ? getApi().put({ url, payload: { old_push_token: oldToken, new_push_token: newToken } })
      : getApi().post({ url, payload: { push_token: newToken } });
  },

  getAuthMethodsAvailable: () =>
    getApi().get<ServerValues>({ url: apiEndpoints.commonHello, owner: 'device', needs: [] }),

  /** Whether an account of a provider belongs to a user already. */
  checkSocialUser: (access_token: string, provider: SocialProvider) =>
    getApi()
      .post({ url: apiEndpoints.authOauthCheckEndpoint, params: deviceParams, payload: { access_token, provider } })
      .then((): SocialUserCheck => ({ type: 'success' }), describeFailure),

  /** Whether the address is taken. Without an answer it counts as free: the sign-up will tell. */
  checkEmail: ({ email }: { email: string }) =>
    succeeds(getApi().get({ url: apiEndpoints.authEmailCheckEndpoint, params: { ...deviceParams, email } })),

  checkUsername: ({ username }: { username: string }) =>
    succeeds(getApi().get({ url: apiEndpoints.authUsernameCheckEndpoint, params: { ...deviceParams, username } })),
};
