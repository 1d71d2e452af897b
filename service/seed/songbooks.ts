/**
 * Songbooks. Each has a rule that selects its scores from the catalog. Never change or reuse an id, because users'
 * favorites and reviews refer to it.
 */

import type { NewRow } from '../database/schema';
import type { SeedScore, Songbook } from '../records';
import { allSeedArtists } from './artists';
import { daysAgo } from './dates';
import { allSeedScores } from './scores';

/**
 * The rule only chooses among available scores. An empty description has a second effect:
 * `createSongbook` then treats the book as one that lacks details.
 */
type Row = [id: number, name: string, isIncluded: (score: SeedScore) => boolean, description: string];

/**
 * The songbook with this id gets handwritten reviews and fixed rating counts, while those of other
 * books are calculated from their ids.
 */
const FIRST_ID = 401;
/**
 * Applied after sorting, so a book that matches more scores loses the last ones in book order.
 */
const MAX_SCORES = 23;

/**
 * Compares the complete lineup, including its order and repeated parts. `plays('violin+piano')`
 * matches neither a violin solo nor a score that lists the piano first.
 */
const plays = (lineup: string) => (score: SeedScore) => score.music.parts.join('+') === lineup;
/**
 * Each argument is a complete lineup, as in `plays`, and one match is enough.
 */
const playsOneOf = (...lineups: string[]) => (score: SeedScore) => lineups.includes(score.music.parts.join('+'));
/**
 * One shared genre is enough, so a score with several genres can get into several books.
 */
const isGenre = (...names: string[]) => (score: SeedScore) => score.genres.some((genre) => names.includes(genre));
/**
 * The expressions must not have the `g` flag. With it, `test` would remember its last position
 * between scores and miss some titles.
 */
const isCalled = (words: RegExp) => (score: SeedScore) => words.test(score.title);
/**
 * A score without an artist never matches. `Boolean` turns the missing id into the `false` that a
 * condition has to return.
 */
const isBy = (...artistIds: number[]) => (score: SeedScore) => Boolean(score.artist && artistIds.includes(score.artist));
const both = (...conditions: ((score: SeedScore) => boolean)[]) => (score: SeedScore) => conditions.every((matches) => matches(score));
/**
 * Goes by the ensemble that the catalog states, not by the number of parts.
 */
const isDuet = (score: SeedScore) => score.ensemble === 'Duet';

/**
 * The rules are independent of each other, so a score can be in several books. Ids continue
 * without a gap through all three tables, from 401 to 460. Only 402 has no description, which
 * makes it the sample for a book that lacks details.
 */
const albums: Row[] = [
  [401, 'Polonaises for Winter Evenings', isCalled(/Op\. 9 No\./), 'All twenty-two dances in the order of the evening, from the first lantern to the last carriage home. With a preface by the composer, who apologises for No. 12.'],
  [402, 'Loose Leaves', isCalled(/^Sketch$/), ''],
  [403, 'Nocturnes for Quiet Rooms', isBy(3), 'Twenty pieces for the hour when the neighbours sleep. Playable with the practice pedal down, and written that way.'],
  [404, 'The Village Dance Book', isBy(4), 'Collected at weddings, corrected at kitchen tables. Every dance names the place where it was heard.'],
  [405, 'The Big Christmas Book', isGenre('Christmas'), 'For choirs, brass, recorders and relatives. Start in November.'],
  [406, 'Songs for a Campfire', both(isGenre('Folk'), (score) => score.music.parts.includes('guitar')), 'Few chords, many verses. The cover wipes clean.'],
  [407, 'Hymns for All Seasons', isGenre('Hymn'), 'Old friends in plain settings, for organ benches, choir stalls and living rooms.'],
  [408, 'Songs for Small Hands', isGenre('Children'), 'First tunes that fit under five fingers, and some that the grown-ups may join.'],
  [409, 'Jigs, Reels and Late Buses', isCalled(/Jig|Maggie|Washerwoman|Sailor/), 'The session repertoire, written down by somebody who missed the last bus because of it.'],
  [410, 'Bach for Everybody', isBy(10, 33), 'The preludes, the minuet and the chorale that people ask for, each for more than one instrument.'],
  [411, 'Greensleeves Eight Ways', isCalled(/^Greensleeves/), 'One tune, eight sets of sleeves. Compare, choose, or play them all in one evening.'],
  [412, 'Amazing Grace, Many Voices', isCalled(/^Amazing Grace/), 'From a single trumpet to a full organ. All in singable keys.'],
  [413, 'Ode to Joy, Everywhere', isCalled(/^Ode to Joy/), 'First lessons, brass on the tower, and a version with synthesizer that we are quite proud of.'],
  [414, 'From Halls and Screens', isGenre('Soundtrack'), 'Mountain kings, falling blocks and swans: melodies that you have met without being introduced.'],
  [415, 'Tunes from Far and Near', isGenre('World Music'), 'Cherry blossoms, jasmine and a cockroach with opinions.'],
  [416, 'Ragtime and Other Appointments', isGenre('Jazz'), 'Syncopated music for punctual people. Never too fast, please.'],
  [417, 'Music for a Wedding in June', isCalled(/Canon|Bridal|Jesu|Minuet/), 'Something for the entrance, something for the rings, something for the moment when the rings can’t be found.'],
  [418, 'Lullabies and Silent Nights', isCalled(/Lullaby|Silent Night|Manger/), 'Ends softer than it begins. Tested on three nephews.'],
  [419, 'The Danube, the Can-Can and the Swan', isCalled(/Danube|Can-Can|Swan/), 'Ballroom, music hall and ballet between two covers, with room to turn.'],
  [420, 'Danny Boy and His Friends', isCalled(/Danny|Londonderry|Auld Lang|Bonnie|Clementine/), 'Songs for the end of a long evening. Handkerchief not included.'],
  [421, 'Edvard, Antonín and Pyotr', isBy(13, 15, 16), 'Three composers who could write a melody, in settings for one player or a few.'],
];

/**
 * The first four books divide the piano solos by difficulty or title and may overlap: an easy
 * waltz fits both 422 and 424. The other books each take one exact lineup.
 */
const studies: Row[] = [
  [422, 'Studies for the First Year', both(plays('piano'), (score) => score.complexity === 1), 'Small steps at the piano, none taller than the one before by more than a thumb.'],
  [423, 'Piano Studies by Candlelight', both(plays('piano'), isCalled(/Nocturne|Lullaby|Night/)), 'Tone, pedal and patience.'],
  [424, 'Piano Studies in Dance Time', both(plays('piano'), isCalled(/Polonaise|Op\. 9|Waltz|Minuet|Danube|Can-Can/)), 'For left hands that want to be danced to.'],
  [425, 'Concert Studies', both(plays('piano'), (score) => score.complexity === 3), 'For players who have done their scales and would like to be thanked for it.'],
  [426, 'Harpsichord Studies', plays('harpsichord'), 'Clear fingers, no pedal, nowhere to hide.'],
  [427, 'Guitar Studies', plays('guitar'), 'Melody on top, bass below, and a thumb that knows the time.'],
  [428, 'Harp Studies', plays('harp'), 'Sorted by the number of pedal changes, from none to oh dear.'],
  [429, 'Organ Studies', plays('organ'), 'Manuals first, pedals when you are ready.'],
  [430, 'Violin Studies', plays('violin'), 'First position, then a look over the edge.'],
  [431, 'Viola Studies', plays('viola'), 'Written for the viola, or moved there with love.'],
  [432, 'Cello Studies', plays('cello'), 'Long bows for long evenings.'],
  [433, 'Flute Studies', plays('flute'), 'With breathing marks that a human being can follow.'],
  [434, 'Recorder Studies', plays('recorder'), 'For the most underrated instrument in the cupboard.'],
  [435, 'Accordion Studies', plays('accordion'), 'Bellows first. The buttons will wait.'],
  [436, 'Ensemble Studies for Strings', plays('violin+violin+viola+cello'), 'Twelve quartets that teach four people to breathe.'],
  [437, 'Ensemble Studies for Brass', plays('trumpet+trumpet+french.horn+trombone+tuba'), 'Balance, blend, and who buys the next round.'],
  [438, 'Ensemble Studies for Saxophones', plays('soprano.saxophone+alto.saxophone+tenor.saxophone+baritone.saxophone'), 'Four horns, one vibrato.'],
  [439, 'Consort Studies for Recorders', plays('recorder+recorder+recorder+recorder'), 'From soprano to bass. Tune before you argue.'],
  [440, 'Marching Studies', plays('piccolo+clarinet+alto.saxophone+trumpet+trombone+tuba+percussion'), 'Left foot first.'],
  [441, 'Power Trio Studies', plays('synthesizer+bass+percussion'), 'Old tunes, big amplifiers.'],
];

/**
 * A lineup has to be written in the order of the score's parts. The last two books select by
 * ensemble and genre instead, so they can repeat scores from the books above them.
 */
const duets: Row[] = [
  [442, 'Duets for Violin and Piano', plays('violin+piano'), 'Nine conversations in which both get a word in.'],
  [443, 'Duets for Cello and Piano', plays('cello+piano'), 'Slow bows, warm chords.'],
  [444, 'Duets for Flute and Guitar', plays('flute+guitar'), 'Fits into one car and one corner of a café.'],
  [445, 'Duets for Flute and Harp', plays('flute+harp'), 'For receptions, gardens and people who whisper.'],
  [446, 'Duets for Flute and Piano', plays('flute+piano'), 'Gulls, mornings and a star.'],
  [447, 'Duets for Accordion and Bass', plays('accordion+contrabass'), 'A whole dance band, if the two of you mean it.'],
  [448, 'Duets for Accordion and Guitar', plays('accordion+guitar'), 'Porch music. Bring a dog.'],
  [449, 'Duets for Voice and Guitar', plays('voice+guitar'), 'One sings, one plays, or one does both.'],
  [450, 'Duets for Voice and Piano', plays('voice+piano'), 'Songs that leave the singer room and the pianist something to do.'],
  [451, 'Duets for Oboe and Harp', plays('oboe+harp'), 'First snow, last candles.'],
  [452, 'Duets for Clarinet and Piano', plays('clarinet+piano'), 'Three favourites for the long reed.'],
  [453, 'Duets for Two Violins', plays('violin+violin'), 'For a teacher and a pupil, who may swap after the repeat.'],
  [454, 'Duets for Violin and Cello', plays('violin+cello'), 'The smallest string orchestra there is.'],
  [455, 'Duets for Violin and Guitar', plays('violin+guitar'), 'Session tunes for two chairs.'],
  [456, 'Duets for Brass and Piano', playsOneOf('trumpet+piano', 'french.horn+piano', 'trombone+piano'), 'One player stands, one sits, both count.'],
  [457, 'Duets with Organ', playsOneOf('cello+organ', 'oboe+organ', 'trumpet+organ'), 'From the gallery, with a view.'],
  [458, 'Duets for Low Voices', playsOneOf('cello+cello', 'trombone+tuba', 'bassoon+piano', 'clarinet+contrabass'), 'Everything below middle C, and proud of it.'],
  [459, 'Christmas Duets', both(isDuet, isGenre('Christmas')), 'Two players are enough for the whole family to sing.'],
  [460, 'Folk Duets', both(isDuet, isGenre('Folk')), 'Learned by ear, written down for those who came late.'],
];

/** Groups of instruments that songbooks can be filtered by, with the names of their instruments. */
const families = Object.entries({
  Piano: /^piano$/,
  Strings: /violin|viola|cello|contrabass|harp$/,
  Guitar: /guitar/,
  Woodwinds: /flute|piccolo|recorder|oboe|english|clarinet|bassoon|saxophone/,
  Brass: /trumpet|french|trombone|tuba/,
  Keyboards: /organ|harpsichord|accordion|synthesizer/,
  Voice: /voice/,
});
/**
 * Has the same order as the result of `getInstruments`, since both go through `families`.
 */
export const songbookInstruments = families.map(([name]) => name);
/** Genres that songbooks can be filtered by. There are no songbooks with rock yet. */
export const songbookGenres = ['Classical', 'Folk', 'Rock'];

function getInstruments(scores: SeedScore[]): string[] {
  const parts = scores.flatMap(({ music }) => music.parts);
  // A family is listed once, however many parts belong to it. The patterns also match inside
  // names: `contrabass` counts as Strings, while the `$` after `harp` keeps `harpsichord` out of
  // them. Percussion matches no pattern, so it adds nothing to the list.
  return families.filter(([, pattern]) => parts.some((part) => pattern.test(part))).map(([name]) => name);
}

function getComposer(scores: SeedScore[]): string {
  // A missing or unknown artist counts as "Traditional", and the set removes repeated names. One
  // or two names are joined, so a book can be by a composer and "Traditional". From three names
  // on, it's "Various composers", and a book without scores gets an empty string.
  const names = [...new Set(scores.map(({ artist }) => allSeedArtists.find(({ id }) => id === artist)?.name ?? 'Traditional'))];
  return names.length > 2 ? 'Various composers' : names.join(', ');
}

/**
 * The remainder of the id selects the publisher: 401 % 4 = 1 gives the second. Adding or removing
 * one therefore reassigns the publishers of existing books.
 */
const publishers = ['Amberline Editions', 'Linden Street Press', 'Quiet Room Music', 'The Village Press'];

/** Creates a valid ISBN from a range that isn't assigned to any publisher. */
function createIsbn(id: number): string {
  // Nine digits, to which the check digit is added. Songbook 401 gives 401 * 137 = 54937 and so
  // 999954937. Only the last five digits of the product are kept, so ids from 730 on would lose a
  // leading digit and could repeat an earlier number.
  const digits = `9999${String(id * 137).padStart(5, '0').slice(-5)}`;
  // The weights fall from 10 for the first digit to 2 for the ninth. For 999954937, the sum is
  // 415.
  const sum = Array.from(digits).reduce((total, digit, i) => total + Number(digit) * (10 - i), 0);
  // Makes the weighted sum, including the check digit, a multiple of 11. For 415, the remainder is
  // 8 and the check digit 3, as 418 = 38 * 11. The outer remainder turns 11 into 0 when the sum is
  // already a multiple.
  const checkDigit = (11 - (sum % 11)) % 11;
  // `digits` is a string, so the check digit is appended rather than added. An ISBN-10 writes the
  // value 10 as "X" to keep its length.
  return digits + (checkDigit === 10 ? 'X' : checkDigit);
}

/**
 * `seedDatabase` makes a row of `reviewLikes` from each user in `likedBy`, and needs the fixed
 * `id` for that.
 */
type SeedReview = NewRow<'reviews'> & { id: number; likedBy: number[] };

/**
 * The ids follow the same pattern as the calculated ones, songbook id * 100 plus a running number,
 * so they can't collide with those of other books.
 */
const createFirstReviews = (): SeedReview[] => [
  { id: 40_101, songbook: FIRST_ID, author: 121, body: 'Bound so that it stays open. Whoever thought of that plays the piano.', dateCreated: daysAgo(70), likedBy: [1, 104, 110] },
  { id: 40_102, songbook: FIRST_ID, author: 1, body: 'We play one every Sunday in Advent. No. 20 makes my mother cry, in a good way.', dateCreated: daysAgo(33), likedBy: [2] },
  { id: 40_103, songbook: FIRST_ID, author: 137, body: 'No. 12 is fine, he needn’t have apologised.', dateCreated: daysAgo(8), likedBy: [] },
];

/**
 * `getSeedReviews` starts at index 3 at most and takes two remarks at most, so it needs all five.
 * With a shorter list, some books would get fewer reviews than planned.
 */
const remarks = [
  'Clear print, sensible page turns.',
  'Bought it for one piece and stayed for the others.',
  'My pupils ask for it by name now.',
  'Good company on a rainy weekend.',
  'The fingerings are suggestions, and they are good ones.',
];

/**
 * Calculates reviews from the songbook's id alone, so they have the same texts and authors each
 * time. Songbook 404 gets the first two remarks as reviews 40401 and 40402, by users 156 and 110,
 * from 86 and 55 days ago.
 */
export function getSeedReviews({ id }: Songbook): SeedReview[] {
  if (id === FIRST_ID) return createFirstReviews();
  // Songbook 402 has no ratings, so it has no reviews either. For the others, the remainder gives
  // none to two: 403 has one, 404 has two and 405 has none.
  const count = id === 402 ? 0 : id % 3;
  // Authors are between 101 and 159, which is the range of `followerIds` in `users.ts`. Both
  // ranges have to change together, or reviews could refer to users that don't exist.
  return remarks.slice(id % 4, (id % 4) + count).map((body, i) => ({
    id: id * 100 + i + 1,
    songbook: id,
    author: 101 + ((id * 7 + i * 13) % 59),
    body,
    dateCreated: daysAgo(90 - i * 31 - (id % 20)),
    likedBy: [],
  }));
}

/** Sorts scores by a number at the end of their title, such as "No. 3", otherwise from easy to difficult. */
const compareBookOrder = (a: SeedScore, b: SeedScore) => getNumber(a) - getNumber(b) || a.complexity - b.complexity || a.id - b.id;
/**
 * Compares as a number, so No. 10 comes after No. 9. Titles without a number at their end count as
 * 0 and precede the numbered ones.
 */
const getNumber = ({ title }: SeedScore) => Number(/No\. (\d+)$/.exec(title)?.[1] ?? 0);

/**
 * Checked before a book's own rule, so that no rule has to exclude private or blocked scores
 * itself.
 */
const isAvailable = (score: SeedScore) => !score.isPrivate && !score.isBlocked;

function createSongbook([id, name, isIncluded, description]: Row, topic: string): Songbook {
  // `filter` returns a new array, so sorting it leaves the shared `allSeedScores` in its order.
  // Sorting has to precede `slice`, which would otherwise cut by catalog order.
  const scores = allSeedScores.filter((score) => isAvailable(score) && isIncluded(score)).sort(compareBookOrder).slice(0, MAX_SCORES);
  const lacksDetails = !description;
  // More than half of the scores must be folk: 6 of 10 make a folk book, 5 of 10 a classical one.
  // A book without scores is classical too.
  const folkCount = scores.filter(({ genres }) => genres.includes('Folk')).length;
  // Age, views and ratings are spread by remainders of the id, so they look varied but stay the
  // same at each start. Songbook 401 gets an age of 120 + 283 = 403, and songbook 403 gets the
  // rating counts 0, 1, 1, 6 and 10.
  return {
    id,
    name,
    composer: lacksDetails ? '' : getComposer(scores),
    description,
    genre: folkCount * 2 > scores.length ? 'Folk' : 'Classical',
    topics: [topic],
    instruments: getInstruments(scores),
    scores: scores.map((score) => score.id),
    pages: 2 + scores.reduce((sum, { music }) => sum + music.pages, 0),
    age: 120 + ((id * 83) % 1500),
    views: 200 + ((id * 7919) % 8000),
    publisher: publishers[id % publishers.length]!,
    isbn: createIsbn(id),
    lacksDetails,
    ratingCounts: id === FIRST_ID ? [0, 1, 1, 3, 7] : lacksDetails ? [0, 0, 0, 0, 0] : [0, id % 2, id % 3, 2 + (id % 7), 3 + (id % 11)],
  };
}

/**
 * The keys become the topics of the books. This runs while the module loads, so it has to stay
 * below the tables, conditions and constants that it uses.
 */
export const allSeedSongbooks: Songbook[] = Object.entries({ Albums: albums, Studies: studies, Duets: duets })
    .flatMap(([topic, rows]) => rows.map((row) => createSongbook(row, topic)));
