/*
 * Checks how scores from the service are validated and turned into records, first one by one and
 * then as whole replies. The tables start from one valid score and change a field or two per row,
 * so a failing row points to the rule that broke. Invalid entries in a list must be skipped
 * without losing the valid ones around them.
 */
import { expect, test } from 'vitest';
import {
  type ApiScore,
  isScoreSourceItemValid,
  processFavoritesSourceData,
  processHubScoresSourceData,
  processRecentlySourceData,
  processUserScoresSourceData,
  VLScore,
} from './VLScore';

/**
 * Has every field that validation asks for. The date of 500 also serves as the fallback time in
 * the tests of favorites, and the small thumbnail's URL has a height and a query that the record
 * must cut off.
 */
const validScore: ApiScore = {
  id: 1,
  title: 'Moonlight Sonata',
  parts: 4,
  url: 'https://scores.example/user/7/scores/1',
  date_updated: 500,
  user: { id: 7, name: 'Anna', avatar_url: 'anna.png' },
  rating: { rating: 4.5, count: 12 },
  thumbnails: { small: 'preview_300x420?v=2', large: 'preview_900x1260' },
};
/**
 * Changes replace whole fields: a new `user` or `thumbnails` object isn't merged with the valid
 * one. The cast allows values of the wrong type, as a faulty reply might contain.
 */
const createRecord = (changes: Partial<Record<keyof ApiScore, unknown>>) =>
  new VLScore({ ...validScore, ...changes } as ApiScore);

// Numbers sent as strings are rejected, not converted: `'4'` parts is as invalid as 0 parts. The
// rating object must exist but may be empty, whereas thumbnails need at least the small one.
test.each<[string, unknown, boolean]>([
  ['accepts a complete score', validScore, true],
  ['rejects an id of 0', { ...validScore, id: 0 }, false],
  ['rejects an id that is a string', { ...validScore, id: '125' }, false],
  ['rejects a score without parts', { ...validScore, parts: 0 }, false],
  ['rejects a number of parts that is a string', { ...validScore, parts: '4' }, false],
  ['rejects a date that is a string', { ...validScore, date_updated: '500' }, false],
  ['rejects an empty title', { ...validScore, title: '' }, false],
  ['rejects a title that is a number', { ...validScore, title: 5 }, false],
  ['rejects a missing URL', { ...validScore, url: undefined }, false],
  ['rejects a missing author', { ...validScore, user: null }, false],
  ['rejects an author without a name', { ...validScore, user: { id: 7 } }, false],
  ['rejects a missing rating', { ...validScore, rating: undefined }, false],
  ['accepts an empty rating', { ...validScore, rating: {} }, true],
  ['rejects missing thumbnails', { ...validScore, thumbnails: undefined }, false],
  ['rejects a missing small thumbnail', { ...validScore, thumbnails: { large: 'a' } }, false],
  ['rejects an array', [validScore], false],
  ['rejects null', null, false],
  ['rejects a string', 'score', false],
])('isScoreSourceItemValid %s', (_, item, expected) => {
  expect(isScoreSourceItemValid(item)).toBe(expected);
});

// Each row lists the changes to the valid score and the fields expected in the record. The
// thumbnail `preview_300x420?v=2` becomes `preview_300`, but `boxes/x12` stays as it is, because
// no width precedes its `x`. The flags for custom audio and video must be exactly 1, so `true`
// gives false. Of the four instrumentations, only the active Piano remains: Flute is inactive, and
// a string or null in the list must not cause an error.
test.each<[string, Partial<Record<keyof ApiScore, unknown>>, object]>([
  ['the author and one part in its subtitle', { parts: 1 }, { subtitle: 'Anna • 1 part' }],
  ['the author and several parts in its subtitle', {}, { subtitle: 'Anna • 4 parts' }],
  ['one comment in its subtitle', { comments_count: 1 }, { subtitle: 'Anna • 4 parts • 1 comment' }],
  [
    '“Score comments” in its subtitle if there are several comments',
    { comments_count: 3 },
    { subtitle: 'Anna • 4 parts • Score comments' },
  ],
  ['only the author in its subtitle if there are no parts or comments', { parts: undefined }, { subtitle: 'Anna' }],
  ['the URL of the small thumbnail without height and query', {}, { previewImageUrl: 'preview_300' }],
  [
    'the unchanged URL of a thumbnail if it contains no size',
    { thumbnails: { small: 'boxes/x12' } },
    { previewImageUrl: 'boxes/x12' },
  ],
  ['no thumbnail if the service sends none', { thumbnails: null }, { previewImageUrl: null }],
  [
    'the full description if there is one',
    { description: 'Long', truncated_description: 'Lo' },
    { description: 'Long' },
  ],
  [
    'the truncated description if there is no full one',
    { description: '', truncated_description: 'Short text' },
    { description: 'Short text' },
  ],
  ['an empty description if there is none', {}, { description: '' }],
  [
    'custom audio or video only if the field is 1',
    { has_custom_audio: 1, has_custom_video: true },
    { hasCustomAudio: true, hasCustomVideo: false },
  ],
  [
    'the names of active instrumentations',
    { instrumentations: [{ name: 'Piano', is_active: 1 }, { name: 'Flute', is_active: 0 }, 'Harp', null] },
    { instrumentations: ['Piano'] },
  ],
  ['no instruments if the field isn’t an array', { instruments: 'Piano' }, { instruments: [] }],
  ['its author', {}, { authorId: 7, authorName: 'Anna', authorImage: 'anna.png' }],
  [
    'its publisher',
    { publisher: 1, publisher_id: 3, publisher_title: 'Edition' },
    { publisher: { publisherId: 3, publisherTitle: 'Edition' } },
  ],
  ['its most liked comment', { score_comment: { body: 'Lovely' } }, { scoreComment: { body: 'Lovely', user: {} } }],
])('a record has %s', (_, changes, expected) => {
  // `toMatchObject` ignores the record's other fields, so a row names only those it is about.
  expect(createRecord(changes)).toMatchObject(expected);
});

// Such a score would fail `isScoreSourceItemValid`, but the constructor doesn't validate. It has
// to cope with a missing author, missing thumbnails and missing lists without throwing.
test('a record can be created from a score that only has an id', () => {
  expect(new VLScore({ id: 3 } as ApiScore)).toMatchObject({
    id: 3,
    previewImageUrl: null,
    instruments: [],
    description: '',
  });
});

// Spreading copies only an object's own fields, not getters of its class. `isDownloadable` must
// therefore be set on the record itself to survive the copy.
test('a copy of a record keeps its fields', () => {
  expect({ ...createRecord({}) }.isDownloadable).toBe(true);
});

/**
 * These differ from the valid score only in their ID. An ID of 0 is enough to make a score
 * invalid.
 */
const otherScore = { ...validScore, id: 2 };
const invalidScore = { ...validScore, id: 0 };

// The functions run while this table is being built, so one that throws stops the whole file, not
// just its row. A favorite takes its time from `date_created`, here 900, and otherwise from the
// score's own date, 500. For a recently viewed score, the entry's date of 800 wins over the
// score's 500. A reply of the wrong shape gives null for favorites and recently viewed scores, but
// an empty list for users and hubs.
test.each<[string, unknown, object[] | null]>([
  [
    'favorites have the time when they were added, and invalid ones are skipped',
    processFavoritesSourceData([
      { score: validScore, date_created: 900 },
      { score: invalidScore },
      null,
      { score: otherScore },
    ]),
    [
      { id: 1, lastTouchedAt: 900 },
      { id: 2, lastTouchedAt: 500 },
    ],
  ],
  ['favorites are null if the reply isn’t an array', processFavoritesSourceData({ score: validScore }), null],
  [
    'recently viewed scores have the time of their last view',
    processRecentlySourceData([{ score: validScore, date_updated: 800, time_spent: 3 }]),
    [{ dateUpdated: 800, lastTouchedAt: 800 }],
  ],
  ['recently viewed scores are null if the reply isn’t an array', processRecentlySourceData(null), null],
  [
    'invalid scores of a user are skipped',
    processUserScoresSourceData([validScore, invalidScore, otherScore]),
    [{ id: 1 }, { id: 2 }],
  ],
  ['a user has no scores if the reply isn’t an array', processUserScoresSourceData({}), []],
  [
    'invalid scores of a hub are skipped',
    processHubScoresSourceData({ items: [invalidScore, validScore] }),
    [{ id: 1 }],
  ],
  ['an empty hub has no scores', processHubScoresSourceData({ items: [] }), []],
  ['a hub has no scores if the reply has no items', processHubScoresSourceData({}), []],
  ['a hub has no scores if the reply is null', processHubScoresSourceData(null), []],
])('%s', (_, records, expected) => {
  // A null expectation has no length, so this check is left out for it, and the comparison below
  // expects exactly null.
  if (expected) expect(records).toHaveLength(expected.length);
  // Each record needs to contain just the listed fields, but the number and order of the records
  // must match.
  expect(records).toEqual(expected && expected.map((fields) => expect.objectContaining(fields) as unknown));
});
