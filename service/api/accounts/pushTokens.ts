import { router, signedIn } from '../../http/request';

export const pushTokens = router();

const LONGEST = 4096;
/** The devices that a user has signed in on lately. */
const MOST = 10;

function keep(tokens: Set<string>, token: string) {
  tokens.delete(token);
  tokens.add(token);
  for (const old of [...tokens].slice(0, -MOST)) tokens.delete(old);
}

pushTokens.post('/user/feed/mobpush/subscribe', (c) => {
  keep(signedIn(c).pushTokens, c.var.params.needed('push_token', LONGEST));
  return c.json({});
});

pushTokens.put('/user/feed/mobpush/subscribe', (c) => {
  const { pushTokens: own } = signedIn(c);
  const { params } = c.var;
  const [old, fresh] = [params.needed('old_push_token', LONGEST), params.needed('new_push_token', LONGEST)];
  own.delete(old);
  keep(own, fresh);
  return c.json({});
});

pushTokens.post('/notification/push-token', (c) => {
  c.var.params.needed('push_token');
  return c.json({});
});
