import { createHash, randomInt, randomUUID } from 'node:crypto';
import { now } from '../../clock';
import { all, db, first, ifPossible, run, transaction } from '../../database/database';
import type { NewRow, User } from '../../database/schema';
import { addressOf, newIdBy } from '../../http/bounds';
import { done } from '../../http/idempotency';
import { type Params, readJson } from '../../http/params';
import { badParams, forbidden, notFound, Refusal } from '../../http/refusals';
import { type Call, router } from '../../http/request';
import { isClosed, newTokens, renewTokens, TOUR } from '../../http/tokens';
import { settings } from '../../settings';
import { comparable, lookOf } from '../../text';
import { avatar, findUser } from '../objects';
import { takeAlong } from '../visitors';
import { toKept, tryPassword } from './passwords';

export const accounts = router();

/** The longest address that mail can be sent to. */
const LONGEST_ADDRESS = 254;
/** It stands beside everything that its owner writes. */
const LONGEST_NAME = 64;

/** What is the same for two names that can't be told apart, and for two ways to write an address. */
const keyOf = {
  // Nobody has a longer name, and to find out how ten thousand letters look holds up everybody.
  name: (typed: string) => (typed.length > LONGEST_ADDRESS ? typed : lookOf(typed)),
  email: comparable,
};
const usersBy = (field: 'name' | 'email', typed: string): User[] =>
  all(db.selectFrom('users').selectAll().where(`${field}Key`, '=', keyOf[field](typed)));
const isTaken = (field: 'name' | 'email', typed: string) =>
  keyOf[field](typed) !== '' && usersBy(field, typed).length > 0;

/** Every way into an account ends here. */
export function session(c: Call, user: User, { isNew = false, lives = {} } = {}) {
  if (isClosed(c, user)) throw forbidden('Nobody can use this account here. Make one of your own');
  ifPossible(() => takeAlong(c, user));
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

/** Whoever has an account gets in, also when the disk refuses to take along what they had as a guest. */
async function comeBack(c: Call, user: User, isNew = false) {
  // The request's transaction ends with the first wait. After it, what is taken along gets a transaction of its own, which
  // may fail without the sign-in.
  await Promise.resolve();
  return c.json(session(c, user, { isNew }));
}

function addUser(c: Call, given: Pick<NewRow<'users'>, 'name' | 'email' | 'password' | 'consent'>): User {
  const id = newIdBy(addressOf(c));
  run(
    db.insertInto('users').values({
      id,
      trackingId: randomUUID(),
      nameKey: lookOf(given.name),
      emailKey: comparable(given.email),
      firstName: '',
      lastName: '',
      dateCreated: now(),
      ...given,
    }),
  );
  return findUser(id);
}

/** The wished name, with a number behind it when somebody has it already. */
function freeName(wish: string) {
  const short = Array.from(wish).slice(0, LONGEST_NAME).join('');
  const visible = lookOf(short) ? short : 'musician';
  let name = visible;
  // Thousands may have the same wish: after a few tries it is left to chance.
  for (let n = 2; isTaken('name', name); n = n < 50 ? n + 1 : randomInt(1e9)) name = `${visible}${n}`;
  return name;
}

function readConsent(params: Params) {
  const text = params.text('consent');
  if (text) params.json('consent');
  return text;
}

function checkCaptcha(params: Params) {
  if (settings.captcha && params.text('capcha') !== 'solved') throw badParams('Solve the captcha first');
}

accounts.get('/auth/capcha', (c) =>
  c.json({
    is_required: Number(settings.captcha),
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
  const alike = usersBy('name', field);
  // Some names are older than the rule that no two look alike: then it is the one that was typed.
  const same = alike.filter(({ name }) => comparable(name) === comparable(field));
  const named = same.length ? same : alike;
  const users = [...named, ...usersBy('email', field).filter(({ id }) => named.every((user) => user.id !== id))];
  let isChecked = false;
  for (const user of users.length ? users : [undefined]) {
    const isRight = await tryPassword(c, user, password);
    if (user && isRight) return comeBack(c, user);
    isChecked ||= isRight !== undefined;
  }
  if (!isChecked) throw new Refusal(429, 'Too many wrong passwords. Try again in ten minutes');
  throw forbidden('12'); // The form says it in its user's language.
});

/** The user whom a provider knows by this id. */
const userOf = ({ provider, id }: { provider: string; id: string }) => {
  const owners = db.selectFrom('providerAccounts').innerJoin('users', 'users.id', 'user').selectAll('users');
  return first(owners.where('provider', '=', provider).where('providerAccounts.id', '=', id));
};

/** The tour makes an account from an address alone. Only the device that asks for it knows the token. */
function readTour(params: Params, email: string) {
  const token = params.text('access_token');
  const id = createHash('sha256').update(JSON.stringify([token, comparable(email)]));
  return token ? { provider: TOUR, id: id.digest('base64url') } : undefined;
}

async function findByPassword(c: Call, email: string, password: string) {
  for (const user of usersBy('email', email)) if (await tryPassword(c, user, password)) return user;
  return undefined;
}

accounts.post('/auth/login', async (c) => {
  const { params } = c.var;
  const isShort = params.text('type') === 'email';
  const consent = readConsent(params);
  // The sign-in form marks its field by these numbers; the other two print what they get.
  const [malformed, taken] =
    isShort || consent ? ['This is no e-mail address', 'This e-mail address is already registered'] : ['1', '51'];

  const email = params.needed('email', Infinity).trim();
  if (email.length > LONGEST_ADDRESS || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) throw badParams(malformed!);
  const name = isShort ? freeName(email.split('@')[0]!) : params.needed('username', LONGEST_NAME).trim();
  const password = isShort ? undefined : params.needed('password');
  const tour = isShort ? readTour(params, email) : undefined;
  if (!isShort) checkCaptcha(params);

  // Whoever has never heard of the account that they have made signs up once more.
  const made = password ? await findByPassword(c, email, password) : tour && userOf(tour);
  if (made) return comeBack(c, made, isShort);

  const checkFree = () => {
    if (isTaken('email', email)) throw badParams(taken!);
    if (!lookOf(name)) throw badParams('Choose a user name that can be read');
    if (isTaken('name', name)) throw badParams('This user name is already taken');
  };
  checkFree();

  const kept = password && (await toKept(c, password));
  return transaction(() => {
    checkFree(); // somebody else may have signed up meanwhile
    const added = addUser(c, { name, email, password: kept, consent });
    if (tour) run(db.insertInto('providerAccounts').values({ ...tour, user: added.id }));
    return done(c, session(c, added, { isNew: true }));
  });
});

const providers = ['google', 'apple', 'facebook'];

/** What a provider's token says about its owner, and our user if there is one. */
function readProvider(params: Params) {
  const provider = params.needed('provider');
  if (!providers.includes(provider)) throw badParams('Unknown provider');
  try {
    const token = Buffer.from(params.needed('access_token'), 'base64url').toString();
    const owner = readJson(token, 'access_token') as Record<string, unknown>;
    const text = (field: string) => (typeof owner[field] === 'string' ? owner[field].slice(0, LONGEST_ADDRESS) : '');
    const id = text('id');
    if (!id) throw new Error('No id');
    return { provider, id, email: text('email'), name: text('name'), user: userOf({ provider, id }) };
  } catch {
    throw badParams("The provider's token can't be read");
  }
}

accounts.post('/auth/oauth', (c) => {
  const { provider, id, email, name, user } = readProvider(c.var.params);
  if (user) return comeBack(c, user);
  const consent = readConsent(c.var.params);
  const added = addUser(c, {
    name: freeName(name || email.split('@')[0]!),
    // Whoever has the address already keeps it: a provider's word doesn't open another account.
    email: isTaken('email', email) ? '' : email,
    consent,
  });
  run(db.insertInto('providerAccounts').values({ provider, id, user: added.id }));
  return done(c, session(c, added, { isNew: true }));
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

/** Not by `done`: no `Idempotency-Key` brings back a pair that has been used. */
accounts.post('/auth/refresh', async (c) => c.json(await renewTokens(c, c.var.params.needed('refresh_token'))));
