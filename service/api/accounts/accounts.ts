import { createHash, randomInt, randomUUID } from 'node:crypto';
import { getUnixTime } from '../../clock';
import { queryRows, db, queryFirstRow, tryTransaction, executeUpdate, runInTransaction } from '../../database/database';
import type { NewRow, User } from '../../database/schema';
import { badParams, forbidden, notFound, ErrorResponse } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { type Params, parseJson } from '../../http/params';
import { getClientAddress, createIdWithinLimit } from '../../http/rateLimits';
import { type Call, createRouter } from '../../http/request';
import { isLockedSampleUser, createTokenPair, refreshTokens, TOUR_PROVIDER } from '../../http/tokens';
import { settings } from '../../settings';
import { trimAndLowercase, getLookalikeKey } from '../../text';
import { getAvatarUrl, findUser } from '../objects';
import { moveGuestDataToAccount } from '../visitors';
import { hashPassword, verifyPassword } from './passwords';

export const authRoutes = createRouter();

/** Maximum length of an email address that can receive mail. */
const MAX_EMAIL_LENGTH = 254;
const MAX_PROVIDER_ID_LENGTH = 254;
/** Maximum length of a user name, which is shown beside everything that the user writes. */
const MAX_NAME_LENGTH = 64;
/** Texts longer than this aren't normalized: no name is so long, and a huge text would block all other requests. */
const MAX_NORMALIZED_LENGTH = 254;

/** Keys for comparing names and email addresses. Names that look alike have the same key. */
const toKey = {
  name: (value: string) => (value.length > MAX_NORMALIZED_LENGTH ? value : getLookalikeKey(value)),
  email: trimAndLowercase,
};
const findUsersBy = (field: 'name' | 'email', value: string): User[] =>
  queryRows(db.selectFrom('users').selectAll().where(`${field}Key`, '=', toKey[field](value)));
const isTaken = (field: 'name' | 'email', value: string) =>
  toKey[field](value) !== '' && findUsersBy(field, value).length > 0;

/** Creates the reply to every successful sign-in and sign-up. */
export function createSignInReply(c: Call, user: User, { isNew = false } = {}) {
  if (isLockedSampleUser(c, user)) throw forbidden("This sample account can't be used here. Create your own account");
  tryTransaction(() => moveGuestDataToAccount(c, user));
  return {
    ...createTokenPair(user),
    user_id: user.id,
    username: user.name,
    email: user.email,
    avatar: getAvatarUrl(user, c.var),
    is_active: true,
    tracking_id: user.trackingId,
    is_new_user: isNew,
  };
}

/** Signs in to an existing account, even if the disk is full and the guest's data can't be moved to it. */
async function signInExistingUser(c: Call, user: User, isNew = false) {
  // End the request's transaction, which lasts until the first `await`. Then the guest's data is moved in a transaction
  // of its own, which can fail without affecting the sign-in.
  await Promise.resolve();
  return c.json(createSignInReply(c, user, { isNew }));
}

function addUser(c: Call, fields: Pick<NewRow<'users'>, 'name' | 'email' | 'password' | 'consent'>): User {
  const id = createIdWithinLimit(getClientAddress(c));
  executeUpdate(
    db.insertInto('users').values({
      id,
      trackingId: randomUUID(),
      nameKey: getLookalikeKey(fields.name),
      emailKey: trimAndLowercase(fields.email),
      firstName: '',
      lastName: '',
      dateCreated: getUnixTime(),
      ...fields,
      // Remove line breaks and direction marks. With such a mark, "aron" would look like "nora".
      name: fields.name.replace(/[\p{Cc}\p{Bidi_Control}]/gu, ''),
    }),
  );
  return findUser(id);
}

/** Returns the requested name, with a number added if it's taken. */
function findFreeName(requestedName: string) {
  const truncatedName = Array.from(requestedName).slice(0, MAX_NAME_LENGTH).join('');
  const baseName = getLookalikeKey(truncatedName) ? truncatedName : 'musician';
  let name = baseName;
  // Popular names can have thousands of duplicates, so switch to random numbers after a while.
  for (let n = 2; isTaken('name', name); n = n < 50 ? n + 1 : randomInt(1e9)) name = `${baseName}${n}`;
  return name;
}

/** Returns the first word of an email address, without initials. More of it would let others guess the address. */
const getNameFromEmail = (email: string) => /\p{L}{2,}/u.exec(email.split('@')[0]!)?.[0] ?? '';

function readConsent(params: Params) {
  const consent = params.text('consent');
  if (consent) params.json('consent');
  return consent;
}

function checkCaptcha(params: Params) {
  if (settings.captcha && params.text('capcha') !== 'solved') throw badParams('Solve the captcha first');
}

authRoutes.get('/auth/capcha', (c) =>
  c.json({
    is_required: Number(settings.captcha),
    domain: new URL(c.var.origin).hostname,
    public_key: 'local-captcha',
  }),
);

authRoutes.put('/auth/login', async (c) => {
  const { params } = c.var;
  const nameOrEmail = params.required('field');
  const password = params.required('password');
  checkCaptcha(params);
  // One user's name can be another user's email address, and some older accounts have names that look alike. Try the
  // password for all of them.
  const [nameKey, emailKey] = [toKey.name(nameOrEmail), toKey.email(nameOrEmail)];
  const users = queryRows(
    db
      .selectFrom('users')
      .selectAll()
      .where((eb) => eb.or({ nameKey, emailKey })),
  );
  let wasPasswordChecked = false;
  for (const user of users.length ? users : [undefined]) {
    const isCorrect = await verifyPassword(c, user, password);
    if (user && isCorrect) return signInExistingUser(c, user);
    wasPasswordChecked ||= isCorrect !== undefined;
  }
  if (!wasPasswordChecked) throw new ErrorResponse(429, 'Too many wrong passwords. Try again in ten minutes');
  throw forbidden('12'); // The app shows its own text for this code.
});

/** Finds the user with this id at a sign-in provider. */
const findUserByProvider = ({ provider, id }: { provider: string; id: string }) => {
  const users = db.selectFrom('providerAccounts').innerJoin('users', 'users.id', 'user').selectAll('users');
  return queryFirstRow(users.where('provider', '=', provider).where('providerAccounts.id', '=', id));
};

/**
 * Returns the provider id of an account that the tour creates with only an email address. It's a hash of the address
 * and a token that only the user's device has, so that nobody else can sign in with the address.
 */
function readTourAccount(params: Params, email: string) {
  const token = params.text('access_token');
  const hash = createHash('sha256').update(JSON.stringify([token, trimAndLowercase(email)]));
  return token ? { provider: TOUR_PROVIDER, id: hash.digest('base64url') } : undefined;
}

/**
 * Finds the account that an earlier sign-up with the same data has created. Without the name, a family that shares an
 * email address and a password would get into one account.
 */
async function findSignedUpUser(c: Call, name: string, email: string, password: string) {
  const users = findUsersBy('email', email);
  if (!users.length) return undefined;
  const user = users.find(({ nameKey }) => nameKey === toKey.name(name));
  // Without a user, this takes equally long, so that the time doesn't reveal whose email address this is.
  return (await verifyPassword(c, user, password)) ? user : undefined;
}

authRoutes.post('/auth/login', async (c) => {
  const { params } = c.var;
  const isEmailOnly = params.text('type') === 'email';
  const consent = readConsent(params);
  // The sign-up form marks the email field if the message is "1" or "51". The tour and the consent screen show the
  // message itself.
  const [invalidEmailMessage, takenEmailMessage] =
    isEmailOnly || consent
      ? ["This isn't a valid email address", 'This email address is already registered']
      : ['1', '51'];

  const email = params.required('email', Infinity).trim();
  if (email.length > MAX_EMAIL_LENGTH || !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email))
    throw badParams(invalidEmailMessage);
  const name = isEmailOnly
    ? findFreeName(getNameFromEmail(email))
    : params.required('username', MAX_NAME_LENGTH).trim();
  const password = isEmailOnly ? undefined : params.required('password');
  const tourAccount = isEmailOnly ? readTourAccount(params, email) : undefined;
  if (!isEmailOnly) checkCaptcha(params);

  // If the response to a sign-up got lost, the user signs up again. Sign them in instead.
  const existingUser = password
    ? await findSignedUpUser(c, name, email, password)
    : tourAccount && findUserByProvider(tourAccount);
  if (existingUser) return signInExistingUser(c, existingUser, isEmailOnly);

  const checkAvailability = () => {
    if (isTaken('email', email)) throw badParams(takenEmailMessage, 'auth.email_taken');
    if (!getLookalikeKey(name)) throw badParams('Choose a user name with visible characters');
    if (isTaken('name', name)) throw badParams('This user name is already taken', 'auth.username_taken');
  };
  checkAvailability();

  const passwordHash = password && (await hashPassword(c, password));
  return runInTransaction(() => {
    checkAvailability(); // another user may have signed up in the meantime
    const newUser = addUser(c, { name, email, password: passwordHash, consent });
    if (tourAccount) executeUpdate(db.insertInto('providerAccounts').values({ ...tourAccount, user: newUser.id }));
    return done(c, createSignInReply(c, newUser, { isNew: true }));
  });
});

const providers = ['google', 'apple', 'facebook'];

/** Reads a provider's token, and finds the user that it belongs to, if there is one. */
function readProvider(params: Params) {
  const provider = params.required('provider');
  if (!providers.includes(provider)) throw badParams('Unknown provider');
  try {
    const profileJson = Buffer.from(params.required('access_token'), 'base64url').toString();
    const profile = parseJson(profileJson, 'access_token') as Record<string, unknown>;
    const getText = (field: string) => (typeof profile[field] === 'string' ? profile[field] : '');
    const id = getText('id');
    // Reject long ids instead of truncating them. Otherwise, two users could end up in the same account.
    if (!id || id.length > MAX_PROVIDER_ID_LENGTH) throw new Error('No id, or too long');
    const email = getText('email').slice(0, MAX_EMAIL_LENGTH);
    return { provider, id, email, name: getText('name'), user: findUserByProvider({ provider, id }) };
  } catch {
    throw badParams("The provider's token can't be read");
  }
}

authRoutes.post('/auth/oauth', (c) => {
  const { provider, id, email, name, user } = readProvider(c.var.params);
  if (user) return signInExistingUser(c, user);
  const consent = readConsent(c.var.params);
  const newUser = addUser(c, {
    name: findFreeName(name || getNameFromEmail(email)),
    // If another account has this email address, create the new one without it. A provider's token must not open the
    // other account.
    email: isTaken('email', email) ? '' : email,
    consent,
  });
  executeUpdate(db.insertInto('providerAccounts').values({ provider, id, user: newUser.id }));
  return done(c, createSignInReply(c, newUser, { isNew: true }));
});

authRoutes.post('/auth/oauth-user-check', (c) => {
  if (!readProvider(c.var.params).user) throw forbidden('This account is new');
  return c.json({});
});

authRoutes.get('/auth/email-check', (c) => {
  if (!isTaken('email', c.var.params.required('email'))) throw notFound('Email address');
  return c.json({});
});

authRoutes.get('/auth/username-check', (c) => {
  if (!isTaken('name', c.var.params.required('username'))) throw notFound('User name');
  return c.json({});
});

/**
 * Doesn't use `done`, which would store the response. A repeated request could then return tokens that have already
 * been used.
 */
authRoutes.post('/auth/refresh', async (c) => c.json(await refreshTokens(c, c.var.params.required('refresh_token'))));
