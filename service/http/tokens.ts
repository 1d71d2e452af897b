import { randomUUID } from 'node:crypto';
import { sign, verify } from 'hono/jwt';
import type { User } from '../records';
import { secret, state, transaction } from '../state/state';
import { checkPace } from './bounds';
import { Refusal } from './refusals';

type Use = 'access' | 'refresh';

/** With TOKEN_KEY, sessions of the seed's users outlast a service that keeps nothing. */
let givenKey = process.env['TOKEN_KEY'];
const key = () => givenKey || secret('tokens');

/** After a reset, whose new state has a new key: no session goes on. */
export function forgetGivenKey() {
  givenKey = undefined;
}

const nowInSeconds = () => Math.floor(Date.now() / 1000);

const newToken = (user: User, use: Use, seconds: number) =>
  sign({ sub: user.trackingId, use, jti: randomUUID(), exp: nowInSeconds() + seconds }, key());

export async function newTokens(user: User, { access_s = 3600, refresh_s = 30 * 24 * 3600 } = {}) {
  return {
    token: await newToken(user, 'access', access_s),
    refresh_token: await newToken(user, 'refresh', refresh_s),
  };
}

async function read(token: string, use: Use) {
  const content = await verify(token, key(), 'HS256').catch(() => undefined);
  const [user] = state.users.getAll(state.usersWithTrackingId(String(content?.['sub'])));
  const id = String(content?.['jti']);
  if (!user || content?.['use'] !== use || state.spentTokens.has(id)) throw new Refusal(401, 'The session has ended');
  return { user, id, expiry: Number(content.exp) };
}

/** The user whom an access token names. */
export const tokenOwner = async (token: string) => (await read(token, 'access')).user;

/** A token that has expired is refused for that alone. */
function forgetExpiredTokens() {
  for (const [id, expiry] of state.spentTokens)
    if (expiry !== true && expiry < nowInSeconds()) state.spentTokens.delete(id);
}

/** Trades a refresh token, which works once, for a new pair. */
export async function renewTokens(refreshToken: string) {
  const { user, id, expiry } = await read(refreshToken, 'refresh');
  transaction(() => {
    // Counted apart: whoever has made too much stays signed in.
    checkPace(`session/${user.id}`);
    state.spentTokens.set(id, expiry);
    forgetExpiredTokens();
  });
  return newTokens(user);
}
