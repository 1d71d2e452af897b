import { createAction, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer } from './legacyReducer';

export const MainAppState = { NO_AUTH: 'NO_AUTH', AUTH_OK: 'LOGGED_IN' } as const;
export type MainAppState = (typeof MainAppState)[keyof typeof MainAppState];

const initialState = { authState: MainAppState.NO_AUTH as MainAppState };

export const AuthReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.CHANGE_AUTH_STATE]: ['authState'],
});

export const setAppStateNoAuth = () =>
  AuthReducer.action(ActionTypes.CHANGE_AUTH_STATE, { authState: MainAppState.NO_AUTH });

// The auth chunk is in a higher layer, so the code below can't import it and refers to it by its key in the store.

/** Sets the action that runs after the next sign-in. */
export const setAuthModalAction = createAction<(() => void) | null>('modules/auth/setModalAction');

interface AuthUser {
  id: number;
  email?: string;
}

/** Returns the signed-in user, or undefined for a guest. */
export const getAuthUser = (state: RootState) =>
  (state['modules'] as { auth?: { user?: AuthUser | null } } | undefined)?.auth?.user ?? undefined;
