/*
 * Makes up the comments on a score from its id, age and music, with no random numbers, so that a
 * score gets the same texts, authors and likes on every run. Conditions first choose the texts
 * that suit the music, and arithmetic on the score's id then picks among them. Threads written by
 * hand follow these remarks, and one score has a longer set of its own.
 */
import type { NewRow } from '../database/schema';
import type { SeedScore } from '../records';
import { daysAgo } from './dates';
import { followerIds } from './users';

type Condition = (music: SeedScore['music']) => boolean;
/**
 * One matching part is enough. Names are compared whole, so 'alto.saxophone' in a list doesn't
 * cover 'tenor.saxophone'.
 */
const hasInstrument =
  (...names: string[]): Condition =>
  ({ parts }) =>
    parts.some((part) => names.includes(part));

/** Sample comments. Each group starts with a condition that a score must meet to get comments from it. */
const remarks: [matches: Condition, ...texts: string[]][] = [
  [
    () => true,
    'Played this for my grandmother on Sunday. She asked for it twice.',
    'Lovely at half the tempo, too.',
    'My students fight over who gets to play this at the recital.',
    'First piece I learned by heart since school.',
    'We used it at our wedding, as people walked in.',
    'Easy to read, hard to play well. The best kind.',
    'Practised it on the train, on my knees. Still counts.',
    'Took me a month. Worth it.',
    'The dog fell asleep. Highest praise in this house.',
    'That bar before the end! I had to stop and smile.',
    'Finally a version without mistakes.',
  ],
  [
    hasInstrument('piano', 'harpsichord', 'organ', 'accordion'),
    'Fingering in bar 12: try 4 on the top note, then the thumb falls where it should.',
    'The left hand finally makes sense now.',
    'Hands apart for a week, then together. Trust me.',
  ],
  [
    hasInstrument('piano'),
    'Sounds even better with the soft pedal.',
    'My piano is out of tune and it was still beautiful.',
  ],
  [hasInstrument('piano', 'guitar', 'harp'), 'Is the last chord meant to ring, or do you damp it?'],
  [
    hasInstrument('violin', 'viola', 'cello'),
    'Up-bow on the pickup, and everything else falls into place.',
    'All in first position. My teacher is suspicious.',
  ],
  [
    hasInstrument('flute', 'clarinet', 'oboe', 'trumpet', 'recorder', 'bassoon', 'alto.saxophone'),
    'A tiny breath before bar 9 does wonders.',
    'Where do you breathe in the second line?',
  ],
  [hasInstrument('guitar'), 'Capo on 2 if you want to sing along.', 'Nylon strings, open window, done.'],
  [
    hasInstrument('voice'),
    'I moved it down a third for my voice. Works nicely.',
    'We sang it in the stairwell. Do it.',
  ],
  [({ parts }) => parts.length === 2, 'Played it with my daughter. She was faster.'],
  [({ parts }) => parts.length === 3, 'Our trio reads this as a warm-up every week.'],
  [({ parts }) => parts.length > 3, 'We had one rehearsal and it just worked.', 'The inner parts are fun for once!'],
  [({ pages }) => pages > 1, 'The second page is where it gets me every time.'],
  [({ pages }) => pages === 1, 'Clean print, fits on my stand without a page turn.'],
];

/** A comment, followed by the replies to it. `age` is in days. */
type Thread = [author: number, age: number, body: string][];

/** Latest comments by score id: on Anna's scores and favorites, and replies to her. */
const latestThreads: Partial<Record<number, Thread>> = {
  2006: [[104, 25, 'The gulls on my roof answered. We are a quartet now.']],
  2007: [[124, 19, 'My neighbour knocks in time by now.']],
  2014: [[109, 13, 'Light feet, it says. Mine are size 46.']],
  2022: [[139, 7, 'My dog came in at bar 8, and he was right.']],
  2029: [[124, 1, 'Played it in the stairwell with the door open. Nobody complained!']],
  2039: [[132, 22, 'My cello has never sounded so sure of itself.']],
  2044: [
    [1, 28, 'We have a clarinet and a piano, but no cello. Would it still work?'],
    [110, 24, 'With a bassoon it did.'],
    [117, 18, 'Let the left hand take the cello. It’s waving anyway.'],
    [124, 12, 'I play the cello. Where are you?'],
    [131, 6, 'Somebody tell us how this ends!'],
  ],
  2049: [[139, 16, 'One petal at a time. I’m at the fourth.']],
  2057: [[146, 10, 'Tried it barefoot. The pedal is cold.']],
  2061: [[153, 4, 'The apple fell exactly where you said.']],
};

/**
 * Wraps around the end of the list: index 7 in a list of 3 gives item 1. The list must not be
 * empty, as `!` would only hide the undefined.
 */
const pick = <T>(list: T[], i: number): T => list[i % list.length]!;

type SeedComment = NewRow<'comments'> & { id: number; likedBy: number[] };

/** Creates the comments on a score. Most scores have a few threads, and score 1001 has several pages of them. */
export function getSeedComments({ id, author: uploader, age, music, isPrivate }: SeedScore): SeedComment[] {
  // Keeps uploaders from remarking on their own scores. Authors written out by hand don't pass
  // through this filter.
  const otherUserIds = followerIds.filter((userId) => userId !== uploader);
  // The first group matches every score, so this list is never empty, as `pick` requires.
  const matchingTexts = remarks.flatMap(([matches, ...texts]) => (matches(music) ? texts : []));
  // `n` numbers the comments within a score from 1 and must stay below 100, or ids would run into
  // those of the next score: comment 1 on score 2006 is 110601. It also sets the date. On a score
  // 126 days old, comment 1 is 76 days old and comment 3 is 51, so higher numbers are newer and
  // replies follow what they answer. Likes range from 0 to 8 unless given.
  const createComment = (
    n: number,
    author: number,
    body: string,
    place: number[],
    likes = (id + n * 5) % 9,
  ): SeedComment => ({
    // Comments on different scores never have the same id.
    id: (id - 900) * 100 + n,
    score: id,
    author,
    body,
    // Old enough that no feed shows these comments.
    dateCreated: daysAgo(26 + (age - 26) / (n + 1)),
    place: place.join('.'),
    likedBy: followerIds.slice(0, likes),
  });
  // Texts are taken in a row from a start that depends on the score, so they repeat only once the
  // list runs out.
  const createRemark = (_: unknown, i: number) =>
    createComment(i + 1, pick(otherUserIds, id + i * 11), pick(matchingTexts, id * 3 + i), [i + 1]);

  if (id === 1009 || isPrivate) return [];
  if (id !== 1001) {
    // Gives 0 to 4 remarks: 2 for score 2006, none for ids divisible by 5.
    const olderComments = Array.from({ length: (id * 7) % 5 }, createRemark);
    const n = olderComments.length + 1;
    // The first entry opens a thread and the others are direct replies to it. Score 2044 has 3
    // older remarks, so its thread gets the places 4, 4.1, 4.2 and so on, with `n` running from 4
    // to 8. The date must come after the spread to replace the computed one.
    const latestComments = (latestThreads[id] ?? []).map(([author, days, body], i) => ({
      ...createComment(n + i, author, body, i ? [n, i] : [n]),
      dateCreated: daysAgo(days),
    }));
    return [...olderComments, ...latestComments];
  }
  // Numbers go on from the 40 remarks and count replies too, while places count threads. That is
  // why comment 48 opens thread 45. A third number in a place, as in 45.1.1, answers a reply.
  return [
    ...Array.from({ length: 40 }, createRemark),
    createComment(41, 107, 'If you like this one, go on with {origin}/user/102/scores/1002', [41]),
    createComment(42, 1, 'The violin part is a gift for beginners: all in first position.', [42]),
    createComment(43, 3, 'I have no name here, but I love this.', [43]),
    createComment(44, 115, 'How fast do you take it?', [44]),
    createComment(45, 2, 'As fast as you would walk with somebody you like.', [44, 1]),
    createComment(46, 121, '88, and slower at the bridge.', [44, 2]),
    createComment(47, 130, 'With the mute on, about 80.', [44, 3]),
    createComment(48, 109, 'What is the third part for?', [45], 24),
    createComment(49, 2, 'Whoever is around. We had a bassoon once.', [45, 1]),
    createComment(50, 109, 'Then I’ll ask my neighbour with the accordion!', [45, 1, 1]),
  ];
}
