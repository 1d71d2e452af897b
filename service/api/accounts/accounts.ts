import { randomBytes, randomUUID, scryptSync, timingSafeEqual } from 'node:crypto';
import type { Params } from '../../http/params';
import { badParams, forbidden, notFound } from '../../http/refusals';
import { type Call, router } from '../../http/request';
import { newTokens, renewTokens } from '../../http/tokens';
import type { Provider, User } from '../../records';
import { now } from '../../state/clock';
import { newId, state } from '../../state/state';
import { avatar } from '../objects';

export const accounts = router();

/** The longest address that mail can be sent to; names keep within it too. */
const longestName = 254;

const hashOf = (password: string, salt: string) => scryptSync(password, salt, 32).toString('hex');

function keepPassword(password: string) {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${hashOf(password, salt)}`;
}

function fits(password: string, { password: kept }: User) {
  const [salt, hash] = kept?.split(':') ?? [];
  return Boolean(salt && hash) && timingSafeEqual(Buffer.from(hash!), Buffer.from(hashOf(password, salt!)));
}

/** Without regard to case. Keyboards of phones put a blank behind a word that they complete. */
const idsOf = {
  name: (typed: string) => state.usersNamed(typed.trim().toLowerCase()),
  email: (typed: string) => state.usersWithEmail(typed.trim().toLowerCase()),
};
const isTaken = (field: 'name' | 'email', typed: string) => idsOf[field](typed).size > 0;

export async function session(c: Call, user: User, { isNew = false, lives = {} } = {}) {
  return {
    ...(await newTokens(user, lives)),
    user_id: user.id,
    username: user.name,
    email: user.email,
    avatar: avatar(user, c.var),
    is_active: true,
    tracking_id: user.trackingId,
    is_new_user: isNew,
  };
}

function addUser(given: Partial<User> & Pick<User, 'name'>): User {
  const user: User = {
    id: newId(),
    trackingId: randomUUID(),
    firstName: '',
    lastName: '',
    email: '',
    accounts: {},
    hasPictures: false,
    dateCreated: now(),
    follows: new Map(),
    hubs: new Set(),
    views: new Map(),
    favouriteCourses: new Set(),
    lessons: new Map(),
    favouriteSongbooks: new Set(),
    pushTokens: new Set(),
    ...given,
  };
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
  const user = users.find((candidate) => fits(password, candidate));
  if (!user) throw forbidden('Wrong name or password');
  return c.json(await session(c, user));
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
  if (isTaken('email', email)) throw badParams(taken!);
  if (isShort) {
    return c.json(await session(c, addUser({ name: freeName(email.split('@')[0]!), email, consent }), { isNew: true }));
  }

  const name = params.needed('username', longestName).trim();
  const password = params.needed('password');
  if (isTaken('name', name)) throw badParams('This user name is already taken');
  checkCaptcha(params);
  return c.json(await session(c, addUser({ name, email, password: keepPassword(password), consent }), { isNew: true }));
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

accounts.post('/auth/oauth', async (c) => {
  const { provider, id, email, name, user } = readProvider(c.var.params);
  if (user) return c.json(await session(c, user));
  const consent = readConsent(c.var.params);
  const added = addUser({
    name: freeName(name || email.split('@')[0] || 'musician'),
    // Whoever has the address already keeps it: a provider's word doesn't open another account.
    email: isTaken('email', email) ? '' : email,
    accounts: { [provider]: id },
    consent,
  });
  return c.json(await session(c, added, { isNew: true }));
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

accounts.post('/auth/refresh', async (c) => c.json(await renewTokens(c.var.params.needed('refresh_token'))));
