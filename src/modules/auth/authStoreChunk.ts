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

export const AuthModalStep = { WelcomeModal: 0, Login: 1, CreateAccount: 2 } as const;
export type AuthModalStep = (typeof AuthModalStep)[keyof typeof AuthModalStep];

export const TourAuthModalMode = { SIGN_IN: 'sign_in', SIGN_UP: 'sign_up' } as const;
export type TourAuthModalMode = (typeof TourAuthModalMode)[keyof typeof TourAuthModalMode];

/**
 * Sign-in data that all users of the device share. "isAuthLogsWasSend" is true once a guest has closed the sign-in
 * modal outside the tour.
 */
export const authStorage = createStorage('auth');

/** Replaces both tokens when the service has ended the session. Requests then wait until the user signs in again. */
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
  /** Token of the solved captcha. It's sent with all later sign-ins and sign-ups with a password. */
  recaptchaToken: null as string | null,
};

const user = {
  ...noSession,
  isActive: false,
  trackingId: null as string | null,
  /** Time in ms when the user tried to delete the account, if there was no response. */
  deletionDate: null as number | null,
};

const device = {
  fcmToken: null as string | null,
  /** Sign-in methods that the service offers, and the consents that it requires. */
  authMethods: {
    isGoogleAvailable: true,
    isAppleAvailable: true,
    isFacebookAvailable: true,
    isLegallyConsentAvailable: false,
    /** If this is "korean" and `isLegallyConsentAvailable` is true, new users are asked for additional consents. */
    consentScreenType: null as string | null,
  },
};

const screen = {
  /** Whether the sign-in modal is open. */
  isVisible: false,
  step: AuthModalStep.WelcomeModal as AuthModalStep,
  /** Action that a guest has to sign in for. It runs after the sign-in. */
  modalAction: null as (() => void) | null,
  isLoginLoading: false,
  pendingAuthMethod: null as SocialProvider | null,
  /** What has failed ("email", "login" or "facebook"), or an error message. Set it with `setErrorCustom`. */
  error: null as string | null,

  isRecaptchaShown: false,
  recaptcha: { domain: '', isRequired: 0 as number | boolean, publicKey: '' },
  recaptchaActionParams: null as RecaptchaActionParams | null,

  /** Input of the sign-up screens. It contains a password, so don't pass it as route params, which events report. */
  signUp: {} as TSignUpParams,

  /** Whether the tour is the focused screen and hasn't ended yet. Also true during an update of the preferences. */
  isModalInTour: false,
  isOpenTourAuthModal: false,
  tourEmail: '',
  tourModalMode: TourAuthModalMode.SIGN_UP as TourAuthModalMode,
};

const initialState = { ...user, ...device, ...screen };

/** The user's session, and the state that the sign-in screens share. */
export const authStoreChunk = createExtendedStoreChunk('auth')({
  owner: getOwnersByKey({ user, device, screen }),
  initialState,
  persist: ['user', 'token', 'tokenExpiresAt', 'refreshToken', 'authMethod', 'deletionDate'],
  actions: {
    /** Opens the sign-in modal. `callback` runs after the sign-in. */
    presentAuthModal: (callback?: () => void) => ({ isVisible: true, modalAction: callback ?? null }),
    setAuthData: (reply: AuthResponse) => ({ ...convertAuthData(reply), deletionDate: null }),
    setErrorCustom: (error: unknown) => ({ error: convertAuthError(error) }),
    setRecaptcha: (reply: RecaptchaReply) => ({ recaptcha: convertRecaptchaData(reply), isRecaptchaShown: true }),
    setRecaptchaToken: (recaptchaToken: string) => ({ recaptchaToken, isRecaptchaShown: false }),
    setToken: (token: string | null) => ({ token, tokenExpiresAt: extractExpirationDate(token) }),
    resetAuth: () => noSession,
    /** Marks the session as ended by the service, until the user signs in again or signs out. */
    endSession: () => ({ token: endedToken, refreshToken: endedToken, tokenExpiresAt: 0 }),
    setPartialFieldsCustom: (fields: Partial<typeof initialState>) => fields,
  },
});

/** Whether a user is signed in. Still true if the service has ended their session, because their screens stay open. */
export const getIsAuthorized = createSelector([authStoreChunk.props.getToken], Boolean);
export const getHasSessionEnded = createSelector([authStoreChunk.props.getToken], (token) => token === endedToken);
export const getUserId = createSelector([authStoreChunk.props.getUser], (user) => user.id);

/** Whether new users have to give several consents, each with its own checkbox, because the law requires it. */
export const getNeedsSeparateConsents = createSelector(
  [authStoreChunk.props.getAuthMethods],
  ({ isLegallyConsentAvailable, consentScreenType }) => isLegallyConsentAvailable && consentScreenType === 'korean',
);

// A device has only one session, so delete those of other users. If two tabs sign in at once, the last session stays.
onUserLeave(() => deleteValuesOfOtherUsers(authStoreChunk.getStorageKey()));
