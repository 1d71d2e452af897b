/**
 * Limits the number and length of comments and reviews, so that the pages that show them stay small. A "place" is a
 * score, course or songbook.
 */

import { sql } from 'kysely';
import { queryRows, toSqlList, type Query } from '../database/database';
import { badParams } from '../http/errorResponses';
import type { Params } from '../http/params';

/** Maximum characters in one text. */
const MAX_TEXT_LENGTH = 10_000;
/** Maximum texts that one user can write in one place, and that all users together can write in one thread. */
const MAX_TEXTS = 30;
/** Maximum characters that one user can write in one place. */
const MAX_USER_CHARACTERS = 10_000;
const MAX_THREAD_CHARACTERS = 15_000;

type Text = { id: number; author: number; body: string };

/** Returns the length of a text. Even an empty line counts as 40 characters, because it takes as much room on a phone. */
const getLength = (text: string) => text.split('\n').reduce((length, line) => length + Math.max(40, line.length), 0);

function isFull(texts: Query<Text>, newBody: string, maxCharacters: number) {
  const bodies = queryRows(texts.limit(MAX_TEXTS)).map(({ body }) => body);
  return bodies.length === MAX_TEXTS || getLength([...bodies, newBody].join('\n')) > maxCharacters;
}

/**
 * Rejects a text if its author has written too much in this place, or if its thread is full. An existing text with this
 * id doesn't count, since it's going to be replaced.
 */
export function checkTextQuota({ id, author, body }: Text, placeTexts: Query<Text>, threadTexts?: Query<Text>) {
  const excludeReplacedText = (texts: Query<Text>) => texts.where('id', '!=', id);
  if (isFull(excludeReplacedText(placeTexts).where('author', '=', author), body, MAX_USER_CHARACTERS))
    throw badParams('You have written too much here. Delete some of it first');
  if (threadTexts && isFull(excludeReplacedText(threadTexts), body, MAX_THREAD_CHARACTERS))
    throw badParams('This conversation is full. Start a new one');
}

/** Reads the text of a comment or review. Removes control characters, except line breaks and tabs. */
export function readCommentText(params: Params): string {
  const body = params.required('body', Infinity).replace(/(?![\t\n\r])\p{Cc}/gu, '');
  if (!body) throw badParams('body is missing');
  if (getLength(body) > MAX_TEXT_LENGTH)
    throw badParams(`This text is too long. The limit is ${MAX_TEXT_LENGTH} characters`);
  return body;
}

const MAX_PAGE_TEXTS = 150;
const MAX_PAGE_BYTES = 200_000;

/**
 * Returns the first texts of a list, as many as fit on one page. Always includes `ownTexts`, so that users find what
 * they wrote.
 */
export function queryFirstPage<Row extends Text>(texts: Query<Row>, ownTexts: Query<Row>): Row[] {
  const size = sql<number>`octet_length(body)`.as('size');
  let remainingBytes = MAX_PAGE_BYTES;
  const pageTexts = queryRows(texts.clearSelect().select(['id', size]).limit(MAX_PAGE_TEXTS)).filter(
    (text) => (remainingBytes -= text.size) >= 0,
  );
  return queryRows(
    texts.where('id', 'in', toSqlList([...pageTexts, ...queryRows(ownTexts)].map(({ id }) => Number(id)))),
  );
}
