export type SocialProvider = 'google' | 'apple' | 'facebook';
export type AuthMethod = 'no_auth' | 'email' | SocialProvider;

/** What a user agreed to, types 10 to 14 in order; 1 agreed, 0 not. */
export type Consent = { type: number; value: 0 | 1 }[];

/** The service's answer to every sign-in and sign-up. */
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
  /** The page that the challenge claims to come from. */
  domain: string;
  public_key: string;
}

export interface LoginParams {
  /** A name or an address. */
  login: string;
  password: string;
}

export interface CreateAccountParams {
  /** The user's name. */
  login: string;
  email: string;
  password: string;
  consent?: Consent;
  /** The sign-up has screens of its own, to be closed at the end. */
  shouldCloseStack?: boolean;
}

/** What the sign-up screens gather on their way. */
export interface TSignUpParams {
  email?: string;
  username?: string;
  password?: string;
  social?: SocialProvider;
  /** The provider's. */
  token?: string;
}

/** What a challenge can interrupt. */
export const recaptchaPlace = { login: 'login', createAccount: 'createAccount' } as const;

/** The attempt that a challenge has interrupted. */
export type RecaptchaActionParams =
  | { type: typeof recaptchaPlace.login; params: LoginParams }
  | { type: typeof recaptchaPlace.createAccount; params: CreateAccountParams };
