import { randomUUID } from 'node:crypto';
import { addressOf, forgetCount, mayDo, newIdBy } from '../../http/bounds';
import type { Params } from '../../http/params';
import { badParams, forbidden, notFound, Refusal } from '../../http/refusals';
import { type Call, router } from '../../http/request';
import { newTokens, renewTokens } from '../../http/tokens';
import { createUser, type Provider, type User } from '../../records';
import { now } from '../../state/clock';
import { state, transaction } from '../../state/state';
import { avatar } from '../objects';
import { isPasswordOf, toKept } from './passwords';

export const accounts = router();

/** The longest address that mail can be sent to; names keep within it too. */
const longestName = 254;

/** For one account, from one address. */
const MOST_WRONG_PASSWORDS = 10;

/** Without regard to case. Keyboards of phones put a blank behind a word that they complete. */
const idsOf = {
  name: (typed: string) => state.usersNamed(typed.trim().toLowerCase()),
  email: (typed: string) => state.usersWithEmail(typed.trim().toLowerCase()),
};
const isTaken = (field: 'name' | 'email', typed: string) => idsOf[field](typed).size > 0;

export function session(c: Call, user: User, { isNew = false, lives = {} } = {}) {
  return {
    ...newTokens(user, lives),
    user_id: user.id,
    username: user.name,
    email: user.email,
    avatar: avatar(user, c.var),
    is_active: true,
    tracking_id: user.trackingId,
    is_new_user: isNew,
  };
}

function addUser(c: Call, given: Partial<User> & Pick<User, 'name'>): User {
  const user = createUser({ id: newIdBy(addressOf(c)), trackingId: randomUUID(), dateCreated: now(), ...given });
  state.users.set(user.id, user);
  return user;
}

/** The wished name, with a number behind it when somebody has it already. */
function freeName(wish: string) {
  let name = wish;
  for (let n = 2; isTaken('name', name); n++) name = `${wish}${n}`;
  return name;
}

function readConsent(params: Params) {
  const text = params.text('consent');
  if (text) params.json('consent');
  return text;
}

function checkCaptcha(params: Params) {
  if (state.settings.captcha && params.text('capcha') !== 'solved') throw badParams('Solve the captcha first');
}

accounts.get('/auth/capcha', (c) =>
  c.json({
    is_required: Number(state.settings.captcha),
    domain: new URL(c.var.origin).hostname,
    public_key: 'local-captcha',
  }),
);

accounts.put('/auth/login', async (c) => {
  const { params } = c.var;
  const field = params.needed('field');
  const password = params.needed('password');
  checkCaptcha(params);
  // Somebody's name may be another's e-mail address; the password tells them apart.
  const users = state.users.getAll(new Set([...idsOf.name(field), ...idsOf.email(field)]));
  const tryAt = ({ id }: User) => `password/${id}/${addressOf(c)}`;
  // Counted before they are checked: else a hundred at once would all be.
  const allowed = users.filter((user) => mayDo(tryAt(user), MOST_WRONG_PASSWORDS));
  if (users.length && !allowed.length) throw new Refusal(429, 'Too many wrong passwords. Try again in ten minutes');
  if (!users.length) await isPasswordOf(c, undefined, password);
  for (const user of allowed) {
    if (!(await isPasswordOf(c, user, password))) continue;
    forgetCount(tryAt(user));
    return c.json(session(c, user));
  }
  throw forbidden('Wrong name or password');
});

accounts.post('/auth/login', async (c) => {
  const { params } = c.var;
  const isShort = params.text('type') === 'email';
  const consent = readConsent(params);
  // The sign-in form marks its field by these numbers; the other two print what they get.
  const [malformed, taken] =
    isShort || consent ? ['This is no e-mail address', 'This e-mail address is already registered'] : ['1', '51'];

  const email = params.needed('email', Infinity).trim();
  if (email.length > longestName || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw badParams(malformed!);
  const name = isShort ? freeName(email.split('@')[0]!) : params.needed('username', longestName).trim();
  const password = isShort ? undefined : params.needed('password');
  const checkFree = () => {
    if (isTaken('email', email)) throw badParams(taken!);
    if (isTaken('name', name)) throw badParams('This user name is already taken');
  };
  checkFree();
  if (!isShort) checkCaptcha(params);

  const kept = password && (await toKept(c, password));
  return transaction(() => {
    checkFree(); // somebody else may have signed up meanwhile
    return c.json(session(c, addUser(c, { name, email, password: kept, consent }), { isNew: true }));
  });
});

/** What a provider's token says about its owner, and our user if there is one. */
function readProvider(params: Params) {
  const provider = params.needed('provider') as Provider;
  if (!['google', 'apple', 'facebook'].includes(provider)) throw badParams('Unknown provider');
  try {
    const owner = JSON.parse(Buffer.from(params.needed('access_token'), 'base64url').toString()) as Record<
      string,
      unknown
    >;
    const text = (field: string) => (typeof owner[field] === 'string' ? owner[field].slice(0, longestName) : '');
    const id = text('id');
    if (!id) throw new Error('No id');
    const [user] = state.users.getAll(state.usersWithAccount(`${provider}/${id}`));
    return { provider, id, email: text('email'), name: text('name'), user };
  } catch {
    throw badParams("The provider's token can't be read");
  }
}

accounts.post('/auth/oauth', (c) => {
  const { provider, id, email, name, user } = readProvider(c.var.params);
  if (user) return c.json(session(c, user));
  const consent = readConsent(c.var.params);
  const added = addUser(c, {
    name: freeName(name || email.split('@')[0] || 'musician'),
    // Whoever has the address already keeps it: a provider's word doesn't open another account.
    email: isTaken('email', email) ? '' : email,
    accounts: { [provider]: id },
    consent,
  });
  return c.json(session(c, added, { isNew: true }));
});

accounts.post('/auth/oauth-user-check', (c) => {
  if (!readProvider(c.var.params).user) throw forbidden('This account is new');
  return c.json({});
});

accounts.get('/auth/email-check', (c) => {
  if (!isTaken('email', c.var.params.needed('email'))) throw notFound('E-mail address');
  return c.json({});
});

accounts.get('/auth/username-check', (c) => {
  if (!isTaken('name', c.var.params.needed('username'))) throw notFound('User name');
  return c.json({});
});

/** Answered outside the transaction: no `Idempotency-Key` brings back a pair that has been used. */
accounts.post('/auth/refresh', async (c) => c.json(await renewTokens(c.var.params.needed('refresh_token'))));
