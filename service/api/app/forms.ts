/*
 * Answers requests with a fixed reply after checking the fields they must contain. Nothing is
 * stored, so a handler's only effect is to reject a request that lacks a field or, for the
 * attributes, a signed-in user.
 */
import { router, signedIn } from '../../http/request';

/** Small requests that the app sends and never reads back. */
export const forms = router();

forms.get('/statistic/statistic', (c) => c.json({ scores_new: 301_204, scores_official: 45_120 }));

forms.post('/components/questionnaire', (c) => {
  c.var.params.needed('questionnaire');
  c.var.params.json('data');
  return c.json({});
});

forms.post('/user/feedback', (c) => {
  c.var.params.needed('message');
  return c.json({});
});

forms.put('/user/attributes', (c) => {
  signedIn(c);
  return c.json({});
});

forms.post('/app/link/appsflyer', (c) => {
  c.var.params.needed('appsflyer_id');
  return c.json({});
});
