export type SocialProvider = 'google' | 'apple' | 'facebook';
export type AuthMethod = 'no_auth' | 'email' | SocialProvider;

/** The user's consents, with types 10 to 14 in this order. The value is 1 if they have agreed. */
export type Consent = { type: number; value: 0 | 1 }[];

/** The service's reply to every sign-in and sign-up. */
export interface AuthResponse {
  token: string;
  refresh_token: string;
  user_id: number;
  username: string;
  email: string;
  avatar: string | null;
  is_active: boolean;
  tracking_id: string;
  is_new_user: boolean;
}

export interface RecaptchaReply {
  is_required: number | boolean;
  /** Domain of the page that the captcha runs on. */
  domain: string;
  public_key: string;
}

export interface LoginParams {
  /** A user name or an email address. */
  login: string;
  password: string;
}

export interface CreateAccountParams {
  /** The user name. */
  login: string;
  email: string;
  password: string;
  consent?: Consent;
  /** Whether to close the sign-up screens at the end. Not set for a sign-up in the modal. */
  shouldCloseStack?: boolean;
}

/** Input that the sign-up screens collect. */
export interface TSignUpParams {
  email?: string;
  username?: string;
  password?: string;
  social?: SocialProvider;
  /** Token from Google, Apple or Facebook. */
  token?: string;
}

/** Actions that a captcha can interrupt. */
export const recaptchaPlace = { login: 'login', createAccount: 'createAccount' } as const;

/** The sign-in or sign-up that a captcha has interrupted. */
export type RecaptchaActionParams =
  | { type: typeof recaptchaPlace.login; params: LoginParams }
  | { type: typeof recaptchaPlace.createAccount; params: CreateAccountParams };
