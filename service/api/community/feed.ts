import { type Expression, sql, type SqlBool } from 'kysely';
import { getUnixTime } from '../../clock';
import { toSqlList, db, queryFirstRow, prepareQuery, type Query, executeUpdate } from '../../database/database';
import type { NewRow, Row } from '../../database/schema';
import { type Viewer, paginate, createRouter, requireUser } from '../../http/request';
import { toCommentReply, toScoreReply, toUserReply, getVisibleScores } from '../objects';

export const feedRoutes = createRouter();

type NewEntry = Omit<NewRow<'feed'>, 'user' | 'date'>;

/** Adds an entry to a user's feed, unless it's about their own action. */
export function addFeedEntry(userId: number, entry: NewEntry) {
  if (entry.actor === userId) return;
  executeUpdate(db.insertInto('feed').values({ user: userId, date: getUnixTime(), ...entry }));
}

/** Removes an entry from a user's feed after the other user has undone the action. */
export const removeFeedEntry = (userId: number, entry: NewEntry) =>
  executeUpdate(db.deleteFrom('feed').where((eb) => eb.and({ user: userId, ...entry })));

/** Maximum number of entries in a feed. */
const MAX_ENTRIES = 500;
/** Maximum number of entries about comments on one favorite, so that a popular score can't fill the whole feed. */
const MAX_PER_FAVORITE = 50;

const columns = ['id', 'verb', 'date', 'actor', 'score', 'comment'] as const;
type Entry = Pick<Row<'feed'>, (typeof columns)[number]>;

/**
 * Selects the feed entries about comments on a user's favorites. They aren't stored in the `feed` table, because each
 * comment on a popular score would add thousands of rows. Skips replies to the user, which have an entry in that table.
 */
const selectFavoriteComments = (userId: number) =>
  db
    .selectFrom('favourites')
    .innerJoin('comments', (join) =>
      join.on('comments.id', 'in', (eb) =>
        eb
          .selectFrom('comments as latest')
          .select('latest.id')
          .whereRef('latest.score', '=', 'favourites.score')
          .whereRef('latest.id', '>', 'favourites.since')
          .orderBy('latest.id', 'desc')
          .limit(MAX_PER_FAVORITE),
      ),
    )
    .innerJoin('scores', 'scores.id', 'comments.score')
    .where('favourites.user', '=', userId)
    .where('comments.author', '!=', userId)
    .where('scores.author', '!=', userId)
    .where((eb) => {
      const entries = eb.selectFrom('feed').select('id').where('user', '=', userId);
      return eb.not(eb.exists(entries.whereRef('comment', '=', 'comments.id')));
    })
    .select([
      'comments.id',
      sql<number>`26`.as('verb'),
      'comments.dateCreated as date',
      'comments.author as actor',
      'comments.score',
      'comments.id as comment',
    ]);

/** Selects a user's feed, newest first. Filters each half of the union separately, so that both can use an index. */
function selectFeed(userId: number, condition: Expression<SqlBool>) {
  const filterEntries = (half: Query<Entry>) => db.selectFrom(half.as('entries')).selectAll().where(condition);
  return filterEntries(db.selectFrom('feed').select(columns).where('user', '=', userId))
    .unionAll(filterEntries(selectFavoriteComments(userId)))
    .orderBy('date', 'desc')
    .orderBy('id', 'desc')
    .limit(MAX_ENTRIES);
}

const getEntries = prepareQuery((userId: number, verbs: readonly number[], since: number) =>
  selectFeed(userId, sql`verb IN ${toSqlList(verbs)} AND date > ${since}`),
);

function toFeedItems({ verb, actor, score: scoreId, comment: commentId }: Entry, viewer: Viewer): object[] {
  const [visibleScore] = getVisibleScores(viewer, scoreId ? [scoreId] : []);
  const scoreReply = visibleScore && toScoreReply(visibleScore, viewer);
  const commentRow = commentId && queryFirstRow(db.selectFrom('comments').selectAll().where('id', '=', commentId));
  if (verb === 30) return scoreReply ? [scoreReply] : [];
  const { id: userId, name, url, image } = toUserReply(actor, viewer);
  return [
    {
      ...(commentRow && toCommentReply(commentRow, viewer)),
      user: { id: userId, name, url, image },
      score: scoreReply,
    },
  ];
}

feedRoutes.get('/user/feed/dashboard', (c) => {
  const { id } = requireUser(c);
  const verbs = c.var.params.list('verb_ids').map(Number);
  const { items, _meta } = paginate(c, getEntries(id, verbs, 0), 20, 50);
  return c.json({
    feed: items.map((entry) => {
      const data = toFeedItems(entry, c.var);
      return {
        verb: entry.verb,
        date: entry.date,
        count: data.length,
        user_id: entry.actor,
        target_user_id: id,
        data,
      };
    }),
    has_more_page: _meta.currentPage < _meta.pageCount,
  });
});

/** Kinds of activity to count for older apps, which don't send those that the user wants. */
const allVerbs = [20, 21, 22, 26, 30, 31];

feedRoutes.get('/user/feed/notification-count', (c) => {
  const { id } = requireUser(c);
  const lastSeen = c.var.params.number('date_last_see') ?? 0;
  const verbs = c.var.params.list('verb_ids').map(Number);
  return c.json({ notification_count: getEntries(id, verbs.length ? verbs : allVerbs, lastSeen).length });
});
