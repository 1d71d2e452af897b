import { store } from '@/store';
import { getServerTimestamp } from './apiStoreChunk';

/** The way to the session, which is kept in a higher layer. */
export interface TokenAccessors {
  /** The access token for a request to this path, if it may carry one. */
  get: (path?: string) => string | null;
  /** In ms. */
  getExpiresAt: () => number | null;
  getRefresh: () => string | null;
  set: (token: string) => void;
  setRefresh: (token: string) => void;
  /**
   * Ends when the session has been renewed, or ended for good. It is asked for once more when no answer comes, if the
   * caller is patient: what only reads isn't.
   */
  requestRefresh: (refreshToken: string | null, isPatient: boolean) => Promise<void>;
}

const nobody: TokenAccessors = {
  get: () => null,
  getExpiresAt: () => null,
  getRefresh: () => null,
  set: () => {},
  setRefresh: () => {},
  requestRefresh: async () => {},
};

let tokens = nobody;
export const getTokens = () => tokens;
export const setTokens = (given: TokenAccessors) => void (tokens = given);

/**
 * Whether a token's time is over by the device's clock and by the service's. Where they differ, one is wrong:
 * a token kept too long is renewed after its refusal, one thrown away too early would be renewed at every request.
 */
export const hasExpired = (time: number | null) =>
  time !== null && time < Math.min(Date.now(), getServerTimestamp(store.getState()));
