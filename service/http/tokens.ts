import { createHash, createHmac, randomUUID } from 'node:crypto';
import { verify } from 'hono/jwt';
import { db, queryFirstRow, tryTransaction, executeUpdate, getSecret } from '../database/database';
import type { User } from '../database/schema';
import { isSampleUser } from '../seed/users';
import { ErrorResponse } from './errorResponses';
import { checkCreationLimit } from './rateLimits';
import type { Call } from './request';

type TokenUse = 'access' | 'refresh';

/** Provider name of accounts that the tour has created from an email address alone. */
export const TOUR_PROVIDER = 'tour';

/** Returns the key that signs tokens. With TOKEN_KEY, sessions of sample users survive a restart without stored data. */
const getKey = () => process.env['TOKEN_KEY'] || getSecret('tokens');

const getNowInSeconds = () => Math.floor(Date.now() / 1000);

const encodeJson = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');

/** Signs a token synchronously, so that it can be created in the same transaction as the user. */
function signToken(payload: object): string {
  const unsignedToken = `${encodeJson({ alg: 'HS256', typ: 'JWT' })}.${encodeJson(payload)}`;
  return `${unsignedToken}.${createHmac('sha256', getKey()).update(unsignedToken).digest('base64url')}`;
}

const HOUR = 3600;
const MONTH = 30 * 24 * HOUR;
const CENTURY = 1200 * MONTH;

/** Whether the user has a password or a provider to sign in with, in case their session ends. */
function canSignInAgain({ id, password }: User) {
  const providerAccounts = db.selectFrom('providerAccounts').select('id').where('user', '=', id);
  return Boolean(password || queryFirstRow(providerAccounts.where('provider', '<>', TOUR_PROVIDER)));
}

/**
 * Creates an access token and a refresh token. If the access token has less than 15 minutes left when the app starts,
 * the app refreshes it first. So a shorter `access_s` delays more starts.
 */
export function createTokenPair(
  user: User,
  { access_s = HOUR, refresh_s = canSignInAgain(user) ? MONTH : CENTURY, jti = randomUUID() as string } = {},
) {
  const createToken = (use: TokenUse, seconds: number) =>
    signToken({ sub: user.trackingId, use, jti, exp: getNowInSeconds() + seconds });
  return { token: createToken('access', access_s), refresh_token: createToken('refresh', refresh_s) };
}

async function readToken(token: string, use: TokenUse, shouldCheckExpiry = true) {
  const payload = await verify(token, getKey(), { alg: 'HS256', exp: shouldCheckExpiry }).catch(() => undefined);
  if (payload?.['use'] !== use) return undefined;
  return { subject: String(payload['sub']), id: String(payload['jti']), expiry: Number(payload.exp) };
}

/** Returns the tracking id of an access token's user, even if the token has expired or the account is deleted. */
export const getTokenSubject = async (token: string) => (await readToken(token, 'access', false))?.subject;

/** If others can reach the service, sample accounts are locked: deleting one would delete its scores for everyone. */
export const isLockedSampleUser = (c: Call, user: User) => c.var.isShared && isSampleUser(user);

const createSessionEndedError = () => new ErrorResponse(401, 'The session has ended');

async function readValidToken(c: Call, token: string, use: TokenUse) {
  const claims = await readToken(token, use);
  const user = claims && queryFirstRow(db.selectFrom('users').selectAll().where('trackingId', '=', claims.subject));
  if (!claims || !user || isLockedSampleUser(c, user)) throw createSessionEndedError();
  return { user, ...claims };
}

/** Finds a token pair from a refresh if neither of its tokens has been used yet. */
const findUnusedPair = (id: string) => queryFirstRow(db.selectFrom('unusedPairs').selectAll().where('id', '=', id));
const deletePair = (id: string) => executeUpdate(db.deleteFrom('unusedPairs').where('id', '=', id));

/** Returns the user of an access token, or throws a 401 if the session has ended. */
export async function findUserByToken(c: Call, token: string): Promise<User> {
  const { user, id } = await readValidToken(c, token, 'access');
  if (findUnusedPair(id)) tryTransaction(() => deletePair(id));
  return user;
}

/** Removes the entries of expired tokens, which are rejected anyway. */
function deleteExpiredTokens() {
  executeUpdate(db.deleteFrom('spentTokens').where('expiry', '<', getNowInSeconds()));
  executeUpdate(db.deleteFrom('unusedPairs').where('date', '<', getNowInSeconds()));
}

/**
 * Exchanges a refresh token for a new pair. Works again until that pair is used, as the response may get lost. For users
 * who couldn't sign in again, it always works again: a browser that crashes can lose the tokens that it stored last.
 */
export async function refreshTokens(c: Call, refreshToken: string) {
  const { user, id, expiry } = await readValidToken(c, refreshToken, 'refresh');
  const newPairId = createHash('sha256').update(id).digest('base64url');
  const isSpent = queryFirstRow(db.selectFrom('spentTokens').select('id').where('id', '=', id));
  if (isSpent && canSignInAgain(user) && !findUnusedPair(newPairId)) throw createSessionEndedError();

  // Sessions have a limit of their own, so that users who have created too much can stay signed in.
  checkCreationLimit(`session/${user.id}`);
  tryTransaction(() => {
    deleteExpiredTokens();
    executeUpdate(db.replaceInto('spentTokens').values({ id, expiry }));
    deletePair(id);
    executeUpdate(db.replaceInto('unusedPairs').values({ id: newPairId, date: expiry }));
  });
  return createTokenPair(user, { jti: newPairId });
}
