/*
 * Answers the analytics requests of the app. The event routes check the form of what they receive
 * and then discard it, while the session and tracker routes return values made for each request.
 */
import { getCurrentTime } from '../../clock';
import { badParams } from '../../http/errorResponses';
import { parseJson } from '../../http/params';
import { createRouter } from '../../http/request';
import { settings } from '../../settings';
import { createSessionReply } from './experiments';

export const analyticsRoutes = createRouter();

analyticsRoutes.post('/analytics/event', (c) => {
  // The parsed value isn't used; the call is there to check the parameter.
  c.var.params.json('experiments');
  return c.json({});
});

analyticsRoutes.post('/analytics/session', (c) => c.json({ session: createSessionReply() }));

analyticsRoutes.get('/analytics/tracker', (c) => {
  // Without a signed-in user, the spread adds nothing and the reply has no attributes.
  const { user } = c.var;
  return c.json({
    time: getCurrentTime(),
    country: 'US',
    rt_analytics: settings.rt_analytics,
    ...(user && { attributes: { user_register_date: user.dateCreated } }),
  });
});

/** The body is JSON, although the request's header says that it's a form. */
analyticsRoutes.post('/analytics/rt', async (c) => {
  const events = parseJson(await c.req.text(), 'The list of events');
  if (!Array.isArray(events)) throw badParams('Send a list of events');
  return c.json({});
});
