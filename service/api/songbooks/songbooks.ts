import { notFound } from '../../http/refusals';
import { type Asker, type Call, paged, router, signedIn, visitor } from '../../http/request';
import type { Review, Songbook } from '../../records';
import { daysAgo } from '../../seed/dates';
import { keepVisitor } from '../../state/guests';
import { state } from '../../state/state';
import { toReview } from '../objects';
import { inBookOrder, searchSongbooks } from './songbookSearch';

export const songbooks = router();

const LONGEST_ROW = 20;
const LONGEST_MEMORY = 20;

export function findSongbook(id: number): Songbook {
  const songbook = state.songbooks.get(id);
  if (!songbook) throw notFound('Songbook');
  return songbook;
}

/** The newest first. */
export const reviewsOf = ({ id }: Songbook): Review[] =>
  state.reviews.readAll(state.reviewsOfSongbook(id)).sort((a, b) => b.id - a.id);

const toListed = ({ id, name, genre, topics, instruments }: Songbook, { origin }: Asker) => ({
  id,
  name,
  image_cover_url: `${origin}/files/songbooks/${id}.svg`,
  genres: [genre],
  topics,
  instruments,
});

/** By the names of their addresses. */
const sections = new Map<string, { title: string; booksFor: (c: Call) => Songbook[] }>([
  [
    'recently-viewed',
    { title: 'Recently viewed', booksFor: (c) => (state.openedSongbooks.get(visitor(c)) ?? []).map(findSongbook) },
  ],
  ['popular', { title: 'Popular', booksFor: () => all('popular').slice(0, 45) }],
  ['new', { title: 'New', booksFor: () => all('new').slice(0, 20) }],
  ['classics', { title: 'Classics', booksFor: () => [] }],
]);
const all = (sort: string) => inBookOrder([...state.songbooks.values()], sort);

songbooks.get('/ebook/section/list', (c) =>
  c.json(
    [...sections].map(([uri, { title, booksFor }]) => ({
      uri,
      title,
      data: booksFor(c)
        .slice(0, LONGEST_ROW)
        .map((book) => toListed(book, c.var)),
    })),
  ),
);

songbooks.get('/ebook/section/info', (c) => {
  const section = sections.get(c.var.params.needed('uri'));
  if (!section) throw notFound('Section');
  return c.json({ data: paged(c, section.booksFor(c)).items.map((book) => toListed(book, c.var)) });
});

songbooks.get('/ebook/search', (c) => {
  const { found, ...model } = searchSongbooks([...state.songbooks.values()], c.var.params);
  return c.json({ ebooks: paged(c, found).items.map((book) => toListed(book, c.var)), ...model });
});

songbooks.on('OPTIONS', '/ebook/search', (c) => {
  const { found: _, ...model } = searchSongbooks([...state.songbooks.values()], c.var.params);
  return c.json(model);
});

/** Those that share most with it. */
function similarTo(book: Songbook): Songbook[] {
  const own = [...book.topics, ...book.instruments, book.genre];
  const shared = ({ topics, instruments, genre }: Songbook) => {
    const others = [...topics, ...instruments, genre];
    return (2 * others.filter((name) => own.includes(name)).length) / (own.length + others.length);
  };
  return [...state.songbooks.values()]
    .filter((other) => other !== book && shared(other) > 0.5)
    .sort((a, b) => shared(b) - shared(a) || b.views - a.views);
}

function toRating({ stars, ratings }: Songbook, { user }: Asker) {
  const counts = stars.map((count, i) => count + [...ratings.values()].filter((rating) => rating === i + 1).length);
  const total = counts.reduce((sum, count) => sum + count, 0);
  const sum = counts.reduce((points, count, i) => points + count * (i + 1), 0);
  return {
    rating_calculated: total && Math.round((10 * sum) / total) / 10,
    max_rating: 5,
    rating_count: total,
    ratings: Object.fromEntries(counts.map((count, i) => [i + 1, count])),
    user_rating: (user && ratings.get(user.id)) ?? 0,
  };
}

songbooks.get('/ebook/info', (c) => {
  const book = findSongbook(c.var.params.id('id'));
  const { id, isBare } = book;
  const opened = state.openedSongbooks.get(visitor(c)) ?? [];
  const latest = [id, ...opened.filter((other) => other !== id)].slice(0, LONGEST_MEMORY);
  keepVisitor(state.openedSongbooks, visitor(c), latest);
  book.views++;
  const [review] = reviewsOf(book);
  return c.json({
    ...toListed(book, c.var),
    artist_or_composer: book.composer,
    web_url: `${c.var.origin}/static/songbooks/${id}`,
    description: book.description,
    chapters: isBare ? [] : book.scores.flatMap((score) => state.scores.get(score)?.title ?? []),
    length: isBare ? 0 : book.pages,
    release_date: isBare ? 0 : daysAgo(book.age),
    publisher: isBare ? null : { name: book.publisher },
    isbn10: isBare ? '' : book.isbn,
    is_favorite: c.var.user?.favouriteSongbooks.has(id) ?? false,
    comment: review ? toReview(review, c.var) : null,
    similarEbooks: similarTo(book)
      .slice(0, 10)
      .map((other) => toListed(other, c.var)),
    rating: toRating(book, c.var),
  });
});

songbooks.get('/ebook/similar', (c) => {
  const { items } = paged(c, similarTo(findSongbook(c.var.params.id('ebook_id'))));
  return c.json({ items: items.map((book) => toListed(book, c.var)) });
});

songbooks.get('/ebook/url/full', (c) => {
  const { id } = findSongbook(c.var.params.id('ebook_id'));
  return c.json({ url: `${c.var.origin}/files/songbooks/${id}.html` });
});

/** All at once, the latest first. */
songbooks.get('/ebook/favorite', (c) => {
  const kept = [...signedIn(c).favouriteSongbooks].reverse().map(findSongbook);
  const { found } = searchSongbooks(kept, c.var.params);
  const { items } = paged(
    c,
    kept.filter((book) => found.includes(book)),
    kept.length || 1,
  );
  return c.json({ ebooks: items.map((book) => toListed(book, c.var)) });
});

songbooks.post('/ebook/favorite', (c) => {
  signedIn(c).favouriteSongbooks.add(findSongbook(c.var.params.id('id')).id);
  return c.json({});
});

songbooks.delete('/ebook/favorite', (c) => {
  signedIn(c).favouriteSongbooks.delete(findSongbook(c.var.params.id('id')).id);
  return c.json({});
});

songbooks.post('/rating/ebook', (c) => {
  const user = signedIn(c);
  const stars = c.var.params.neededWhole('rating', 1, 5);
  findSongbook(c.var.params.id('id')).ratings.set(user.id, stars);
  return c.json({});
});
