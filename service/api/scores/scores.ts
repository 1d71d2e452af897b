import { toNumber } from '../../http/params';
import { badParams, Refusal } from '../../http/refusals';
import { paged, router, signedIn } from '../../http/request';
import { now } from '../../state/clock';
import { findScore, revision, scoreUrl, toScore, visibleScores } from '../objects';
import { fileNameOf } from '../scoreFileNames';
import { search } from './scoreSearch';

export const scores = router();

scores.get('/score/search', (c) => {
  const { scores: found, filters } = search(visibleScores(c.var), c.var.params);
  const { items, _meta } = paged(c, found);
  return c.json({ scores: items.map((score) => toScore(score, c.var)), total_count: _meta.totalCount, filters });
});

scores.get('/score/info', (c) => {
  const score = findScore(c.var.params.id('id'), c.var);
  if (score.isBlocked) throw new Refusal(403, 'This score is not available in your country', 'score.country_blocked');
  const file = (ending: string) => `${c.var.origin}/files/scores/${fileNameOf(score)}-${revision}.${ending}`;
  return c.json({
    ...toScore(score, c.var),
    score_type: score.publisher ? 'official' : 'regular',
    urls: { vlpz: file('vlpz'), mid: file('mid'), mp3: file('mp3'), ...(score.isPdf && { pdf: file('pdf') }) },
  });
});

scores.get('/score/share', (c) => c.json({ url: scoreUrl(findScore(c.var.params.id('score_id'), c.var), c.var) }));

scores.get('/score/view', (c) => {
  const { views } = signedIn(c);
  const latestFirst = [...views].sort(([, a], [, b]) => b.date - a.date).map(([id]) => id);
  const { items } = paged(c, visibleScores(c.var, latestFirst));
  return c.json(
    items.map((score) => {
      const { date, timeSpent } = views.get(score.id)!;
      return { score: toScore(score, c.var), billing: null, date_updated: date, time_spent: timeSpent };
    }),
  );
});

type View = { score_id: unknown; time_spent?: unknown; date_updated?: unknown };
const isView = (view: unknown): view is View => typeof view === 'object' && view !== null && 'score_id' in view;

scores.post('/score/view', (c) => {
  const { views } = signedIn(c);
  const events = c.var.params.json('events');
  if (!Array.isArray(events) || !events.every(isView)) throw badParams('Send a list of views');
  // All are looked up first, so that a refused list leaves no trace.
  const seen = events.map((view) => ({ view, score: findScore(toNumber(view.score_id), c.var) }));
  for (const { view, score } of seen) {
    score.views++;
    views.set(score.id, { date: toNumber(view.date_updated) || now(), timeSpent: toNumber(view.time_spent) || 0 });
  }
  return c.json({});
});

scores.post('/rating/score', (c) => {
  const user = signedIn(c);
  const stars = c.var.params.neededWhole('rating', 1, 5);
  findScore(c.var.params.id('id'), c.var).ratings.set(user.id, stars);
  return c.json({});
});
