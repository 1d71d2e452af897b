import { clock } from '../../clock';
import { readJson } from '../../http/params';
import { badParams } from '../../http/refusals';
import { router } from '../../http/request';
import { settings } from '../../settings';
import { newSession } from './experiments';

export const analytics = router();

analytics.post('/analytics/event', (c) => {
  c.var.params.json('experiments');
  return c.json({});
});

analytics.post('/analytics/session', (c) => c.json({ session: newSession() }));

analytics.get('/analytics/tracker', (c) => {
  const { user } = c.var;
  return c.json({
    time: clock(),
    country: 'US',
    rt_analytics: settings.rt_analytics,
    ...(user && { attributes: { user_register_date: user.dateCreated } }),
  });
});

/** The header says that this is a form, but it is JSON. */
analytics.post('/analytics/rt', async (c) => {
  const records = readJson(await c.req.text(), 'The list of events');
  if (!Array.isArray(records)) throw badParams('Send a list of events');
  return c.json({});
});
