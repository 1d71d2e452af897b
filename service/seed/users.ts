import { createUser, type User } from '../records';
import { daysAgo } from './dates';

/** The hash of "practice-1": to make it anew would cost every start a twentieth of a second. */
const password = 'b72a158cb175700d6a5497b6d736e4ba:cca29f845da7460187122d66f3ad79166263dde8fcaba35db1a451d4a6dce157';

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

/** Whom Anna's feed names, and how many days ago they began. */
const annasFollowers = new Map([[106, 20], [112, 14], [118, 8], [124, 2]]);

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);
export const followerIds = range(101, 159);

function user(id: number, name: string, more: Partial<User> = {}): User {
  const [firstName = '', ...rest] = name.split(' ');
  return createUser({
    id,
    trackingId: `seed-${id}`,
    name,
    firstName,
    lastName: rest.join(' '),
    email: name && `${name.toLowerCase().replaceAll(' ', '.')}@example.test`,
    password,
    hasPictures: Boolean(name),
    dateCreated: daysAgo(800 + (id % 100) * 11),
    ...more,
  });
}

export const seedUsers = (): User[] => [
  user(1, 'anna', {
    follows: new Map([2, 101, 102, 103, 107, 112].map((id) => [id, daysAgo(100 + id)])),
    hubs: new Set([2]),
    views: new Map([2044, 2071, 1007, 2050, 1002, 1001].map((id, i) => [id, { date: daysAgo(6 - i), timeSpent: 60 + i * 35 }])),
    favouriteCourses: new Set([303]),
    lessons: new Map(
      // All videos up to where she stopped; one lesson between them is a sheet of paper.
      [30101, 30102, 30103, 30104, 30106, 30107, 30108, 30109].map((id, i) => [
        id,
        { isDone: i < 7, position: i < 7 ? 120 : 95, date: daysAgo(30 - i * 3) },
      ]),
    ),
    favouriteSongbooks: new Set([401, 403]),
  }),
  user(2, 'ben', { follows: new Map([[1, daysAgo(90)]]) }),
  user(3, '', { email: '' }),
  user(4, 'carla', { email: '', accounts: { google: 'g-4' } }),
  user(5, 'dora'),
  ...followers.map((name, i) => {
    const annas = annasFollowers.get(101 + i);
    return user(101 + i, name, { follows: new Map([[2, daysAgo(200 - i)], ...(annas ? [[1, daysAgo(annas)] as const] : [])]) });
  }),
];
