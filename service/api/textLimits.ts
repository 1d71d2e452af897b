/** Others read what people write in one place as one page, which stays small whatever somebody writes. */

import { sql } from 'kysely';
import { queryRows, toSqlList, type Query } from '../database/database';
import type { Params } from '../http/params';
import { badParams } from '../http/refusals';

/** Characters in one text. */
const LONGEST_TEXT = 10_000;
/** Of one person in one place, and of all in one conversation. */
const MOST_TEXTS = 30;
const MOST_BY_ONE = 10_000;
const MOST_TOGETHER = 15_000;

type Text = { author: number; body: string };

function isFull(texts: Query<Text>, added: string, mostCharacters: number) {
  const bodies = queryRows(texts.limit(MOST_TEXTS)).map(({ body }) => body);
  return bodies.length === MOST_TEXTS || [...bodies, added].join('').length > mostCharacters;
}

/**
 * Refuses a text for which there is no room among those that stand in its place, and in the conversation that it joins. One
 * that stands there already, by its id, gets new words: its old ones take no room.
 */
export function checkTextLimits(
  { id = 0, author, body }: Text & { id?: number },
  place: Query<Text>,
  conversation?: Query<Text>,
) {
  const others = (texts: Query<Text>) => texts.where('id', '!=', id);
  if (isFull(others(place).where('author', '=', author), body, MOST_BY_ONE))
    throw badParams('You have written as much here as one person can. Delete some of it first');
  if (conversation && isFull(others(conversation), body, MOST_TOGETHER))
    throw badParams('This conversation is full. Start a new one');
}

/** What others will read. Of the characters that control something, line breaks and tabs are left. */
export function readCommentText(params: Params): string {
  const body = params.needed('body', Infinity).replace(/(?![\t\n\r])\p{Cc}/gu, '');
  if (!body) throw badParams('body is missing');
  if (body.length > LONGEST_TEXT) throw badParams(`This is too long: ${LONGEST_TEXT} characters are the most`);
  return body;
}

const MOST_SHOWN = 150;
const MOST_BYTES = 200_000;

/** The first texts of a list that comes without pages, and those that the reader must find wherever they stand in it. */
export function limitToOnePage<Found extends Text & { id: number }>(
  texts: Query<Found>,
  readersOwn: Query<Found>,
): Found[] {
  const size = sql<number>`octet_length(body)`.as('size');
  let room = MOST_BYTES;
  const shown = queryRows(texts.clearSelect().select(['id', size]).limit(MOST_SHOWN)).filter(
    (text) => (room -= text.size) >= 0,
  );
  return queryRows(
    texts.where('id', 'in', toSqlList([...shown, ...queryRows(readersOwn)].map(({ id }) => Number(id)))),
  );
}
