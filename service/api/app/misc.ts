/*
 * Handles requests whose content isn't kept. Each POST handler checks its required fields, the
 * attributes route requires a signed-in user, and the replies are empty objects apart from the
 * statistics, which are two constant numbers.
 */
import { createRouter, requireUser } from '../../http/request';

/** Small requests that the app sends and never reads back. */
export const miscRoutes = createRouter();

miscRoutes.get('/statistic/statistic', (c) => c.json({ scores_new: 301_204, scores_official: 45_120 }));

miscRoutes.post('/components/questionnaire', (c) => {
  c.var.params.needed('questionnaire');
  c.var.params.json('data');
  return c.json({});
});

miscRoutes.post('/user/feedback', (c) => {
  c.var.params.needed('message');
  return c.json({});
});

miscRoutes.put('/user/attributes', (c) => {
  requireUser(c);
  return c.json({});
});

miscRoutes.post('/app/link/appsflyer', (c) => {
  c.var.params.needed('appsflyer_id');
  return c.json({});
});
