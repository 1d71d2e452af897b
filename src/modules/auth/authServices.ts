import {
  apiEndpoints,
  getApi,
  getResponseMessage,
  isFromService,
  isResponse,
  type Needs,
  type ServerValues,
} from '@/api';
import { device, succeeds } from '@/core';
import { translate } from '@/locale';
import type { AuthResponse, Consent, RecaptchaReply, SocialProvider } from './authTypes';

/** Thrown if a session can't be continued, because its refresh token is missing, expired or rejected. */
export class RefreshTokenExpiredError extends Error {
  constructor() {
    super('Expired refresh token.');
  }
}

/** Data for a sign-up. In the tour, it's only an email address, the type "email" and a token created on the device. */
interface NewAccount {
  username?: string;
  email: string;
  password?: string;
  /** Token of the solved captcha. */
  capcha?: string | null;
  consent?: Consent;
  type?: string;
  access_token?: string;
}

type SocialUserCheck = { type: 'success' } | { type: 'error'; message: string; code: number };

const deviceParams = { device_id: device.uniqueId };
const sessionFields: Needs<AuthResponse> = ['token', 'refresh_token', 'user_id'];
const toJson = (consent?: Consent) => consent && JSON.stringify(consent);

/** Describes why `checkSocialUser` has failed. The code 403 means that the account doesn't belong to a user yet. */
async function describeFailure(error: unknown): Promise<SocialUserCheck> {
  if (isResponse(error)) {
    const message = (await getResponseMessage(error)) || translate('alertNotifications.tooManyRequests');
    // A proxy's 403 says nothing about the account.
    return { type: 'error', message, code: (await isFromService(error)) ? error.status : 422 };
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
      needs: sessionFields,
      params: deviceParams,
      payload: { access_token, provider, consent: toJson(consent) },
    }),

  auth: (login: string, password: string, recaptchaToken?: string | null) =>
    getApi().put<AuthResponse>({
      url: apiEndpoints.authLoginEndpoint,
      needs: sessionFields,
      params: deviceParams,
      payload: { field: login, password, capcha: recaptchaToken || undefined },
    }),

  createAccount: ({ consent, ...account }: NewAccount) =>
    getApi().post<AuthResponse>({
      url: apiEndpoints.authLoginEndpoint,
      needs: sessionFields,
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
      // The session continues after a proxy's 401.
      const hasSessionEnded = isResponse(error) && error.status === 401 && (await isFromService(error));
      throw hasSessionEnded ? new RefreshTokenExpiredError() : error;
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

  /** Checks whether a Google, Apple or Facebook account already belongs to a user. */
  checkSocialUser: (access_token: string, provider: SocialProvider) =>
    getApi()
      .post({ url: apiEndpoints.authOauthCheckEndpoint, params: deviceParams, payload: { access_token, provider } })
      .then((): SocialUserCheck => ({ type: 'success' }), describeFailure),

  /** Resolves to whether the email address is taken, or to false if that's unknown. The sign-up checks it again. */
  checkEmail: ({ email }: { email: string }) =>
    succeeds(getApi().get({ url: apiEndpoints.authEmailCheckEndpoint, params: { ...deviceParams, email } })),

  checkUsername: ({ username }: { username: string }) =>
    succeeds(getApi().get({ url: apiEndpoints.authUsernameCheckEndpoint, params: { ...deviceParams, username } })),
};
