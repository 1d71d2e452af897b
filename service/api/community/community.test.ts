/*
 * Tests comments, feeds, sets, ratings, views, experiments and hub subscriptions by sending
 * requests as different users. Each test starts from a reset service with new tokens for the users
 * 1, 2 and 5. Where a test needs hundreds of rows, it inserts them directly into the database and
 * then checks the result through the API.
 */
import { beforeEach, expect, test } from 'vitest';
import { getUnixTime } from '../../clock';
import { insertAll, createId, runInTransaction } from '../../database/database';
import { callTestControl, type Fields, createApiKeyHeaders, send, service, createAccessToken } from '../../testClient';

let annaToken: string;
let benToken: string;
let doraToken: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  [annaToken, benToken, doraToken] = [
    await createAccessToken(1),
    await createAccessToken(2),
    await createAccessToken(5),
  ];
});

/**
 * The fields come last, so a test can replace the default score with another.
 */
const postComment = async (token: string, fields: Fields) =>
  (await send('POST /score/comment', { score_id: 1001, ...fields }, token)).body;
/**
 * The API shows a place with a slash at its end, such as 46.1/.
 */
const getThreads = async () =>
  (await send('GET /score/comment', { score_id: 1001 })).body.comments.map(({ thread }: { thread: string }) => thread);

test('a reply is listed after its parent and deleted with it', async () => {
  const root = await postComment(annaToken, { body: 'First' });
  const reply = await postComment(doraToken, { body: 'Second', parent_id: root.id });
  await postComment(annaToken, { body: 'Third', parent_id: reply.id });
  await postComment(annaToken, { body: 'Fourth', parent_id: root.id });
  // The highest existing thread is 45, so First becomes 46, Second 46.1, Third 46.1.1 and Fourth
  // 46.2. Newer replies come first, but each one stays directly above its own replies.
  expect((await getThreads()).slice(0, 5)).toEqual(['46/', '46.2/', '46.1/', '46.1.1/', '45/']);

  await send('DELETE /score/comment', { comment_id: reply.id }, doraToken);
  // Deleting 46.1 also removes 46.1.1, while 46.2 keeps its number.
  expect((await getThreads()).slice(0, 3)).toEqual(['46/', '46.2/', '45/']);
  expect(
    (await send('POST /score/comment', { score_id: 1001, body: 'x', parent_id: reply.id }, annaToken)).status,
  ).toBe(404);
});

test('an action appears once in the feeds of everyone it concerns, except the user who did it, until it’s undone', async () => {
  // The feed only contains the requested verbs, with the newest entry first.
  const getFeedVerbs = async (token: string) => {
    const { feed } = (await send('GET /user/feed/dashboard', { verb_ids: '20,21,22,26,30,31' }, token)).body;
    return feed.map(({ verb }: { verb: number }) => verb);
  };
  // Anna already has entries after the reset, so her feed is compared with its earlier state. The
  // other two start with none.
  const initialVerbs = await getFeedVerbs(annaToken);
  expect([await getFeedVerbs(benToken), await getFeedVerbs(doraToken)]).toEqual([[], []]);

  const { id } = await postComment(doraToken, { body: 'Lovely' }); // on ben's score, which is one of anna's favorites
  await postComment(benToken, { body: 'Thanks', parent_id: id });
  // The second request changes nothing, so it must not create a second entry.
  for (let i = 0; i < 2; i++) await send('POST /collection/favorites', { score_id: 1001 }, doraToken);
  // Following again after unfollowing must leave one entry, not two.
  for (const method of ['POST', 'DELETE', 'POST'])
    await send(`${method} /user/follower/subscribe`, { user_id: 5 }, benToken);

  // Ben gets 20 for Dora's comment on his score and 22 for her favorite, but nothing for his own
  // reply.
  expect(await getFeedVerbs(benToken)).toEqual([22, 20]);
  // Dora gets 21 for Ben's reply and then 31 because he follows her.
  expect(await getFeedVerbs(doraToken)).toEqual([31, 21]);
  // Both comments are on one of Anna's favorites, so she has two new entries with verb 26 above
  // the old ones. Three entries are compared to show that there isn't a third.
  expect((await getFeedVerbs(annaToken)).slice(0, 3)).toEqual([26, 26, ...initialVerbs].slice(0, 3));
  expect((await send('GET /user/feed/notification-count', {}, benToken)).body).toEqual({ notification_count: 2 });
  // Without verb_ids, the feed is empty even though entries exist.
  const response = await send('GET /user/feed/dashboard', {}, benToken);
  expect(response.body).toEqual({ feed: [], has_more_page: false });

  // Undoing the favorite and the subscription removes 22 and 31, while the entries about comments
  // remain.
  await send('DELETE /collection/favorites', { score_id: 1001 }, doraToken);
  await send('DELETE /user/follower/subscribe', { user_id: 5 }, benToken);
  expect([await getFeedVerbs(benToken), await getFeedVerbs(doraToken)]).toEqual([[20], [21]]);
});

test('a reply to a comment on a favorite appears only once in the feed', async () => {
  // The favorite has to come first, so that the later reply concerns Dora in two ways: as an
  // answer to her (21) and as a comment on her favorite (26).
  await send('POST /collection/favorites', { score_id: 1001 }, doraToken);
  const { id } = await postComment(doraToken, { body: 'Lovely' });
  await postComment(annaToken, { body: 'Yes', parent_id: id });
  const { feed } = (await send('GET /user/feed/dashboard', { verb_ids: '21,26' }, doraToken)).body;
  expect(feed.map(({ verb }: { verb: number }) => verb)).toEqual([21]);
});

test('a reply to the author of a score appears only once in their feed', async () => {
  const { id } = await postComment(benToken, { body: 'I wrote this on a walk' }); // on his own score
  // Ben is the author of both the parent comment and the score, so this reply could create 21 and
  // 20. Only 21 is expected.
  await postComment(annaToken, { body: 'It sounds like one', parent_id: id });
  const { feed } = (await send('GET /user/feed/dashboard', { verb_ids: '20,21' }, benToken)).body;
  expect(feed.map(({ verb }: { verb: number }) => verb)).toEqual([21]);
});

test('a favorite with hundreds of comments has at most 50 entries in a feed', async () => {
  for (const score_id of [1001, 1009]) await send('POST /collection/favorites', { score_id }, doraToken);
  // This older comment on the second favorite must survive the 600 newer ones on the first, which
  // shows that the limit applies to each favorite and not to the whole feed.
  await postComment(annaToken, { score_id: 1009, body: 'A start' });
  const comment = { score: 1001, dateCreated: getUnixTime(), body: 'And I!' };
  // Inserting the rows directly avoids 600 requests. The places start at 100 to stay clear of the
  // existing threads, and the authors rotate through the ids 101 to 150.
  runInTransaction(() =>
    insertAll(
      'comments',
      Array.from({ length: 600 }, (_, i) => ({
        ...comment,
        id: createId(),
        author: 101 + (i % 50),
        place: String(100 + i),
      })),
    ),
  );
  const { notification_count } = (await send('GET /user/feed/notification-count', {}, doraToken)).body;
  // 50 of the 600 comments on score 1001 and the single one on 1009 make 51.
  expect(notification_count).toBe(51);
});

test('a new follower is counted even if 500 newer entries are of a kind that the user has turned off', async () => {
  await send('POST /user/follower/subscribe', { user_id: 5 }, benToken);
  const favorite = { user: 5, verb: 22, date: getUnixTime(), actor: 2, score: 1001 };
  // All 500 rows come from the same object. They are inserted after the subscription, so a limit
  // applied before filtering by verb would hide the follower.
  runInTransaction(() => insertAll('feed', Array<typeof favorite>(500).fill(favorite)));
  const { body } = await send('GET /user/feed/notification-count', { verb_ids: '20,31' }, doraToken);
  expect(body).toEqual({ notification_count: 1 });
});

test('updating a set can change the order of its scores, and clears missing fields except the title', async () => {
  const { id: set_id } = (
    await send('POST /collection/set', { title: 'Mine', description: 'Old', is_private: 'true' }, annaToken)
  ).body;
  // Adding 2002 a second time neither duplicates it nor moves it to the end.
  for (const score_id of [2001, 2002, 2003, 2004, 2002])
    await send('POST /score/sets', { set_id, score_id }, annaToken);
  // The reply has no scores if the viewer can't see the set, so the result is undefined instead of
  // an empty list.
  const getScoreIds = async (token = annaToken) =>
    (await send('GET /collection/set', { set_id, user_id: 1 }, token)).body.scores?.items.map(
      ({ id }: { id: number }) => id,
    );
  expect(await getScoreIds()).toEqual([2001, 2002, 2003, 2004]);
  expect(await getScoreIds(benToken)).toBeUndefined();
  // For other users a private set doesn't seem to exist, hence 404 and not 403.
  expect((await send('DELETE /collection/set', { set_id }, benToken)).status).toBe(404);

  // The listed scores come first in the given order, the unknown 9999 is skipped, and the unlisted
  // 2002 and 2004 follow in their old order. The missing is_private makes the set public, so Ben
  // can read it below.
  const { body } = await send('PUT /collection/set', { set_id, scores: '2003,9999,2001' }, annaToken);
  expect(body).toEqual({ id: set_id, title: 'Mine', description: '', is_private: 0 });
  expect(await getScoreIds(benToken)).toEqual([2003, 2001, 2002, 2004]);
  expect((await send('GET /score/sets', { score_id: 2003 }, annaToken)).body.exists).toContain(set_id);
});

test('new ratings, likes and views are counted immediately', async () => {
  const getScore = async () => (await send('GET /score/info', { id: 1009 }, annaToken)).body;
  // Anna's second rating replaces her first. With Ben's 5, the average is (2 + 5) / 2 = 3.5 from
  // two ratings.
  for (const rating of [5, 2]) await send('POST /rating/score', { id: 1009, rating }, annaToken);
  await send('POST /rating/score', { id: 1009, rating: 5 }, benToken);
  expect((await getScore()).rating).toEqual({ rating: 3.5, count: 2, user_rating: 2 });

  // The score already has hits, so the checks count from this number.
  const { hits } = await getScore();
  // A view is recognized by its date when it's sent again, so the tests give different views of
  // the score different dates.
  const createView = (secondsAgo: number, score_id = 1009) => ({ score_id, date_updated: getUnixTime() - secondsAgo });
  const sendViews = (...views: object[]) => send('POST /score/view', { events: JSON.stringify(views) }, annaToken);
  const views = [createView(5000), createView(4000)];
  await sendViews(...views);
  expect((await getScore()).hits).toBe(hits + 2);
  // Two of these three views are already known, so the total only rises from 2 to 3.
  await sendViews(...views, createView(3000));
  expect((await getScore()).hits, 'a view that is sent again isn’t counted again').toBe(hits + 3);
  expect((await send('GET /score/view', {}, annaToken)).body[0].score.id).toBe(1009);
  await sendViews(createView(2000), createView(2000, 1));
  expect((await getScore()).hits, 'a view of a deleted score doesn’t affect the others').toBe(hits + 4);

  // The 1500 views are one second apart and all new, but only 1000 of them are counted: 4 + 1000 =
  // 1004.
  await sendViews(...Array.from({ length: 1500 }, (_, index) => createView(1500 - index)));
  expect((await getScore()).hits).toBe(hits + 1004);

  const { id } = await postComment(benToken, { score_id: 1009, body: 'A start' });
  const like = { object: 'score_comment', object_id: id };
  // The second like has no effect, so the count stays at 1.
  for (let i = 0; i < 2; i++) await send('POST /content/like', like, annaToken);
  const { comments, already_liked } = (await send('GET /score/comment', { score_id: 1009 }, annaToken)).body;
  expect([comments[0].likes_count, already_liked]).toEqual([1, [id]]);
});

test('a view dated in the future doesn’t keep its score at the top of the recently viewed scores', async () => {
  // If the date is undefined, JSON.stringify leaves it out, and the event contains only the score.
  const sendView = (score_id: number, date_updated?: number) =>
    send('POST /score/view', { events: JSON.stringify([{ score_id, date_updated }]) }, annaToken);
  await sendView(1009, getUnixTime() + 3600);
  // Moving the clock forward by one second makes the second view clearly later than the moment
  // when the first was received, though still far earlier than the date that the first one claims.
  await callTestControl('settings', { clock_shift_s: 1 });
  await sendView(1008);
  const recentViews = (await send('GET /score/view', {}, annaToken)).body;
  expect(recentViews.map(({ score }: { score: { id: number } }) => score.id).slice(0, 2)).toEqual([1008, 1009]);
});

test('users cannot follow themselves', async () => {
  expect((await send('POST /user/follower/subscribe', { user_id: 1 }, annaToken)).status).toBe(422);
});

test('an experiment variation chosen by one client doesn’t affect other clients', async () => {
  // This request names no client and is stored for test-client, as the check below shows. The
  // other client still gets variation 1.
  await send('POST /ab/test', { experiment_id: 5236, variation: 3 });
  const getVariation = async (client: string) =>
    (await send('GET /ab/test', {}, '', createApiKeyHeaders(client))).body.experiments[5236];
  expect([await getVariation('test-client'), await getVariation('other')]).toEqual([3, 1]);
});

test('POST /subscription/hub reads the hub id from the query', async () => {
  const getSubscribedHubs = async () => (await send('GET /hub/list', {}, doraToken)).body.subscribed;
  // Calls the service directly, so that the hub id is in the URL for POST as well and the body
  // stays empty.
  const changeSubscription = (method: string, hubId: string) =>
    service.request(`/v2/subscription/hub?token=${doraToken}&hub_id=${hubId}`, {
      method,
      headers: createApiKeyHeaders(),
    });
  expect((await changeSubscription('POST', '7')).status).toBe(200);
  expect(await getSubscribedHubs()).toEqual([7]);
  // An unknown hub is rejected, and after unsubscribing from 7 the list must be empty, so 77 can't
  // have been stored.
  expect((await changeSubscription('POST', '77')).status).toBe(404);
  expect((await changeSubscription('DELETE', '7')).status).toBe(200);
  expect(await getSubscribedHubs()).toEqual([]);
});
