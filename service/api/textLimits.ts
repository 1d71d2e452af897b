/**
 * Limits the number and length of comments and reviews, so that the pages that show them stay small. A "place" is a
 * score, course or songbook.
 */

import { sql } from 'kysely';
import { queryRows, toSqlList, type Query } from '../database/database';
import type { Params } from '../http/params';
import { badParams } from '../http/refusals';

/** Maximum characters in one text. */
const LONGEST_TEXT = 10_000;
/** Maximum texts that one user can write in one place, and that all users together can write in one thread. */
const MOST_TEXTS = 30;
/** Maximum characters that one user can write in one place. */
const MOST_BY_ONE = 10_000;
/** Maximum characters in one thread. */
const MOST_TOGETHER = 15_000;

type Text = { id: number; author: number; body: string };

function isFull(texts: Query<Text>, added: string, mostCharacters: number) {
  const bodies = queryRows(texts.limit(MOST_TEXTS)).map(({ body }) => body);
  return bodies.length === MOST_TEXTS || [...bodies, added].join('').length > mostCharacters;
}

/**
 * Rejects a text if its author has written too much in this place, or if its thread is full. An existing text with this
 * id doesn't count, since it's going to be replaced.
 */
export function checkTextQuota({ id, author, body }: Text, place: Query<Text>, conversation?: Query<Text>) {
  const others = (texts: Query<Text>) => texts.where('id', '!=', id);
  if (isFull(others(place).where('author', '=', author), body, MOST_BY_ONE))
    throw badParams('You have written too much here. Delete some of it first');
  if (conversation && isFull(others(conversation), body, MOST_TOGETHER))
    throw badParams('This conversation is full. Start a new one');
}

/** Reads the text of a comment or review. Removes control characters, except line breaks and tabs. */
export function readCommentText(params: Params): string {
  const body = params.needed('body', Infinity).replace(/(?![\t\n\r])\p{Cc}/gu, '');
  if (!body) throw badParams('body is missing');
  if (body.length > LONGEST_TEXT) throw badParams(`This text is too long. The limit is ${LONGEST_TEXT} characters`);
  return body;
}

const MOST_SHOWN = 150;
const MOST_BYTES = 200_000;

/**
 * Returns the first texts of a list, as many as fit on one page. Always includes `readersOwn`, so that users find what
 * they wrote.
 */
export function queryFirstPage<Found extends Text>(texts: Query<Found>, readersOwn: Query<Found>): Found[] {
  const size = sql<number>`octet_length(body)`.as('size');
  let room = MOST_BYTES;
  const shown = queryRows(texts.clearSelect().select(['id', size]).limit(MOST_SHOWN)).filter(
    (text) => (room -= text.size) >= 0,
  );
  return queryRows(
    texts.where('id', 'in', toSqlList([...shown, ...queryRows(readersOwn)].map(({ id }) => Number(id)))),
  );
}
