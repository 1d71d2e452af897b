import { catalogue } from '../../catalogue';
import { all, countOf, db, run } from '../../database/database';
import { done } from '../../http/idempotency';
import { Params } from '../../http/params';
import { notFound } from '../../http/refusals';
import { askerId, type Call, paged, router, signedIn } from '../../http/request';
import type { Hub } from '../../records';
import { toScore, visibleScores } from '../objects';
import { inSearchOrder } from './scoreOrder';

export const hubs = router();

const preferred = [1];

/** Clients put these in front of the list themselves. */
const inFront = [111, 538];

function findHub(id: number): Hub {
  const hub = catalogue.hubs.get(id);
  if (!hub) throw notFound('Hub');
  return hub;
}

const subscriptions = db.selectFrom('hubSubscriptions').select('hub');

const basics = ({ id, title, alias, icon }: Hub, c: Call) => ({
  id,
  title,
  alias,
  imageBase: `${c.var.origin}/files/hubs/${icon}`,
});

hubs.get('/hub/list', (c) =>
  c.json({
    hubs: [...catalogue.hubs.values()]
      .filter(({ id }) => !inFront.includes(id))
      .map((hub) => ({ ...basics(hub, c), visible: hub.visible, featured: preferred.includes(hub.id) })),
    preferred,
    subscribed: all(subscriptions.where('user', '=', askerId(c.var)).orderBy('id')).map(({ hub }) => hub),
  }),
);

hubs.get('/hub/info', (c) => {
  const hub = findHub(c.var.params.id('hub_id'));
  return c.json({
    hub: {
      ...basics(hub, c),
      stat: {
        scores_count: visibleScores(c.var, hub.scores).length,
        followers_count: hub.followers + countOf(subscriptions.where('hub', '=', hub.id)),
      },
    },
    preferred: preferred.includes(hub.id),
    subscribed: countOf(subscriptions.where('hub', '=', hub.id).where('user', '=', askerId(c.var))) > 0,
  });
});

hubs.get('/hub/scores', (c) => {
  const hub = findHub(c.var.params.id('hub_id'));
  const held = visibleScores(c.var, hub.scores);
  const { items, _meta } = paged(c, hub.isMixed ? held : inSearchOrder(held, 'view_count'));
  return c.json({ items: items.map((score) => toScore(score, c.var)), _meta });
});

/** Both carry the hub in the query, the POST too. */
const named = (c: Call) => findHub(new Params(c.var.query).id('hub_id')).id;

hubs.post('/subscription/hub', (c) => {
  const { id: user } = signedIn(c);
  run(
    db
      .insertInto('hubSubscriptions')
      .orIgnore()
      .values({ user, hub: named(c) }),
  );
  return done(c);
});

hubs.delete('/subscription/hub', (c) => {
  const { id: user } = signedIn(c);
  run(db.deleteFrom('hubSubscriptions').where('user', '=', user).where('hub', '=', named(c)));
  return done(c);
});
