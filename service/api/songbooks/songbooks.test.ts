/*
 * Tests the songbook routes through requests, from opening and searching to rating and reviewing.
 * Data is reset before each test, so the fixed ids and counts below refer to the seed data plus
 * what the test itself adds. Rows that the API would refuse are inserted straight into the
 * database.
 */
import { beforeEach, expect, test } from 'vitest';
import { insertAll, runInTransaction } from '../../database/database';
import { callTestControl, type Fields, createApiKeyHeaders, send, createAccessToken } from '../../testClient';

let annaToken: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  annaToken = await createAccessToken(1);
});

const getIds = (list: { id: number }[]) => list.map(({ id }) => id);

test('the songbook opened last is first in the list of recently viewed ones, for users and guests', async () => {
  // Two guests with different keys show that their lists are kept apart: the second still starts
  // empty after the first has opened songbooks.
  const readers = [
    { token: annaToken, headers: createApiKeyHeaders(), initialIds: [403, 405] },
    { token: '', headers: createApiKeyHeaders('a guest'), initialIds: [] },
    { token: '', headers: createApiKeyHeaders('another guest'), initialIds: [] },
  ];
  for (const { token, headers, initialIds } of readers) {
    // The recently viewed songbooks are the first section in the reply, hence index 0.
    const getOpenedIds = async () => getIds((await send('GET /ebook/section/list', {}, token, headers)).body[0].data);
    expect(await getOpenedIds()).toEqual(initialIds);
    // Songbook 410 is opened twice. It has to move back to the front and appear once, which gives
    // 410, 411.
    for (const id of [410, 411, 410]) await send('GET /ebook/info', { id }, token, headers);
    expect(await getOpenedIds()).toEqual([410, 411, ...initialIds]);
  }
});

test('a songbook that is no longer in the catalog isn’t listed among the favorites or recently viewed ones', async () => {
  // No route would store id 999, because `findSongbook` rejects it. These rows stand for a
  // songbook that left the catalog after it was saved.
  runInTransaction(() => {
    insertAll('favouriteSongbooks', [{ user: 1, songbook: 999 }]);
    insertAll('openedSongbooks', [{ visitor: 'user/1', songbook: 999 }]);
  });
  // The row for 999 was added last, so it would come first if it weren't left out.
  expect(getIds((await send('GET /ebook/favorite', {}, annaToken)).body.ebooks)).toEqual([403, 401]);
  expect(getIds((await send('GET /ebook/section/list', {}, annaToken)).body[0].data)).toEqual([403, 405]);
});

test('a rating changes the average, the count and the distribution', async () => {
  const getRating = async () => (await send('GET /ebook/info', { id: 402 }, annaToken)).body.rating;
  expect(await getRating()).toMatchObject({ rating_calculated: 0, rating_count: 0, user_rating: 0 });
  // Anna's 5 replaces her 2. With Ben's 2 below, that makes two ratings and an average of (5 + 2)
  // / 2 = 3.5.
  for (const stars of [2, 5]) await send('POST /rating/ebook', { id: 402, rating: stars }, annaToken);
  await send('POST /rating/ebook', { id: 402, rating: 2 }, await createAccessToken(2));
  expect(await getRating()).toEqual({
    rating_calculated: 3.5,
    max_rating: 5,
    rating_count: 2,
    ratings: { 1: 0, 2: 1, 3: 0, 4: 0, 5: 1 },
    user_rating: 5,
  });
  // One value below the range, one above it and one that isn't a whole number.
  for (const stars of [0, 6, 2.5]) {
    expect((await send('POST /rating/ebook', { id: 402, rating: stars }, annaToken)).status).toBe(422);
  }
});

test('a songbook is found despite a typo', async () => {
  // The search text lacks one "e" of "Greensleeves".
  const { ebooks } = (await send('GET /ebook/search', { text: 'greensleves' })).body;
  expect(ebooks).toMatchObject([{ name: 'Greensleeves Eight Ways' }]);
});

test('filtering by an instrument finds as many songbooks as its count says', async () => {
  type Choice = { id: number; name: string; count: number; selected: boolean };
  const getSearchOptions = async (fields: Fields) => (await send('OPTIONS /ebook/search', fields)).body;
  const { filters } = await getSearchOptions({ text: 'duets' });
  expect(filters.genre.map(({ count }: Choice) => count > 0)).toEqual([true, true, false]);
  // The counts were taken with no instrument chosen. Choosing each one in turn must then find
  // exactly that many songbooks.
  for (const { id, count } of filters.instrument as Choice[]) {
    const result = await getSearchOptions({ text: 'duets', instrument: id, sort: 'title' });
    expect(result.total_count).toBe(count);
    expect(result.filters.instrument.filter(({ selected }: Choice) => selected)).toMatchObject([{ id }]);
    expect(result.filters.sort.filter(({ selected }: Choice) => selected)).toMatchObject([{ type: 'title' }]);
    // A songbook has a single genre, so the counts of the genres add up to the number of songbooks
    // found.
    expect(result.filters.genre.reduce((sum: number, genre: Choice) => sum + genre.count, 0)).toBe(count);
  }
});

test('a new review is first in the list and can be liked', async () => {
  const { body: review } = await send('POST /ebook/comment', { id: 403, body: 'Soft and clear' }, annaToken);
  const like = { object: 'ebook_comment', object_id: review.id };
  const benToken = await createAccessToken(2);
  // The same like is sent twice, and the count must still be 1.
  for (const endpoint of ['POST /content/like', 'POST /content/like']) await send(endpoint, like, benToken);
  const getFirstReview = async (token: string) =>
    (await send('GET /ebook/comment', { ebook_id: 403 }, token)).body.comments[0];
  // Apart from the like, the listed review must equal the reply to the POST request.
  expect(await getFirstReview(benToken)).toEqual({
    ...review,
    likes_count: 1,
    is_liked: true,
    user: expect.objectContaining({ id: 1 }),
  });
  // The count is the same for everyone, but `is_liked` depends on who asks. Anna hasn't liked the
  // review.
  expect(await getFirstReview(annaToken)).toMatchObject({ likes_count: 1, is_liked: false });
  await send('DELETE /content/like', like, benToken);
  // The details show the latest review, which is the one just posted. It has no likes again once
  // Ben has withdrawn his.
  expect((await send('GET /ebook/info', { id: 403 })).body.comment).toMatchObject({ id: review.id, likes_count: 0 });
});

test('a songbook without details has empty fields', async () => {
  // Fields keep their usual kind of empty value: lists are empty, numbers are 0, and objects are
  // null.
  expect((await send('GET /ebook/info', { id: 402 })).body).toMatchObject({
    artist_or_composer: '',
    chapters: [],
    publisher: null,
    length: 0,
    release_date: 0,
    comment: null,
  });
});
