import type Libsql from 'libsql';
import { trimAndLowercase, getLookalikeKey } from '../../text';
import { queryRawSql } from '../queryRawSql';

/** Repairs ids from version 2. They can contain zero bytes, or half a character, whose bytes aren't valid UTF-8. */
function repairProviderIds(sqlite: Libsql.Database) {
  const updateStatement = sqlite.prepare('UPDATE OR REPLACE providerAccounts SET id = ? WHERE rowid = ?');
  for (const [rowId, id] of queryRawSql<[number, Uint8Array]>(
    sqlite,
    'SELECT rowid, CAST(id AS BLOB) FROM providerAccounts',
  )) {
    const binaryText = Buffer.from(id).toString('latin1');
    const repairedText = binaryText.replace(/\xed[\xa0-\xbf][\x80-\xbf]/g, '\xef\xbf\xbd').replaceAll('\0', '');
    if (repairedText !== binaryText) updateStatement.run([Buffer.from(repairedText, 'latin1').toString(), rowId]);
  }
}

/** Recreates the keys for comparing names. Some contain "rn" instead of "m", and those from version 2 are empty. */
function recreateKeys(sqlite: Libsql.Database) {
  const updateStatement = sqlite.prepare('UPDATE users SET nameKey = ?, emailKey = ? WHERE id = ?');
  for (const [id, name, email] of queryRawSql<[number, string, string]>(sqlite, 'SELECT id, name, email FROM users'))
    updateStatement.run([getLookalikeKey(name), trimAndLowercase(email), id]);
}

/**
 * Gives each comment a `place` of its own. Before, a user's comment could share its place with a sample comment that
 * was added later. The newest comment at a shared place moves behind all others on its level. Replies below this place
 * move with it if they are newer than the comment.
 */
function separateThreads(sqlite: Libsql.Database) {
  // Finds one comment per score that has to move. Threads come first, since moving one can also separate the replies
  // below it.
  const findDuplicates = () =>
    queryRawSql<[id: number, score: number, place: string]>(
      sqlite,
      `SELECT id, score, place, min(isAnswer) FROM (
        SELECT max(id) AS id, score, place, isAnswer FROM comments GROUP BY score, thread, place HAVING count(*) > 1
      ) GROUP BY score`,
    );
  for (let duplicates = findDuplicates(); duplicates.length; duplicates = findDuplicates())
    for (const [id, scoreId, place] of duplicates) {
      const prefix = place.slice(0, place.lastIndexOf('.') + 1);
      const [[lastNumber]] = queryRawSql(
        sqlite,
        `SELECT max(CAST(substr(place, ${prefix.length + 1}) AS INTEGER)) FROM comments
        WHERE score = ${scoreId} AND substr(place, 1, ${prefix.length}) = '${prefix}'`,
      ) as [[number]];
      sqlite.exec(`
        UPDATE comments SET place = '${prefix}${lastNumber + 1}' || substr(place, ${place.length + 1})
        WHERE score = ${scoreId} AND (id = ${id} OR id > ${id} AND place > '${place}.' AND place < '${place}/')`);
    }
}

/** Names indexes after their columns. They used to be numbered, so that a new index changed the names of others. */
function renameIndexes(sqlite: Libsql.Database) {
  const numberedIndexesQuery =
    "SELECT name, sql FROM sqlite_schema WHERE name GLOB 'unique[0-9]*' OR name GLOB 'index[0-9]*'";
  for (const [name, sql] of queryRawSql<[string, string]>(sqlite, numberedIndexesQuery)) {
    const indexTarget = sql.slice(sql.indexOf(' ON ') + 4);
    sqlite.exec(`DROP INDEX ${name}; ${sql.replace(name, `"${indexTarget}"`)}`);
  }
}

export function upgradeFromVersion3(sqlite: Libsql.Database) {
  repairProviderIds(sqlite);
  recreateKeys(sqlite);
  separateThreads(sqlite);
  renameIndexes(sqlite);
  sqlite.exec(`
    -- Deletes guests' data: if a guest had signed in since, the next guest on the device would get it. The apps of
    -- current guests still have the answers.
    DELETE FROM quizAnswers WHERE visitor LIKE 'client/%';
    DELETE FROM openedSongbooks WHERE visitor LIKE 'client/%';
    DROP INDEX "comments (score, thread, place)";
    CREATE UNIQUE INDEX "comments (score, thread, place)" ON comments (score, thread, place);
    -- The first databases of version 3 had different indexes on these tables.
    DROP INDEX IF EXISTS "courseRatings (course)";
    DROP INDEX IF EXISTS "songbookRatings (songbook)";
    CREATE INDEX IF NOT EXISTS "courseRatings (course, stars)" ON courseRatings (course, stars);
    CREATE INDEX IF NOT EXISTS "songbookRatings (songbook, stars)" ON songbookRatings (songbook, stars);
    CREATE INDEX IF NOT EXISTS "hubSubscriptions (hub)" ON hubSubscriptions (hub)`);
}
