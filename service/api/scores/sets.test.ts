/*
 * Checks that a set whose stored texts are longer than the limits can still be changed, as long as
 * those texts stay the same.
 */
import { expect, test } from 'vitest';
import { db, executeUpdate, runInTransaction } from '../../database/database';
import { callTestControl, send, createAccessToken } from '../../testClient';

test("an older set can be reordered even if its texts exceed today's limits", async () => {
  await callTestControl('reset', {});
  const annaToken = await createAccessToken(1);
  const texts = { title: 'Evenings '.repeat(50), description: 'For the garden. '.repeat(700) };
  // Written straight to the database, because the API would refuse these texts: the title has 450
  // characters and the description 11,200.
  runInTransaction(() => executeUpdate(db.updateTable('sets').set(texts).where('id', '=', 1)));
  const { items } = (await send('GET /collection/set', { set_id: 1 })).body.scores;
  const scoreIds = items.map(({ id }: { id: number }) => id).toReversed();

  const updateSet = (fields: object) =>
    send('PUT /collection/set', { set_id: 1, scores: scoreIds, ...texts, ...fields }, annaToken);
  expect((await updateSet({})).body).toMatchObject(texts);
  expect((await send('GET /collection/set', { set_id: 1 })).body.scores.items[0].id).toBe(scoreIds[0]);
  // One more character makes this a changed title, so the limit applies again.
  expect((await updateSet({ title: `${texts.title}!` })).status).toBe(422);
});
