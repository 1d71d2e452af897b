import { router, signedIn } from '../../http/request';

export const pushTokens = router();

pushTokens.post('/user/feed/mobpush/subscribe', (c) => {
  signedIn(c).pushTokens.add(c.var.params.needed('push_token'));
  return c.json({});
});

pushTokens.put('/user/feed/mobpush/subscribe', (c) => {
  const { pushTokens: own } = signedIn(c);
  const { params } = c.var;
  const [old, fresh] = [params.needed('old_push_token'), params.needed('new_push_token')];
  own.delete(old);
  own.add(fresh);
  return c.json({});
});

pushTokens.post('/notification/push-token', (c) => {
  c.var.params.needed('push_token');
  return c.json({});
});
