/*
 * Serves score search, details, share links, view history and ratings. Handlers look scores up
 * through `findScore` or `getVisibleScores` with the caller's context before they reply or write.
 * View history has one row per user and score, which the POST route writes and the GET route lists
 * with the latest view first. A view also raises the score's own counter, but just when it is
 * newer than the stored one.
 */
import { getUnixTime } from '../../clock';
import { queryRows, db, executeUpdate } from '../../database/database';
import { badParams, ErrorResponse } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { toNumber } from '../../http/params';
import { paginate, createRouter, requireUser } from '../../http/request';
import { findScore, revision, getScoreUrl, toScoreReply, getVisibleScores } from '../objects';
import { getScoreFileBaseName } from '../scoreFileNames';
import { search } from './scoreSearch';

export const scoreRoutes = createRouter();

scoreRoutes.get('/score/search', (c) => {
  // The search runs on the whole list and paging comes afterwards, so `total_count` and the filter
  // counts describe all matches, not one page.
  const { scores: results, filters } = search(getVisibleScores(c.var), c.var.params);
  const { items, _meta } = paginate(c, results);
  return c.json({ scores: items.map((score) => toScoreReply(score, c.var)), total_count: _meta.totalCount, filters });
});

scoreRoutes.get('/score/info', (c) => {
  const score = findScore(c.var.params.id('id'), c.var);
  // `findScore` can return a blocked score, so this check must come before the file addresses are
  // built.
  if (score.isBlocked)
    throw new ErrorResponse(403, 'This score is not available in your country', 'score.country_blocked');
  // The revision is part of the file name, so a new revision gives the files new addresses and
  // copies cached under the old ones are no longer used.
  const getFileUrl = (extension: string) =>
    `${c.var.origin}/files/scores/${getScoreFileBaseName(score)}-${revision}.${extension}`;
  return c.json({
    ...toScoreReply(score, c.var),
    score_type: score.publisher ? 'official' : 'regular',
    urls: {
      vlpz: getFileUrl('vlpz'),
      mid: getFileUrl('mid'),
      mp3: getFileUrl('mp3'),
      ...(score.isPdf && { pdf: getFileUrl('pdf') }),
    },
  });
});

scoreRoutes.get('/score/share', (c) =>
  c.json({ url: getScoreUrl(findScore(c.var.params.id('score_id'), c.var), c.var) }),
);

scoreRoutes.get('/score/view', (c) => {
  const { id } = requireUser(c);
  const recentViews = db
    .selectFrom('scoreViews')
    .selectAll()
    .where('user', '=', id)
    .orderBy('date', 'desc')
    .orderBy('id');
  // A Map keeps its insertion order, so its keys run from the latest view to the oldest. The
  // scores are requested in that order.
  const viewByScore = new Map(queryRows(recentViews).map((view) => [view.score, view]));
  const { items } = paginate(c, getVisibleScores(c.var, [...viewByScore.keys()]));
  return c.json(
    items.map((score) => {
      // The scores were requested by the keys of this map, so each has an entry here.
      const { date, timeSpent } = viewByScore.get(score.id)!;
      return { score: toScoreReply(score, c.var), billing: null, date_updated: date, time_spent: timeSpent };
    }),
  );
});

type View = { score_id: unknown; time_spent?: unknown; date_updated?: unknown };
/**
 * Checks just that `score_id` is present. The values stay unknown until `toNumber` converts them.
 */
const isView = (view: unknown): view is View => typeof view === 'object' && view !== null && 'score_id' in view;

/** Maximum number of views in one request. More are ignored. */
const MAX_VIEWS = 1000;

scoreRoutes.post('/score/view', (c) => {
  const { id: userId } = requireUser(c);
  const views = c.var.params.json('events');
  // One malformed entry rejects the whole list before anything is written, even if it lies beyond
  // `MAX_VIEWS`. An empty list is accepted and changes nothing.
  if (!Array.isArray(views) || !views.every(isView)) throw badParams('Send a list of views');
  const acceptedViews = views.slice(0, MAX_VIEWS).map((view) => ({ view, scoreId: toNumber(view.score_id) }));
  const scoreIds = acceptedViews.map(({ scoreId }) => scoreId);
  const visibleIds = new Set(getVisibleScores(c.var, scoreIds).map(({ id }) => id));
  for (const { view, scoreId } of acceptedViews) {
    // The score may have been deleted since the user viewed it.
    if (!visibleIds.has(scoreId)) continue;
    // Correct future dates, which clients with a fast clock send. Otherwise, the score would stay first among the
    // user's recently viewed scores until that date.
    const date = Math.min(toNumber(view.date_updated) || getUnixTime(), getUnixTime());
    const latestView = { date, timeSpent: toNumber(view.time_spent) || 0 };
    // The condition on the date lets a view replace the stored one just when it is later. With a
    // stored date of 100, a view dated 120 updates the row, while 100 and 90 leave it as it is and
    // skip the counter below.
    const isNewer = executeUpdate(
      db
        .insertInto('scoreViews')
        .values({ user: userId, score: scoreId, ...latestView })
        .onConflict((conflict) =>
          conflict.columns(['user', 'score']).doUpdateSet(latestView).where('scoreViews.date', '<', date),
        ),
    );
    // The app sends a view again if it hasn't received the response. Count it only once.
    if (!isNewer) continue;
    // The database does the addition, so no count that was read earlier can overwrite a newer one.
    // Two views of one score dated 10 and 20, sent in that order by a user with no stored view,
    // add 2.
    executeUpdate(
      db
        .updateTable('scores')
        .set((eb) => ({ views: eb('views', '+', 1) }))
        .where('id', '=', scoreId),
    );
  }
  return done(c);
});

scoreRoutes.post('/rating/score', (c) => {
  const { id: userId } = requireUser(c);
  const stars = c.var.params.requiredInteger('rating', 1, 5);
  const { id: scoreId } = findScore(c.var.params.id('id'), c.var);
  // A user has one rating per score. Rating again overwrites the stars, so a repeated request has
  // no further effect.
  executeUpdate(
    db
      .insertInto('scoreRatings')
      .values({ user: userId, score: scoreId, stars })
      .onConflict((conflict) => conflict.columns(['user', 'score']).doUpdateSet({ stars })),
  );
  return done(c);
});
