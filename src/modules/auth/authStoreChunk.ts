import { createStorage } from '@/core';
import {
  createExtendedStoreChunk,
  createSelector,
  deleteValuesOfOtherUsers,
  onUserLeave,
  getOwnersByKey,
} from '@/store';
import { convertAuthData, convertAuthError, convertRecaptchaData, extractExpirationDate } from './authConverters';
import type {
  AuthMethod,
  AuthResponse,
  RecaptchaActionParams,
  RecaptchaReply,
  SocialProvider,
  TSignUpParams,
} from './authTypes';

/** Steps of the sign-in modal. */
export const AuthModalStep = { WelcomeModal: 0, Login: 1, CreateAccount: 2 } as const;
export type AuthModalStep = (typeof AuthModalStep)[keyof typeof AuthModalStep];

export const TourAuthModalMode = { SIGN_IN: 'sign_in', SIGN_UP: 'sign_up' } as const;
export type TourAuthModalMode = (typeof TourAuthModalMode)[keyof typeof TourAuthModalMode];

/** Of the device. "isAuthLogsWasSend": the sign-in modal has been closed once, outside the tour. */
export const authStorage = createStorage('auth');

/** In the place of both tokens once the service has ended the session. It's good for nothing, so requests wait. */
const endedToken = 'ended';

const noSession = {
  authMethod: 'no_auth' as AuthMethod,
  token: null as string | null,
  /** In ms, read from the token. */
  tokenExpiresAt: null as number | null,
  refreshToken: null as string | null,
  user: {
    avatar: null as string | null,
    email: null as string | null,
    id: null as number | null,
    name: null as string | null,
  },
  /** The solved challenge; goes with every sign-in from then on. */
  recaptchaToken: null as string | null,
};

const user = {
  ...noSession,
  isActive: false,
  trackingId: null as string | null,
  /** When the account was to be deleted, and no answer came. */
  deletionDate: null as number | null,
};

const device = {
  fcmToken: null as string | null,
  /** What the service offers. */
  authMethods: {
    isGoogleAvailable: true,
    isAppleAvailable: true,
    isFacebookAvailable: true,
    isLegallyConsentAvailable: false,
    /** "korean" asks new users for more consents. */
    consentScreenType: null as string | null,
  },
};

const screen = {
  /** The sign-in modal. */
  isVisible: false,
  step: AuthModalStep.WelcomeModal as AuthModalStep,
  /** What the user wanted before they had to sign in; runs after the next sign-in. */
  modalAction: null as (() => void) | null,
  isLoginLoading: false,
  pendingAuthMethod: null as SocialProvider | null,
  /** "email", "login" or "facebook" mark a place, all else is a message of the service. Set by `setErrorCustom`. */
  error: null as string | null,

  isRecaptchaShown: false,
  recaptcha: { domain: '', isRequired: 0 as number | boolean, publicKey: '' },
  recaptchaActionParams: null as RecaptchaActionParams | null,

  /** Of the sign-up screens. It doesn't travel in their routes: events tell those, and a password stands here. */
  signUp: {} as TSignUpParams,

  /** The first tour is on screen. */
  isModalInTour: false,
  isOpenTourAuthModal: false,
  tourEmail: '',
  tourModalMode: TourAuthModalMode.SIGN_UP as TourAuthModalMode,
};

const initialState = { ...user, ...device, ...screen };

/** Who is signed in, and all that the sign-in screens share. */
export const authStoreChunk = createExtendedStoreChunk('auth')({
  owner: getOwnersByKey({ user, device, screen }),
  initialState,
  persist: ['user', 'token', 'tokenExpiresAt', 'refreshToken', 'authMethod', 'deletionDate'],
  actions: {
    /** Opens the sign-in modal. `callback` runs after the sign-in. */
    presentAuthModal: (callback?: () => void) => ({ isVisible: true, modalAction: callback ?? null }),
    setAuthData: (reply: AuthResponse) => ({ ...convertAuthData(reply), deletionDate: null }),
    setErrorCustom: (value: unknown) => ({ error: convertAuthError(value) }),
    setRecaptcha: (reply: RecaptchaReply) => ({ recaptcha: convertRecaptchaData(reply), isRecaptchaShown: true }),
    setRecaptchaToken: (recaptchaToken: string) => ({ recaptchaToken, isRecaptchaShown: false }),
    setToken: (token: string | null) => ({ token, tokenExpiresAt: extractExpirationDate(token) }),
    resetAuth: () => noSession,
    /** Until the same person is back, or leaves. */
    endSession: () => ({ token: endedToken, refreshToken: endedToken, tokenExpiresAt: 0 }),
    setPartialFieldsCustom: (fields: Partial<typeof initialState>) => fields,
  },
});

/** The one test of being signed in. Whose session has ended by itself still is: their screens wait for them. */
export const getIsAuthorized = createSelector([authStoreChunk.props.getToken], Boolean);
export const getHasSessionEnded = createSelector([authStoreChunk.props.getToken], (token) => token === endedToken);
export const getUserId = createSelector([authStoreChunk.props.getUser], (user) => user.id);

/** Whether the law asks new users for more consents than one, each with a box of its own. */
export const getNeedsConsents = createSelector(
  [authStoreChunk.props.getAuthMethods],
  ({ isLegallyConsentAvailable, consentScreenType }) => isLegallyConsentAvailable && consentScreenType === 'korean',
);

// A device has one session. Two tabs may have begun two at once, and the last one counts.
onUserLeave(() => deleteValuesOfOtherUsers(authStoreChunk.getStorageKey()));
