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

// What follows belongs to the auth chunk. It stands in a higher layer, so it is addressed by its place in the state.

/** What to do again once the user has signed in. */
export const setAuthModalAction = createAction<(() => void) | null>('modules/auth/setModalAction');

interface AuthUser {
  id: number;
  email?: string;
}

/** The signed-in user, none for a guest. */
export const getAuthUser = (state: RootState) =>
  (state['modules'] as { auth?: { user?: AuthUser | null } } | undefined)?.auth?.user ?? undefined;
