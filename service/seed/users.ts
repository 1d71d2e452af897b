import type { NewRow, User } from '../database/schema';
import { trimAndLowercase, getLookalikeKey } from '../text';
import { daysAgo } from './dates';

/** The hash of "practice-1": to make it anew would cost every start a twentieth of a second. */
const knownPassword = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

const followers = [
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

/** Whom to try the app out as. The others are names in the catalogue, and nobody gets in as one of them. */
const toTryOut = ['anna', 'ben', 'dora'];

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
export const followerIds = range(101, 159);

function user(id: number, name: string, email = name && `${name.toLowerCase().replaceAll(' ', '.')}@example.test`) {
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
    password: toTryOut.includes(name) ? knownPassword : null,
    hasPictures: Number(Boolean(name)),
    dateCreated: daysAgo(800 + (id % 100) * 11),
  };
}

/** Everybody can know how to become one of them. Whoever has got another password is somebody's own. */
export const isSampleUser = ({ trackingId, password }: User) =>
  trackingId.startsWith('seed-') && (password === null || password === knownPassword);

export const seedUsers = (): NewRow<'users'>[] => [
  user(1, 'anna'),
  user(2, 'ben'),
  user(3, ''),
  user(4, 'carla', ''),
  user(5, 'dora'),
  ...followers.map((name, i) => user(101 + i, name)),
];

export const seedFollows = (): NewRow<'follows'>[] => [
  ...[2, 101, 102, 103, 107, 112].map((followed) => ({ follower: 1, followed, date: daysAgo(100 + followed) })),
  { follower: 2, followed: 1, date: daysAgo(90) },
  ...followerIds.map((follower, i) => ({ follower, followed: 2, date: daysAgo(200 - i) })),
  // Her feed tells of them.
  ...[106, 112, 118, 124].map((follower, i) => ({ follower, followed: 1, date: daysAgo(20 - i * 6) })),
];
