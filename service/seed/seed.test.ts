/*
 * Checks the sample data through requests to the service, and in one test through the seed lists
 * themselves. The data is reset once before the tests, which then share it and the access token of
 * user 1, so they depend on fixed ids and counts. The last test resets the data again under a
 * clock that is a day ahead. A test placed after it would find data dated for the next day.
 */
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { callTestControl, database, type Fields, send, createAccessToken } from '../testClient';
import { allSeedArtists, allSeedCompositions } from './artists';
import { allSeedCourses } from './courses';
import { getSeedHubs } from './hubs';
import { allSeedScores } from './scores';
import { allSeedSongbooks } from './songbooks';

let annaToken: string;
beforeAll(async () => {
  await callTestControl('reset', {});
  annaToken = await createAccessToken(1);
});

const getIds = (list: { id: number }[]) => list.map(({ id }) => id);

// The numbers are the lengths of consecutive pages, starting with page 1. The uploads of user 1,
// for example, are 15 + 15 + 2 = 32 entries. A 0 at the end asks for one page too many, which must
// come back empty rather than repeat entries or fail. After a full page, as in [20, 0], it also
// proves that the list ends there.
test.each<[string, Fields, number[]]>([
  ['GET /score/search', { text: 'nocturne' }, [20, 0]],
  ['GET /score/search', { text: 'Polonaise' }, [20, 20, 5, 0]],
  ['GET /score/search', { text: 'xylo' }, [0]],
  ['GET /score/search', { artist_id: 1 }, [20, 5]],
  ['GET /score/search', { artist_id: 2 }, [1]],
  ['GET /score/search', { song_id: 1 }, [20, 2]],
  ['GET /score/search', { hub_alias: 'new-for-you' }, [20, 0]],
  ['GET /collection/uploaded', { user_id: 1, 'per-page': 15 }, [15, 15, 2, 0]],
  ['GET /user/follower/follower', { user_id: 2, 'per-page': 50 }, [50, 10, 0]],
  ['GET /collection/favorites', {}, [20, 2]],
  ['GET /score/view', {}, [6]],
  ['GET /collection/sets', { user_id: 1 }, [20, 5]],
  ['GET /collection/sets', { user_id: 2 }, [2]],
  ['GET /collection/set', { set_id: 1, user_id: 1 }, [20, 20, 5]],
  ['GET /collection/set', { set_id: 3, user_id: 1 }, [0]],
  ['GET /hub/scores', { hub_id: 1 }, [20, 20, 5]],
  ['GET /hub/scores', { hub_id: 13 }, [0]],
  ['GET /course/search', {}, [10, 10, 4, 0]],
  ['GET /ebook/section/info', { uri: 'popular' }, [20, 20, 5]],
  ['GET /ebook/section/info', { uri: 'new' }, [20, 0]],
  ['GET /ebook/search', { text: 'studies' }, [20, 0]],
  ['GET /ebook/search', { text: 'duets' }, [19]],
  ['GET /user/feed/dashboard', { verb_ids: '20,21,22,26,30,31' }, [20, 5]],
])('%s with %o returns pages with %o entries', async (endpoint, fields, lengths) => {
  const pageLengths = [];
  for (let page = 1; page <= lengths.length; page++) {
    const { body } = await send(endpoint, { ...fields, page }, annaToken);
    const { scores, followers, items, feed, courses, ebooks, data } = body;
    // The endpoints wrap their lists differently. `scores` can be a list or an object with
    // `items`, so the inner list is tried first, and the body itself comes last, for endpoints
    // that return a bare list.
    pageLengths.push(
      (scores?.items ?? scores ?? followers ?? items ?? feed ?? courses ?? ebooks ?? data ?? body).length,
    );
  }
  expect(pageLengths).toEqual(lengths);
});

test.each(
  Object.entries({
    scores: allSeedScores,
    artists: allSeedArtists,
    compositions: allSeedCompositions,
    courses: allSeedCourses,
    songbooks: allSeedSongbooks,
    hubs: getSeedHubs(allSeedScores),
  }),
)('all %s in the catalog have different ids', (_, entries) => {
  const ids = getIds(entries);
  // Keeps an id if it already occurs further left, so a failure shows the duplicates themselves:
  // [4, 7, 4] gives [4].
  expect(ids.filter((id, i) => ids.indexOf(id) < i)).toEqual([]);
});

test('the scores that other tests use by id have the expected properties', async () => {
  // Other tests rely on these ids, so a change to one of these scores can break them. Properties
  // that aren't listed here are ignored by toMatchObject.
  const expected: Record<number, object> = {
    1001: { parts: 3, pages_count: 4, keysig: 'G major, E minor', license: 'cc-by', user: { id: 2 } },
    1002: { is_official: true, publisher: expect.any(String), license: 'all-rights-reserved', complexity: 3 },
    1003: { is_pdf: true, pages_count: 3, urls: { pdf: expect.any(String), vlpz: expect.any(String) } },
    1005: { user: { id: 1 }, is_private: 0 },
    1006: { user: { id: 1 }, is_private: 1 },
    1007: { rating: { user_rating: 4 }, is_favorite: true },
    1008: { title: '夜の歌' },
    1009: {
      description: '',
      comments_count: 0,
      genres: [],
      complexity: 0,
      rating: { rating: 0, count: 0 },
      score_comment: null,
    },
    1010: { user: { id: 101 }, thumbnails: expect.not.objectContaining({ small: expect.anything() }) },
    1011: { title: 'Waltz + (Trio)' },
    1012: { is_origin: true, has_custom_audio: 1, has_custom_video: 1 },
    1013: { is_purchased: true },
  };
  for (const [id, expectedProperties] of Object.entries(expected)) {
    expect((await send('GET /score/info', { id }, annaToken)).body, `score ${id}`).toMatchObject(expectedProperties);
  }
  expect((await send('GET /score/info', { id: 1004 }, annaToken)).body.code).toBe('score.country_blocked');
  // Without a token, the private score isn't found, although the loop above gets it with Anna's
  // token.
  expect((await send('GET /score/info', { id: 1006 })).status).toBe(404);
});

test('the first comments on score 1001 include nested replies, a link and a user without a name', async () => {
  const { comments } = (await send('GET /score/comment', { score_id: 1001 }, annaToken)).body;
  // A thread is the path from a top comment to a reply. Higher numbers come first among siblings,
  // but a comment stands before its own replies: 44 is followed by 44.3, 44.2 and 44.1. The
  // indexes 7, 8 and 9 below are therefore the threads 43, 42 and 41.
  expect(comments.slice(0, 10).map(({ thread }: { thread: string }) => thread)).toEqual([
    '45/',
    '45.1/',
    '45.1.1/',
    '44/',
    '44.3/',
    '44.2/',
    '44.1/',
    '43/',
    '42/',
    '41/',
  ]);
  expect(comments[7].user.name).toBe('');
  expect(comments[8].user.id).toBe(1);
  expect(comments[9].body).toContain('http://localhost/user/102/scores/1002');
});

test('Anna’s feed has entries of every type, and each says who did what', async () => {
  type Entry = { verb: number; data: { title?: string; user?: { name: string }; score?: { id: number } }[] };
  // The paging test above expects 25 entries for the same six verbs, so a page of 50 holds the
  // whole feed.
  const { feed } = (
    await send('GET /user/feed/dashboard', { verb_ids: '20,21,22,26,30,31', 'per-page': 50 }, annaToken)
  ).body;
  // Six different verbs were requested, so a size of 6 means that none is missing.
  expect(new Set(feed.map(({ verb }: Entry) => verb)).size).toBe(6);
  for (const { verb, data } of feed as Entry[]) {
    expect(data[0]?.user?.name).toMatch(/./);
    // Entries with verb 30 are identified by a title and those with verb 31 by their user alone.
    // The others must name a score.
    if (verb !== 31) expect(verb === 30 ? data[0]?.title : data[0]?.score?.id).toBeTruthy();
  }
});

test('Anna’s feed only contains followers and comments that exist', async () => {
  type Entry = { verb: number; user_id: number; data: { id: number; score_id: number }[] };
  const { feed } = (await send('GET /user/feed/dashboard', { verb_ids: '20,21,26,31', 'per-page': 50 }, annaToken))
    .body;
  const { followers } = (await send('GET /user/follower/follower', { user_id: 1 })).body;
  for (const { verb, user_id, data } of feed as Entry[]) {
    // For verb 31, the entry's own user_id is the follower, who must be in the list of user 1.
    if (verb === 31) expect(getIds(followers)).toContain(user_id);
    // The remaining verbs carry comments in `data`, so each id must be among the comments of its
    // score. Verb 31 gets an empty list to skip this check.
    for (const { id, score_id } of verb === 31 ? [] : data)
      expect(getIds((await send('GET /score/comment', { score_id })).body.comments)).toContain(id);
  }
});

test('every filter choice in the score search has results, and no score is listed twice', async () => {
  const { filters } = (await send('GET /score/search')).body;
  const { instrument, genres, complexity, instrumentation, type, recording_type } = filters;
  // Exactly one instrument choice has no parent_id at all.
  expect(instrument.filter(({ parent_id }: { parent_id?: number }) => parent_id === undefined)).toHaveLength(1);
  const choices = [...instrument, ...genres, ...complexity, ...instrumentation, ...type, ...recording_type];
  // Choices with a parent_id of 0 may be empty. Comparing with an empty list shows the offending
  // choices when the test fails.
  expect(choices.filter(({ count, parent_id }) => count === 0 && parent_id !== 0)).toEqual([]);
  const { body } = await send('GET /score/search', { instrument: instrument[1].id });
  expect(body.total_count).toBeGreaterThan(5);
  expect(new Set(getIds(body.scores)).size).toBe(body.scores.length);
});

test('a reset after midnight moves the sample data to the new day, in the same database', async () => {
  // The query returns a single row with a single value, and Number turns such a one-element array
  // into the plain number.
  const readNewestDate = () => Number(database.prepare('SELECT MAX(date) FROM feed').raw().all([])[0]);
  const oldDate = readNewestDate();
  // Only Date is faked, so real timers keep running while the reset request is under way.
  // Date.now() counts milliseconds, hence 24 * 3600_000 here, but the feed stores seconds, hence
  // 24 * 3600 below.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 24 * 3600_000 });
  // Registered before the reset, so the real clock returns even if the test fails.
  onTestFinished(() => void vi.useRealTimers());
  await callTestControl('reset', {});
  expect(readNewestDate()).toBe(oldDate + 24 * 3600);
});
