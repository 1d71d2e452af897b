import { checkPace } from '../../http/bounds';
import { paged, router, signedIn } from '../../http/request';
import { now } from '../../state/clock';
import { tell } from '../community/feed';
import { findScore, toScore, visibleScores } from '../objects';
import { inListOrder } from './scoreOrder';

export const favourites = router();

favourites.get('/collection/favorites', (c) => {
  const { id } = signedIn(c);
  const kept = visibleScores(c.var).filter(({ keptBy }) => keptBy.has(id));
  const sort = c.var.params.text('sort') ?? 'date_added_desc';
  const { items, _meta } = paged(
    c,
    inListOrder(kept, sort, ({ keptBy }) => keptBy.get(id)!),
  );
  return c.json({
    items: items.map((score) => ({ score: toScore(score, c.var), date_created: score.keptBy.get(id) })),
    _meta,
  });
});

favourites.post('/collection/favorites', (c) => {
  const user = signedIn(c);
  const score = findScore(c.var.params.id('score_id'), c.var);
  if (!score.keptBy.has(user.id)) {
    checkPace(user.id);
    score.keptBy.set(user.id, now());
    tell(22, user, score.author, { score: score.id });
  }
  return c.json({});
});

favourites.delete('/collection/favorites', (c) => {
  const user = signedIn(c);
  findScore(c.var.params.id('score_id'), c.var).keptBy.delete(user.id);
  return c.json({});
});
