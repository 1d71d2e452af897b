import { newIdBy } from '../../http/bounds';
import { badParams, forbidden, notFound } from '../../http/refusals';
import { type Call, paged, router, signedIn } from '../../http/request';
import type { ScoreSet } from '../../records';
import { state } from '../../state/state';
import { findScore, findUser, setsOf, toScore, toSet, visibleScores } from '../objects';

export const sets = router();

function findSet(c: Call): ScoreSet {
  const set = state.sets.get(c.var.params.id('set_id'));
  if (!set || (set.isPrivate && set.owner !== c.var.user?.id)) throw notFound('Set');
  return set;
}

/** The set to be changed, which only its owner may do. */
function ownSet(c: Call): ScoreSet {
  const user = signedIn(c);
  const set = findSet(c);
  if (set.owner !== user.id) throw forbidden();
  return set;
}

sets.get('/collection/sets', (c) => {
  const { items, _meta } = paged(c, setsOf(findUser(c.var.params.id('user_id')), c.var));
  return c.json({ items: items.map(toSet), _meta });
});

sets.get('/collection/set', (c) => {
  const set = findSet(c);
  const { items, _meta } = paged(c, visibleScores(c.var, set.scores));
  return c.json({ set: toSet(set), scores: { items: items.map((score) => toScore(score, c.var)), _meta } });
});

sets.post('/collection/set', (c) => {
  const { id: owner } = signedIn(c);
  const { params } = c.var;
  const title = params.text('title');
  if (!title) throw badParams('Give the set a title');
  const set = {
    id: newIdBy(owner),
    owner,
    title,
    description: params.text('description') ?? '',
    isPrivate: params.flag('is_private'),
    scores: [],
  };
  state.sets.set(set.id, set);
  return c.json(toSet(set));
});

/** What isn't sent is emptied, all but the title and the scores. */
sets.put('/collection/set', (c) => {
  const { params } = c.var;
  const set = ownSet(c);
  const order = params.list('scores').map(Number);
  set.title = params.text('title') ?? set.title;
  set.description = params.text('description') ?? '';
  set.isPrivate = params.flag('is_private');
  set.scores = [...order.filter((id) => set.scores.includes(id)), ...set.scores.filter((id) => !order.includes(id))];
  return c.json(toSet(set));
});

sets.delete('/collection/set', (c) => {
  state.sets.delete(ownSet(c).id);
  return c.json({});
});

sets.get('/score/sets', (c) => {
  const user = signedIn(c);
  const { id } = findScore(c.var.params.id('score_id'), c.var);
  const exists = setsOf(user, c.var).filter(({ scores }) => scores.includes(id));
  return c.json({ exists: exists.map((set) => set.id) });
});

/** A set of the user's own and the score to put in or take out. */
function namedPair(c: Call): { set: ScoreSet; id: number } {
  signedIn(c);
  c.var.params.needed('set_id');
  const { id } = findScore(c.var.params.id('score_id'), c.var);
  return { set: ownSet(c), id };
}

sets.post('/score/sets', (c) => {
  const { set, id } = namedPair(c);
  if (!set.scores.includes(id)) set.scores.push(id);
  return c.json({});
});

sets.delete('/score/sets', (c) => {
  const { set, id } = namedPair(c);
  set.scores = set.scores.filter((held) => held !== id);
  return c.json({});
});
