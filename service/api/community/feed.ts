import { type Asker, paged, router, signedIn } from '../../http/request';
import type { FeedEntry, User } from '../../records';
import { now } from '../../state/clock';
import { newId, state } from '../../state/state';
import { findUser, toComment, toScore, toUser, visibleScores } from '../objects';

export const feed = router();

type Subject = Pick<FeedEntry, 'score' | 'comment'>;

/** Puts an entry into somebody's feed. Nobody hears of own actions. */
export function tell(verb: FeedEntry['verb'], from: User, to: number, subject: Subject = {}) {
  if (from.id !== to) state.feed.set(newId('feed'), { verb, date: now(), from: from.id, to, ...subject });
}

/** The newest last. */
const feedOf = ({ id }: User): FeedEntry[] => state.feed.readAll([...state.feedOf(id)].sort((a, b) => a - b));

function itemsOf({ verb, from, score: id, comment, flaw }: FeedEntry, asker: Asker): object[] {
  if (flaw === 'no data') return [];
  const [found] = visibleScores(asker, id ? [id] : []);
  const score = found && flaw !== 'no score' ? toScore(found, asker) : undefined;
  const said = comment && state.comments.get(comment);
  if (verb === 30) return score ? [score] : [];
  const { id: userId, name, url, image } = toUser(findUser(from), asker);
  return [
    {
      ...(said && toComment(said, asker)),
      user: { id: userId, name, url, image },
      ...(score && { score: flaw === 'score without id' ? { ...score, id: undefined } : score }),
    },
  ];
}

feed.get('/user/feed/dashboard', (c) => {
  const user = signedIn(c);
  const verbs = c.var.params.list('verb_ids').map(Number);
  const entries = feedOf(user)
    .filter(({ verb }) => verbs.includes(verb))
    .reverse();
  const { items, _meta } = paged(c, entries);
  return c.json({
    feed: items.map((entry) => {
      const data = itemsOf(entry, c.var);
      return {
        verb: entry.verb,
        date: entry.date,
        count: data.length,
        user_id: entry.from,
        target_user_id: entry.to,
        data,
      };
    }),
    has_more_page: _meta.currentPage < _meta.pageCount,
  });
});

feed.get('/user/feed/notification-count', (c) => {
  const user = signedIn(c);
  const seen = c.var.params.number('date_last_see') ?? 0;
  return c.json({ notification_count: feedOf(user).filter(({ date }) => date > seen).length });
});
