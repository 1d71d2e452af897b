import { createHash, createHmac, randomUUID } from 'node:crypto';
import { verify } from 'hono/jwt';
import { db, queryFirstRow, tryTransaction, executeUpdate, getSecret } from '../database/database';
import type { User } from '../database/schema';
import { isSampleUser } from '../seed/users';
import { checkCreationLimit } from './rateLimits';
import { Refusal } from './refusals';
import type { Call } from './request';

type Use = 'access' | 'refresh';

/** Stands for a provider where the tour has made an account from an address alone. */
export const TOUR_PROVIDER = 'tour';

/** With TOKEN_KEY, sessions of the seed's users outlast a service that keeps nothing. */
let givenKey = process.env['TOKEN_KEY'];
const key = () => givenKey || getSecret('tokens');

/** After a reset, whose new state has a new key: no session goes on. */
export function ignoreConfiguredTokenKey() {
  givenKey = undefined;
}

const nowInSeconds = () => Math.floor(Date.now() / 1000);

const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');

/** At once, so that a session can be answered in the transaction that begins it. */
function sign(content: object): string {
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(content)}`;
  return `${text}.${createHmac('sha256', key()).update(text).digest('base64url')}`;
}

const HOUR = 3600;
const MONTH = 30 * 24 * HOUR;
const CENTURY = 1200 * MONTH;

type Holder = Pick<User, 'id' | 'trackingId'> & Partial<Pick<User, 'password'>>;

/** Who has neither a password nor a provider can't sign in again: their session lasts as long as their device keeps it. */
function lifeOf({ id, password }: Holder) {
  const ways = db
    .selectFrom('providerAccounts')
    .select('id')
    .where('user', '=', id)
    .where('provider', '<>', TOUR_PROVIDER);
  return password || queryFirstRow(ways) ? MONTH : CENTURY;
}

/**
 * When the app starts, it first refreshes an access token that has less than 15 minutes left. So a shorter `access_s`
 * delays more starts.
 */
export function createTokenPair(
  user: Holder,
  { access_s = HOUR, refresh_s = lifeOf(user), jti = randomUUID() as string } = {},
) {
  const token = (use: Use, seconds: number) => sign({ sub: user.trackingId, use, jti, exp: nowInSeconds() + seconds });
  return { token: token('access', access_s), refresh_token: token('refresh', refresh_s) };
}

async function read(token: string, use: Use, exp = true) {
  const content = await verify(token, key(), { alg: 'HS256', exp }).catch(() => undefined);
  if (content?.['use'] !== use) return undefined;
  return { subject: String(content['sub']), id: String(content['jti']), expiry: Number(content.exp) };
}

/** Whom an access token was made for, also when it has expired or their account is gone. */
export const getTokenSubject = async (token: string) => (await read(token, 'access', false))?.subject;

/** The catalogue's scores are the sample people's: whoever deletes such an account takes them from everybody. */
export const isLockedSampleUser = (c: Call, user: User) => c.var.isShared && isSampleUser(user);

const sessionHasEnded = () => new Refusal(401, 'The session has ended');

async function readLiving(c: Call, token: string, use: Use) {
  const content = await read(token, use);
  const user = content && queryFirstRow(db.selectFrom('users').selectAll().where('trackingId', '=', content.subject));
  if (!content || !user || isLockedSampleUser(c, user)) throw sessionHasEnded();
  return { user, ...content };
}

/** Pairs of tokens that a renewal gave and nobody has used yet. */
const unusedPair = (id: string) => queryFirstRow(db.selectFrom('unusedPairs').selectAll().where('id', '=', id));
const forgetPair = (id: string) => executeUpdate(db.deleteFrom('unusedPairs').where('id', '=', id));

/** The user whom an access token names. */
export async function findUserByToken(c: Call, token: string): Promise<User> {
  const { user, id } = await readLiving(c, token, 'access');
  if (unusedPair(id)) tryTransaction(() => forgetPair(id));
  return user;
}

/** A token that has expired is refused for that alone, and asks for no pair again. */
function forgetExpiredTokens() {
  executeUpdate(db.deleteFrom('spentTokens').where('expiry', '<', nowInSeconds()));
  executeUpdate(db.deleteFrom('unusedPairs').where('date', '<', nowInSeconds()));
}

/** Trades a refresh token for a new pair: once, or again while nobody has used that, as its answer may have been lost. */
export async function refreshTokens(c: Call, refreshToken: string) {
  const { user, id, expiry } = await readLiving(c, refreshToken, 'refresh');
  const jti = createHash('sha256').update(id).digest('base64url');
  const isSpent = queryFirstRow(db.selectFrom('spentTokens').select('id').where('id', '=', id));
  if (isSpent && !unusedPair(jti)) throw sessionHasEnded();

  // Counted apart: whoever has made too much stays signed in.
  checkCreationLimit(`session/${user.id}`);
  tryTransaction(() => {
    forgetExpiredTokens();
    executeUpdate(db.replaceInto('spentTokens').values({ id, expiry }));
    forgetPair(id);
    executeUpdate(db.replaceInto('unusedPairs').values({ id: jti, date: expiry }));
  });
  return createTokenPair(user, { jti });
}
