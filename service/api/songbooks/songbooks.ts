/*
 * Serves the Songbooks tab: sections, search, details, favorites and ratings. Songbooks themselves
 * come from the catalog in memory, while views, ratings, favorites and recently opened ones are
 * rows in the database that refer to them by id. Replies combine the two, adding recorded views
 * and ratings to the numbers in the catalog. Rows can outlive a songbook, so lists built from them
 * pass through `findExistingSongbooks`. Requesting a songbook's details is what records a view.
 */
import { catalogueData } from '../../catalogueData';
import { queryRows, db, queryFirstRow, tryTransaction, executeUpdate } from '../../database/database';
import { notFound } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { type Viewer, getCurrentUserId, type Call, paginate, createRouter, requireUser } from '../../http/request';
import type { Songbook } from '../../records';
import { daysAgo } from '../../seed/dates';
import { toReviewReply, getVisibleScores } from '../objects';
import { addToggle } from '../toggles';
import { storeVisitorKey, getVisitorKey } from '../visitors';
import { sortSongbooks, searchSongbooks } from './songbookSearch';

export const songbookRoutes = createRouter();

/**
 * Limits a section in the overview of sections. The route for a single section pages through the
 * longer list.
 */
const MAX_SECTION_BOOKS = 20;
const MAX_RECENT_BOOKS = 20;

export function findSongbook(id: number): Songbook {
  const songbook = catalogueData.songbooks.get(id);
  if (!songbook) throw notFound('Songbook');
  return songbook;
}

/** Leaves out songbooks that are no longer in the catalog. */
const findExistingSongbooks = (rows: { songbook: number }[]) =>
  rows.flatMap(({ songbook }) => catalogueData.songbooks.get(songbook) ?? []);

/**
 * Latest first, so a caller that takes one row gets the newest review. The result is an unfinished
 * query, to which callers add conditions or a limit.
 */
export const selectReviews = (songbookId: number) =>
  db.selectFrom('reviews').selectAll().where('songbook', '=', songbookId).orderBy('id', 'desc');

/** Returns all songbooks with their current number of views. */
export function getAllSongbooks(): Songbook[] {
  // The database holds just the views added to the number in the catalog. A songbook with 100
  // there and 3 recorded has 103, and one without a row keeps its 100. The spread makes copies, so
  // the catalog itself isn't changed and the views aren't added twice.
  const rows = queryRows(db.selectFrom('songbookViews').selectAll());
  const viewsBySongbook = new Map(rows.map(({ songbook, views }) => [songbook, views]));
  return [...catalogueData.songbooks.values()].map((book) => ({
    ...book,
    views: book.views + (viewsBySongbook.get(book.id) ?? 0),
  }));
}

/** Selects the songbooks that a user or guest has opened, latest first. */
const selectOpenedSongbooks = (c: Call) =>
  db.selectFrom('openedSongbooks').where('visitor', '=', getVisitorKey(c)).orderBy('id', 'desc');

const toSongbookReply = ({ id, name, genre, topics, instruments }: Songbook, { origin }: Viewer) => ({
  id,
  name,
  image_cover_url: `${origin}/files/songbooks/${id}.svg`,
  genres: [genre],
  topics,
  instruments,
});

/** Sections of the Songbooks tab, by `uri`. */
const sections = new Map<string, { title: string; getBooks: (c: Call) => Songbook[] }>([
  [
    'recently-viewed',
    {
      title: 'Recently viewed',
      // The rows are already sorted with the latest first, and looking up the songbooks keeps that
      // order.
      getBooks: (c) => findExistingSongbooks(queryRows(selectOpenedSongbooks(c).select('songbook'))),
    },
  ],
  ['popular', { title: 'Popular', getBooks: () => getSortedBooks('popular').slice(0, 45) }],
  ['new', { title: 'New', getBooks: () => getSortedBooks('new').slice(0, 20) }],
  ['classics', { title: 'Classics', getBooks: () => [] }],
]);
/**
 * Can be declared after `sections`, because the functions there call it when a request arrives,
 * not while the map is being created.
 */
const getSortedBooks = (sortType: string) => sortSongbooks(getAllSongbooks(), sortType);

songbookRoutes.get('/ebook/section/list', (c) =>
  c.json(
    [...sections].map(([uri, { title, getBooks }]) => ({
      uri,
      title,
      data: getBooks(c)
        .slice(0, MAX_SECTION_BOOKS)
        .map((book) => toSongbookReply(book, c.var)),
    })),
  ),
);

songbookRoutes.get('/ebook/section/info', (c) => {
  const section = sections.get(c.var.params.required('uri'));
  if (!section) throw notFound('Section');
  return c.json({ data: paginate(c, section.getBooks(c)).items.map((book) => toSongbookReply(book, c.var)) });
});

// Paging comes after the search, so `total_count` and the filter counts cover all results.
songbookRoutes.get('/ebook/search', (c) => {
  const { results, ...rest } = searchSongbooks(getAllSongbooks(), c.var.params);
  return c.json({ ebooks: paginate(c, results).items.map((book) => toSongbookReply(book, c.var)), ...rest });
});

// Runs the same search but leaves out the songbooks, so the filter sheet can show counts for a
// selection without loading a page of results.
songbookRoutes.on('OPTIONS', '/ebook/search', (c) => {
  const { results: _, ...rest } = searchSongbooks(getAllSongbooks(), c.var.params);
  return c.json(rest);
});

/** Finds songbooks with similar topics, instruments and genre. The most similar come first. */
function findSimilarBooks(book: Songbook): Songbook[] {
  const tags = [...book.topics, ...book.instruments, book.genre];
  const getSimilarity = ({ topics, instruments, genre }: Songbook) => {
    const otherTags = [...topics, ...instruments, genre];
    // Twice the number of shared tags divided by the tags of both songbooks, from 0 for nothing in
    // common to 1 for equal tags. With 4 and 3 tags of which 2 are shared, it is 4 / 7, about
    // 0.57, which passes the threshold of 0.5 below. With 1 shared tag it is 2 / 7 and fails. The
    // genre is among the tags, so the divisor can't be 0.
    return (2 * otherTags.filter((name) => tags.includes(name)).length) / (tags.length + otherTags.length);
  };
  // The songbook is excluded by id, because these are copies and comparing objects would not
  // recognize it. Equal similarity is settled by views.
  return getAllSongbooks()
    .filter((other) => other.id !== book.id && getSimilarity(other) > 0.5)
    .sort((a, b) => getSimilarity(b) - getSimilarity(a) || b.views - a.views);
}

function toRatingReply({ id, ratingCounts }: Songbook, viewer: Viewer) {
  // Both queries below start from this one, which stays unchanged: one counts the rows for each
  // number of stars, the other looks for the viewer's own rating.
  const ratings = db.selectFrom('songbookRatings').where('songbook', '=', id);
  const rows = queryRows(ratings.groupBy('stars').select(['stars', ({ fn }) => fn.countAll<number>().as('count')]));
  // Index 0 stands for one star, hence `i + 1`. Star values without a row add 0 to the count in
  // the catalog.
  const currentCounts = ratingCounts.map((count, i) => count + (rows.find((row) => row.stars === i + 1)?.count ?? 0));
  const ownRating = queryFirstRow(ratings.select('stars').where('user', '=', getCurrentUserId(viewer)));
  const total = currentCounts.reduce((sum, count) => sum + count, 0);
  const ratingSum = currentCounts.reduce((points, count, i) => points + count * (i + 1), 0);
  // Multiplying by 10 before rounding and dividing afterwards keeps one decimal. One rating of 2
  // and one of 5 give a sum of 7, then 70 / 2 = 35, then 3.5. Without ratings, `total &&` returns
  // 0 and avoids dividing 0 by 0.
  return {
    rating_calculated: total && Math.round((10 * ratingSum) / total) / 10,
    max_rating: 5,
    rating_count: total,
    ratings: Object.fromEntries(currentCounts.map((count, i) => [i + 1, count])),
    user_rating: ownRating?.stars ?? 0,
  };
}

function recordView(c: Call, songbookId: number) {
  // Replacing deletes an existing row and inserts a new one with a new id. As the list is sorted
  // by id, a songbook opened again moves to the front instead of appearing twice.
  executeUpdate(
    db.replaceInto('openedSongbooks').values({ visitor: storeVisitorKey(getVisitorKey(c)), songbook: songbookId }),
  );
  // Deletes what lies beyond the visitor's latest 20. The offset skips the rows to keep, and
  // `limit(-1)` means no limit in SQLite, where an offset needs a limit before it. This has to
  // follow the insert, so that the new row counts among the 20.
  executeUpdate(
    db
      .deleteFrom('openedSongbooks')
      .where('id', 'in', selectOpenedSongbooks(c).select('id').limit(-1).offset(MAX_RECENT_BOOKS)),
  );
  // The first view creates the row with 1, and later ones add 1 to it.
  executeUpdate(
    db
      .insertInto('songbookViews')
      .values({ songbook: songbookId, views: 1 })
      .onConflict((conflict) => conflict.doUpdateSet(({ eb }) => ({ views: eb('songbookViews.views', '+', 1) }))),
  );
}

songbookRoutes.get('/ebook/info', (c) => {
  const book = findSongbook(c.var.params.id('id'));
  // With `lacksDetails`, several fields below are sent empty, even where the record holds a value.
  const { id, lacksDetails } = book;
  tryTransaction(() => recordView(c, id));
  const review = queryFirstRow(selectReviews(id).limit(1));
  return c.json({
    ...toSongbookReply(book, c.var),
    artist_or_composer: book.composer,
    web_url: `${c.var.origin}/static/songbooks/${id}`,
    description: book.description,
    chapters: lacksDetails ? [] : getVisibleScores(c.var, book.scores).map(({ title }) => title),
    length: lacksDetails ? 0 : book.pages,
    release_date: lacksDetails ? 0 : daysAgo(book.age),
    publisher: lacksDetails ? null : { name: book.publisher },
    isbn10: lacksDetails ? '' : book.isbn,
    is_favorite: Boolean(queryFirstRow(selectFavorites(getCurrentUserId(c.var)).where('songbook', '=', id))),
    comment: review ? toReviewReply(review, c.var) : null,
    similarEbooks: findSimilarBooks(book)
      .slice(0, 10)
      .map((other) => toSongbookReply(other, c.var)),
    rating: toRatingReply(book, c.var),
  });
});

songbookRoutes.get('/ebook/similar', (c) => {
  // Pages through the complete list, of which the details show the first 10.
  const { items } = paginate(c, findSimilarBooks(findSongbook(c.var.params.id('ebook_id'))));
  return c.json({ items: items.map((book) => toSongbookReply(book, c.var)) });
});

songbookRoutes.get('/ebook/url/full', (c) => {
  const { id } = findSongbook(c.var.params.id('ebook_id'));
  return c.json({ url: `${c.var.origin}/files/songbooks/${id}.html` });
});

const selectFavorites = (userId: number) =>
  db.selectFrom('favouriteSongbooks').select('songbook').where('user', '=', userId);

/** Returns the favorites that match the search as a single page, latest first. */
songbookRoutes.get('/ebook/favorite', (c) => {
  // Sorted by row id, so the songbook added last comes first.
  const favorites = findExistingSongbooks(queryRows(selectFavorites(requireUser(c).id).orderBy('id', 'desc')));
  const { results } = searchSongbooks(favorites, c.var.params);
  // The search returns its results in its own order, so they serve just to pick from `favorites`,
  // which keeps the latest first. `includes` compares objects, so this relies on the search
  // handing back the same objects. The page size is the number of favorites, which fits them all,
  // and at least 1 when there are none.
  const { items } = paginate(
    c,
    favorites.filter((book) => results.includes(book)),
    favorites.length || 1,
  );
  return c.json({ ebooks: items.map((book) => toSongbookReply(book, c.var)) });
});

// `requireUser` is evaluated first, so guests are refused before the songbook is looked up.
addToggle(songbookRoutes, '/ebook/favorite', (c) => [
  'favouriteSongbooks',
  { user: requireUser(c).id, songbook: findSongbook(c.var.params.id('id')).id },
]);

songbookRoutes.post('/rating/ebook', (c) => {
  const { id: userId } = requireUser(c);
  const stars = c.var.params.requiredInteger('rating', 1, 5);
  const { id: songbookId } = findSongbook(c.var.params.id('id'));
  // Replaces the user's earlier rating of this songbook. `toRatingReply` counts rows, so a second
  // row would count the same person twice.
  executeUpdate(db.replaceInto('songbookRatings').values({ user: userId, songbook: songbookId, stars }));
  return done(c);
});
