/*
 * Accepts requests and replies without storing anything. The handlers still read their required
 * parameters, and some require a user, so that incomplete or anonymous requests fail instead of
 * appearing to succeed. The values that are read are dropped, and only the statistics route
 * returns data, which is constant.
 */
import { createRouter, requireUser } from '../../http/request';

/** Small endpoints that store nothing. */
export const stubRoutes = createRouter();

stubRoutes.get('/statistic/statistic', (c) => c.json({ scores_new: 301_204, scores_official: 45_120 }));

stubRoutes.post('/components/questionnaire', (c) => {
  c.var.params.required('questionnaire');
  c.var.params.json('data');
  return c.json({});
});

stubRoutes.post('/user/feedback', (c) => {
  c.var.params.required('message');
  return c.json({});
});

stubRoutes.put('/user/attributes', (c) => {
  requireUser(c);
  return c.json({});
});

stubRoutes.post('/notification/push-token', (c) => {
  c.var.params.required('push_token');
  return c.json({});
});

// The user is checked before the parameters, so a request that lacks both fails because of the
// user.
stubRoutes.post('/user/feed/mobpush/subscribe', (c) => {
  requireUser(c);
  c.var.params.required('push_token');
  return c.json({});
});

stubRoutes.put('/user/feed/mobpush/subscribe', (c) => {
  requireUser(c);
  c.var.params.required('old_push_token');
  c.var.params.required('new_push_token');
  return c.json({});
});

stubRoutes.post('/app/link/appsflyer', (c) => {
  c.var.params.required('appsflyer_id');
  return c.json({});
});
