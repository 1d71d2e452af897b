/*
 * Tells a client which variation of each experiment it gets, and lets it choose others. The
 * settings supply the defaults, and the rows in variations, stored by guest key, override them for
 * one client. Session ids are random and not stored.
 */
import { createHash, randomUUID } from 'node:crypto';
import { queryRows, db, executeUpdate } from '../../database/database';
import { badParams } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { type Call, createRouter } from '../../http/request';
import { settings } from '../../settings';
import { getGuestKey, storeVisitorKey } from '../visitors';

export const experimentRoutes = createRouter();

export const createSessionReply = () => ({ id: randomUUID(), expire_duration: 600 });

/** Replaces an empty object with an empty list, as the API's format requires. */
const toMapReply = (entries: Record<string, unknown>) => (Object.keys(entries).length ? entries : []);

const experimentNames: Record<string, string> = {
  2516: 'Refreshed design',
  4876: 'Graded practice',
  4924: 'Feed from the tour quiz',
  5113: 'Native progress bar',
  5236: 'Practice mode',
  5248: 'Translated catalogues',
  5362: 'New tour',
};

/** Returns the variations that a client has chosen itself, by experiment id. */
function getSelectedVariations(c: Call): Record<string, number> {
  const rows = queryRows(db.selectFrom('variations').selectAll().where('visitor', '=', getGuestKey(c)));
  return Object.fromEntries(rows.map(({ experiment, variation }) => [experiment, variation]));
}

experimentRoutes.get('/ab/test', (c) => {
  // The order matters: the client's own choices come last and replace the defaults. Experiments
  // that only the client has chosen are added too.
  const variations = { ...settings.experiments, ...getSelectedVariations(c) };
  // Builds each map from the same ids, so that names and counts cover exactly the experiments in
  // the reply.
  const mapExperiments = (getValue: (id: string) => unknown) =>
    toMapReply(Object.fromEntries(Object.keys(variations).map((id) => [id, getValue(id)])));
  // The unified id is a hash of the client id, so it stays the same between requests. An
  // experiment without a name shows its id. The count is at least 2 and never below the current
  // variation: variation 1 gives 2, and variation 3 gives 3.
  return c.json({
    unified_id: createHash('sha256').update(c.var.clientId).digest('hex').slice(0, 32),
    experiments: toMapReply(variations),
    experiments_names: mapExperiments((id) => experimentNames[id] ?? id),
    experiments_variations_count: mapExperiments((id) => Math.max(2, variations[id]!)),
    experiments_files: [],
    closed_experiments: [],
    session: createSessionReply(),
  });
});

const MAX_SELECTED = 50;

experimentRoutes.post('/ab/test', (c) => {
  const { params } = c.var;
  const experimentId = params.requiredInteger('experiment_id', 1);
  const variation = params.requiredInteger('variation', 1);
  // The new choice is merged before counting, so a client with 50 choices can still change one of
  // them but can't add another.
  const selectedVariations = { ...getSelectedVariations(c), [experimentId]: variation };
  if (Object.keys(selectedVariations).length > MAX_SELECTED)
    throw badParams('You have chosen variations for too many experiments');
  const visitor = storeVisitorKey(getGuestKey(c));
  executeUpdate(db.replaceInto('variations').values({ visitor, experiment: experimentId, variation }));
  return done(c);
});
