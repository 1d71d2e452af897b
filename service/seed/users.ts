/*
 * Creates the sample users and the follows between them. `createUser` derives a whole row from an
 * id and a name, and the fixed ids connect the users with follows, reviews and other sample data.
 * `isSampleUser` recognises these rows later by the tracking id and password that `createUser`
 * gave them, so the two have to change together.
 */
import type { NewRow, User } from '../database/schema';
import { trimAndLowercase, getLookalikeKey } from '../text';
import { daysAgo } from './dates';

/** Hash of "practice-1". It's stored here, because calculating it would delay every start by 50 ms. */
const knownPassword = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

/**
 * The position determines the id, starting at 101. Append new names at the end, because inserting
 * one would shift the ids that other sample data refers to.
 */
const followerNames = [
  'Ilse Marwood', 'Tomasz Halvick', 'Priya Norland', 'Jonas Ekdale', 'Maeve Corrin', 'Luca Brandini',
  'Yuki Hamasora', 'Odile Fresnay', 'Kwame Adisson', 'Signe Holmbek', 'Rafael Montesi', 'Hanna Vierling',
  'Callum Strathe', 'Ines Valdoro', 'Piotr Zielanka', 'Amara Okembe', 'Felix Rosenhag', 'Noor Haddari',
  'Greta Lindmoor', 'Mateo Serrano Vey', 'Bridget Fallowes', 'Anton Weisgard', 'Leila Farrokhan', 'Owen Pencarrow',
  'Sofia Marchetto', 'Emil Dragomir', 'Naomi Tellerby', 'Henrik Solvangen', 'Camille Aubraye', 'Diego Ferrandez',
  'Freya Winterbourne', 'Samir Kaddoura', 'Agnes Tollemark', 'Viktor Halaszy', 'Rosa Quintalba', 'Matthias Oberlech',
  'Aoife Dunmallin', 'Hugo Casterlane', 'Zofia Brzezna', 'Isaac Thornquist', 'Mei Lanhua', 'Paolo Vescardi',
  'Elin Bergstrand', 'Jasper Holloway', 'Chiara Bonfante', 'Arjun Mehrani', 'Lotte van Hazel', 'Simon Arkwell',
  'Marisol Tavera', 'Dmitri Volnov', 'Hazel Penrith', 'Nils Aakervik', 'Beatriz Lumiar', 'Theo Castellane',
  'Wanda Kestrel', 'Ravi Sundaresh', 'Clementine Roux', 'Oskar Lindqvall', 'Juno Ashgrove',
];

/** Sample users for trying out the app. The others have no password. */
const trialUserNames = ['anna', 'ben', 'dora'];

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
/**
 * Has to cover exactly the 59 names above. A 60th name would need 160 as the end.
 */
export const followerIds = range(101, 159);

function createUser(id: number, name: string, email = name && `${name.toLowerCase().replaceAll(' ', '.')}@example.test`) {
  // All words after the first form the last name, here "Serrano Vey".
  const [firstName = '', ...rest] = name.split(' ');
  return {
    id,
    trackingId: `seed-${id}`,
    name,
    nameKey: getLookalikeKey(name),
    firstName,
    lastName: rest.join(' '),
    email,
    emailKey: trimAndLowercase(email),
    password: trialUserNames.includes(name) ? knownPassword : null,
    hasPictures: Number(Boolean(name)),
    dateCreated: daysAgo(800 + (id % 100) * 11),
  };
}

/** Returns true for a sample user, unless someone has changed the password and made the account their own. */
export const isSampleUser = ({ trackingId, password }: User) =>
  trackingId.startsWith('seed-') && (password === null || password === knownPassword);

/**
 * Users 3 and 4 are special cases: one has no name, the other no email address. User 4 has a
 * provider account in `seedDatabase`.
 */
export const getSeedUsers = (): NewRow<'users'>[] => [
  createUser(1, 'anna'),
  createUser(2, 'ben'),
  createUser(3, ''),
  createUser(4, 'carla', ''),
  createUser(5, 'dora'),
  ...followerNames.map((name, i) => createUser(101 + i, name)),
];

/**
 * Every user is at least 811 days old and the oldest follow 212, so nobody follows before joining.
 */
export const getSeedFollows = (): NewRow<'follows'>[] => [
  ...[2, 101, 102, 103, 107, 112].map((followed) => ({ follower: 1, followed, date: daysAgo(100 + followed) })),
  { follower: 2, followed: 1, date: daysAgo(90) },
  ...followerIds.map((follower, i) => ({ follower, followed: 2, date: daysAgo(200 - i) })),
  // Anna's feed shows these new followers.
  ...[106, 112, 118, 124].map((follower, i) => ({ follower, followed: 1, date: daysAgo(20 - i * 6) })),
];
