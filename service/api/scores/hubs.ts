/*
 * Serves hubs, which are catalogue entries with a list of score ids, and lets users subscribe to
 * them. The hubs themselves are fixed data, while subscriptions are rows in the database, so
 * replies combine both. Scores pass through `getVisibleScores`, which keeps private ones of other
 * users out of the lists and counts.
 */
import { catalogueData } from '../../catalogueData';
import { queryRows, countRows, db } from '../../database/database';
import { notFound } from '../../http/errorResponses';
import { Params } from '../../http/params';
import { getCurrentUserId, type Call, paginate, createRouter, requireUser } from '../../http/request';
import type { Hub } from '../../records';
import { toScoreReply, getVisibleScores } from '../objects';
import { addToggle } from '../toggles';
import { sortScoresForSearch } from './scoreOrder';

export const hubRoutes = createRouter();

/**
 * Sent as `preferred`, and also the source of each hub's `featured` flag, so the two can't
 * disagree.
 */
const preferredIds = [1];

/** Ids of hubs that clients add to the start of the list themselves. */
const clientHubIds = [111, 538];

function findHub(id: number): Hub {
  const hub = catalogueData.hubs.get(id);
  if (!hub) throw notFound('Hub');
  return hub;
}

/**
 * A shared start for the queries below. Kysely's builders are immutable, so each `where` returns a
 * new query and leaves this one as it is.
 */
const subscriptions = db.selectFrom('hubSubscriptions').select('hub');

const toHubReply = ({ id, title, alias, icon }: Hub, c: Call) => ({
  id,
  title,
  alias,
  imageBase: `${c.var.origin}/files/hubs/${icon}`,
});

hubRoutes.get('/hub/list', (c) =>
  c.json({
    hubs: [...catalogueData.hubs.values()]
      .filter(({ id }) => !clientHubIds.includes(id))
      .map((hub) => ({ ...toHubReply(hub, c), visible: hub.visible, featured: preferredIds.includes(hub.id) })),
    preferred: preferredIds,
    subscribed: queryRows(subscriptions.where('user', '=', getCurrentUserId(c.var)).orderBy('id')).map(
      ({ hub }) => hub,
    ),
  }),
);

hubRoutes.get('/hub/info', (c) => {
  const hub = findHub(c.var.params.id('hub_id'));
  // The follower count adds the subscriptions to the catalogue's base number: 200 followers and 3
  // rows give 203.
  return c.json({
    hub: {
      ...toHubReply(hub, c),
      stat: {
        scores_count: getVisibleScores(c.var, hub.scores).length,
        followers_count: hub.followers + countRows(subscriptions.where('hub', '=', hub.id)),
      },
    },
    preferred: preferredIds.includes(hub.id),
    subscribed: countRows(subscriptions.where('hub', '=', hub.id).where('user', '=', getCurrentUserId(c.var))) > 0,
  });
});

hubRoutes.get('/hub/scores', (c) => {
  const hub = findHub(c.var.params.id('hub_id'));
  const hubScores = getVisibleScores(c.var, hub.scores);
  // `getVisibleScores` returns the order of `hub.scores`, so a hub with `keepsOrder` shows its
  // scores as the catalogue lists them. Others start with the most viewed.
  const { items, _meta } = paginate(c, hub.keepsOrder ? hubScores : sortScoresForSearch(hubScores, 'view_count'));
  return c.json({ items: items.map((score) => toScoreReply(score, c.var)), _meta });
});

// `findHub` runs before the values are returned, so an unknown hub can't get a subscription.
addToggle(hubRoutes, '/subscription/hub', (c) => [
  'hubSubscriptions',
  // The hub is in the query, even for a POST.
  { user: requireUser(c).id, hub: findHub(new Params(c.var.query).id('hub_id')).id },
]);
