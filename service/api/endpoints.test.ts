/*
 * Checks the HTTP API against one table of requests, where a row holds a call, its valid fields
 * and the reply expected when user 1 sends it. The matchers at the top describe reply shapes, and
 * the table combines them with exact values that depend on the starting data. Every test begins
 * with a reset and a new token, so a row never sees what another row wrote. Optional properties of
 * a row decide which further tests it joins: guests, missing fields, other users' objects and
 * paging. The tests for repeated requests and for a read-only disk compare snapshots of the tables
 * from before and after a request.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { apiRoutes } from '.';
import { queryRows, db } from '../database/database';
import { type Tables, tables } from '../database/schema';
import { callTestControl, database, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

/**
 * These matchers check only the type. They reject null and a missing value, so a nullable field
 * needs a matcher of its own.
 */
const number = expect.any(Number);
const text = expect.any(String);
const flag = expect.any(Boolean);
/**
 * Accepts an empty array too, and says nothing about the entries.
 */
const list = expect.any(Array);
/**
 * The key must still be present: undefined is neither null nor a string, so a reply that drops the
 * field fails.
 */
const textOrNull = expect.toSatisfy((value) => value === null || typeof value === 'string');

/**
 * Compared as a plain object, so a reply with an additional field fails as well as one with a
 * field missing. A field added to the user in the API has to be added here, and this shape is
 * nested in scores, comments and reviews.
 */
const user = {
  id: number,
  name: text,
  first_name: text,
  last_name: text,
  avatar_url: textOrNull,
  image: textOrNull,
  url: text,
  cover_url: textOrNull,
  is_following: flag,
  followers_count: number,
  following_count: number,
  set_count: number,
  ebook_count: number,
  date_created: number,
};
/**
 * Kept as a plain object apart from `score`, because the row for 'GET /score/info' spreads it and
 * adds `urls`. A `user_rating` of 0 fails: an unrated score must have null. The duration needs two
 * digits for the seconds, so "3:07" passes and "3:7" doesn't.
 */
const scoreFields = {
  id: number,
  title: text,
  parts: number,
  url: expect.stringMatching(/^http:\/\/localhost\/user\/\d+\/scores\/\d+$/),
  date_updated: number,
  user,
  rating: { rating: number, count: number, user_rating: expect.toSatisfy((stars) => stars === null || stars > 0) },
  thumbnails: { small: text, large: text },
  duration: expect.stringMatching(/^\d+:\d\d$/),
  is_private: number,
};
/**
 * Allows additional fields at the top level only. The nested `user`, `rating` and `thumbnails` are
 * still compared exactly.
 */
const score = expect.objectContaining(scoreFields);
/**
 * Passes if at least one entry matches, so an empty list fails, but other entries of a different
 * shape go unnoticed. `someCourses` and `someSongbooks` work the same way.
 */
const someScores = expect.arrayContaining([score]);
const comment = {
  id: number,
  thread: text,
  body: text,
  date_created: number,
  score_id: number,
  likes_count: number,
  user,
};
/**
 * Rows override single fields by spreading, such as `{ ...set, title: 'New' }`, to check that the
 * reply carries the value that was sent.
 */
const set = { id: number, title: text, description: text, is_private: number };
/**
 * Describes the first page with 20 entries per page, so it fits only requests that send neither
 * `page` nor `per-page`. The paging test sends both and reads the headers instead.
 */
const meta = { currentPage: 1, pageCount: number, perPage: 20, totalCount: number };
/**
 * Shared by the rows that sign a user in. They narrow it where the outcome is known, for example
 * `is_new_user: true` after a registration or `user_id: 4` for the Google account.
 */
const session = {
  token: text,
  refresh_token: text,
  user_id: number,
  username: text,
  email: text,
  avatar: textOrNull,
  is_active: true,
  tracking_id: text,
  is_new_user: flag,
};
const course = {
  id: number,
  tracking_id: number,
  name: text,
  level: number,
  duration: number,
  lesson_count: number,
  preview_link: text,
};
/**
 * The details of a course come without `preview_link`. Since `text` rejects a missing value, the
 * field has to be taken out of the shape rather than left unset. The unused variable `_` only
 * serves to drop it.
 */
const { preview_link: _, ...courseDetails } = course;
const someCourses = expect.arrayContaining([course]);
/**
 * `sort` and `level` are compared with their order and number of entries. The level ids are
 * strings that count from 1, so 'Beginner' has "1" and 'All levels' has "4". For `instrument` and
 * `topics`, one entry of the right shape is enough.
 */
const courseFilters = {
  sort: ['Relevance', 'View count', 'Rating', 'Upload date'].map((name) => ({ name, type: text })),
  level: ['Beginner', 'Intermediate', 'Advanced', 'All levels'].map((name, i) => ({ id: String(i + 1), name })),
  instrument: expect.arrayContaining([{ id: text, name: text }]),
  topics: expect.arrayContaining([{ key_word: text, name: text }]),
};
/**
 * Differs from `comment` in having a `parent_id`, which is a number in the reply even though the
 * request sends it as the string "0".
 */
const courseComment = { id: number, parent_id: number, body: text, date_created: number, user };
const songbook = { id: number, name: text, image_cover_url: text, genres: list, topics: list, instruments: list };
const someSongbooks = expect.arrayContaining([songbook]);
/**
 * `selected` is false throughout because the rows that use this shape send no filters.
 */
const choice = { id: number, name: text, count: number, key_word: text, selected: false };
/**
 * `Array(7).fill(choice)` demands exactly seven entries, whereas `arrayContaining` accepts any
 * number from one up. Both 'GET /ebook/search' and 'OPTIONS /ebook/search' use this model, and the
 * former adds the list of songbooks. The total of 60 covers all results and not the 20 on the
 * page.
 */
const songbookModel = {
  filters: {
    quick: expect.arrayContaining([choice]),
    instrument: Array(7).fill(choice),
    genre: Array(3).fill(choice),
    sort: expect.arrayContaining([{ type: text, name: text, selected: false }]),
  },
  filter_types: { quick: 'button', instrument: 'multiple', genre: 'multiple', sort: 'singular' },
  total_count: 60,
};
const review = { id: number, body: text, date_created: number, likes_count: number, is_liked: flag, user };
/**
 * Matches only an object without fields, so an endpoint that starts to return something fails its
 * row.
 */
const empty = {};

/**
 * Encodes a profile as JSON in base64url, which gives a token that is safe to use in URLs and
 * needs no request to a real provider.
 */
const createProviderToken = (profile: object) => Buffer.from(JSON.stringify(profile)).toString('base64url');
/**
 * The id "g-4" belongs to user 4 in the starting data, which is why the row for 'POST /auth/oauth'
 * expects `user_id: 4` and not a new user.
 */
const carlaCredentials = { provider: 'google', access_token: createProviderToken({ id: 'g-4' }) };

/**
 * Describes one endpoint for all the table tests. `call`, `fields` and `reply` are enough for the
 * general tests, and each optional property below them either adds the row to a further test or
 * changes what that test expects. Leaving one out therefore removes checks without any failure.
 */
type Row = {
  /**
   * The method, one space and the path, exactly as the route is registered, since the completeness
   * test compares the strings. It also appears in the test titles.
   */
  call: string;
  /** Fields of a valid request. If anna sends it, the response is `reply`. */
  fields?: Fields;
  /**
   * Compared with `toEqual`, so it can mix exact values and matchers at any depth.
   */
  reply: unknown;
  /** Whether guests get a 403. */
  signedIn?: true;
  /** Required fields with the id of an object. */
  requiredIds?: string[];
  /** Other required fields. */
  requiredFields?: string[];
  /** Fields that name another user's object, which anna can't change. */
  foreignFields?: Fields;
  /** Path of the paged list in the reply, or "" if the reply is the list. The list needs at least two entries. */
  listPath?: string;
};

/**
 * Ids and exact counts, such as the 45 scores of hub 1, come from the data after a reset, so a
 * change to that data needs a change here. Fields must also suit that state: a row that deletes
 * something names an object that exists and belongs to user 1, while `foreignFields` names one
 * that doesn't. Pairs of calls with the same fields and reply, such as adding and removing a like,
 * are produced from one entry with `map`.
 */
const rows: Row[] = [
  {
    call: 'GET /common/hello',
    reply: {
      timestamp: number,
      consentScreenType: null,
      serviceSettings: {
        externalServices: {
          mobile: {
            'auth.google': true,
            'auth.apple': true,
            'auth.facebook': true,
            'auth.consent': false,
            'test.analytics': false,
          },
        },
      },
    },
  },
  { call: 'GET /auth/capcha', reply: { is_required: 0, domain: text, public_key: text } },
  {
    call: 'PUT /auth/login',
    fields: { field: 'ben', password: 'practice-1' },
    reply: session,
    requiredFields: ['field', 'password'],
  },
  {
    call: 'POST /auth/login',
    fields: { username: 'newcomer', email: 'new@example.test', password: 'secret' },
    reply: { ...session, is_new_user: true },
    requiredFields: ['username', 'email', 'password'],
  },
  {
    call: 'POST /auth/oauth',
    fields: carlaCredentials,
    reply: { ...session, user_id: 4 },
    requiredFields: ['provider', 'access_token'],
  },
  {
    call: 'POST /auth/oauth-user-check',
    fields: carlaCredentials,
    reply: empty,
    requiredFields: ['provider', 'access_token'],
  },
  { call: 'GET /auth/email-check', fields: { email: 'Anna@Example.test' }, reply: empty, requiredFields: ['email'] },
  { call: 'GET /auth/username-check', fields: { username: 'ANNA' }, reply: empty, requiredFields: ['username'] },
  { call: 'DELETE /user/me', reply: empty, signedIn: true },
  {
    call: 'POST /user/feed/mobpush/subscribe',
    fields: { push_token: 'a' },
    reply: empty,
    signedIn: true,
    requiredFields: ['push_token'],
  },
  {
    call: 'PUT /user/feed/mobpush/subscribe',
    fields: { old_push_token: 'a', new_push_token: 'b' },
    reply: empty,
    signedIn: true,
    requiredFields: ['old_push_token', 'new_push_token'],
  },
  { call: 'POST /notification/push-token', fields: { push_token: 'a' }, reply: empty, requiredFields: ['push_token'] },

  {
    call: 'GET /ab/test',
    reply: {
      unified_id: text,
      experiments: { 5236: 1, 4876: 2, 4924: 1, 2516: 2, 5362: 2, 5113: 1, 5248: 1 },
      experiments_names: expect.objectContaining({ 5236: text }),
      experiments_variations_count: expect.objectContaining({ 5236: number }),
      experiments_files: [],
      closed_experiments: [],
      session: { id: text, expire_duration: 600 },
    },
  },
  {
    call: 'POST /ab/test',
    fields: { experiment_id: 5236, variation: 2 },
    reply: empty,
    requiredFields: ['experiment_id', 'variation'],
  },
  {
    call: 'POST /analytics/event',
    fields: { event_action: 'a', event_category: 'b', experiments: '{"5236":1}' },
    reply: empty,
    requiredFields: ['experiments'],
  },
  { call: 'POST /analytics/session', reply: { session: { id: text, expire_duration: 600 } } },
  {
    call: 'GET /analytics/tracker',
    reply: {
      time: expect.toSatisfy((time) => time > 1e12),
      country: 'US',
      rt_analytics: expect.objectContaining({ enabled: true, buffer_size: 20, buffer_interval: 40 }),
      attributes: { user_register_date: number },
    },
  },
  { call: 'PUT /user/attributes', fields: { user_language: 'en' }, reply: empty, signedIn: true },
  { call: 'POST /app/link/appsflyer', fields: { appsflyer_id: 'a' }, reply: empty, requiredFields: ['appsflyer_id'] },

  {
    call: 'GET /score/search',
    reply: {
      scores: someScores,
      total_count: number,
      filters: {
        parts: null,
        parts_min: 1,
        parts_max: 12,
        instrument: list,
        genres: list,
        complexity: list,
        instrumentation: list,
        type: list,
        recording_type: list,
        musicxml_instruments: list,
      },
    },
    listPath: 'scores',
  },
  {
    call: 'GET /score/info',
    fields: { id: 1001, usage: 'online' },
    reply: expect.objectContaining({ ...scoreFields, urls: { vlpz: text, mid: text, mp3: text } }),
    requiredIds: ['id'],
  },
  {
    call: 'GET /score/share',
    fields: { score_id: 1001 },
    reply: { url: 'http://localhost/user/2/scores/1001' },
    requiredIds: ['score_id'],
  },
  {
    call: 'GET /score/view',
    reply: expect.arrayContaining([{ score, billing: null, date_updated: number, time_spent: number }]),
    signedIn: true,
    listPath: '',
  },
  {
    call: 'POST /score/view',
    fields: { events: '[{"score_id":1001,"time_spent":5}]' },
    reply: empty,
    signedIn: true,
    requiredFields: ['events'],
  },
  {
    call: 'GET /collection/favorites',
    reply: { items: expect.arrayContaining([{ score, date_created: number }]), _meta: meta },
    signedIn: true,
    listPath: 'items',
  },
  {
    call: 'POST /collection/favorites',
    fields: { score_id: 1001 },
    reply: empty,
    signedIn: true,
    requiredIds: ['score_id'],
  },
  {
    call: 'DELETE /collection/favorites',
    fields: { score_id: 1001 },
    reply: empty,
    signedIn: true,
    requiredIds: ['score_id'],
  },
  {
    call: 'GET /collection/uploaded',
    fields: { user_id: 1 },
    reply: someScores,
    requiredIds: ['user_id'],
    listPath: '',
  },
  {
    call: 'DELETE /collection/uploaded',
    fields: { id: 1005 },
    reply: empty,
    signedIn: true,
    requiredIds: ['id'],
    foreignFields: { id: 1001 },
  },
  {
    call: 'POST /rating/score',
    fields: { id: 1001, rating: 5 },
    reply: empty,
    signedIn: true,
    requiredIds: ['id'],
    requiredFields: ['rating'],
  },

  {
    call: 'GET /score/comment',
    fields: { score_id: 1001 },
    reply: { comments: expect.arrayContaining([comment]), already_liked: [] },
    requiredIds: ['score_id'],
  },
  {
    call: 'POST /score/comment',
    fields: { score_id: 1001, body: 'Bravo' },
    reply: comment,
    signedIn: true,
    requiredIds: ['score_id'],
    requiredFields: ['body'],
  },
  {
    call: 'DELETE /score/comment',
    fields: { comment_id: 10_142 },
    reply: empty,
    signedIn: true,
    requiredIds: ['comment_id'],
    foreignFields: { comment_id: 10_143 },
  },
  ...['POST /content/like', 'DELETE /content/like'].map((call): Row => ({
    call,
    fields: { object: 'score_comment', object_id: 10_142 },
    reply: empty,
    signedIn: true,
    requiredIds: ['object_id'],
    requiredFields: ['object'],
  })),

  {
    call: 'GET /hub/list',
    reply: {
      hubs: expect.arrayContaining([
        {
          id: 3,
          title: 'Piano',
          alias: text,
          visible: true,
          imageBase: 'http://localhost/files/hubs/icon-piano',
          featured: false,
        },
      ]),
      preferred: [1],
      subscribed: [2],
    },
  },
  {
    call: 'GET /hub/info',
    fields: { hub_id: 1 },
    reply: {
      hub: {
        id: 1,
        title: 'Education',
        alias: text,
        imageBase: text,
        stat: { scores_count: 45, followers_count: number },
      },
      preferred: true,
      subscribed: false,
    },
    requiredIds: ['hub_id'],
  },
  {
    call: 'GET /hub/scores',
    fields: { hub_id: 1 },
    reply: { items: someScores, _meta: meta },
    requiredIds: ['hub_id'],
    listPath: 'items',
  },
  { call: 'DELETE /subscription/hub', fields: { hub_id: 2 }, reply: empty, signedIn: true, requiredIds: ['hub_id'] },
  {
    call: 'GET /artist/info',
    fields: { id: 1 },
    reply: {
      id: 1,
      name: text,
      avatar_image: text,
      cover_image: text,
      counters: { scores: 25, songs: 3 },
      songs: [1, 2, 3].map((id) => ({ id, name: text })),
      bio: text,
      websites: [text, text],
    },
    requiredIds: ['id'],
  },
  {
    call: 'GET /song/info',
    fields: { id: 1 },
    reply: {
      id: 1,
      name: text,
      avatar_image: text,
      counters: { scores: 22 },
      artist: { id: 1, name: text },
      bio: text,
      websites: list,
    },
    requiredIds: ['id'],
  },

  { call: 'GET /user/profile/info', fields: { user_id: 2 }, reply: { ...user, id: 2 }, requiredIds: ['user_id'] },
  {
    call: 'GET /user/profile/statistics',
    reply: {
      counters: {
        followers_count: 5,
        following_count: 6,
        score_count: 32,
        set_count: 25,
        score_favorite_count: 22,
        course_favorite_count: 1,
        ebook_favorite_count: 2,
      },
    },
  },
  {
    call: 'GET /user/follower/follower',
    fields: { user_id: 2 },
    reply: { followers: expect.arrayContaining([user]) },
    requiredIds: ['user_id'],
    listPath: 'followers',
  },
  {
    call: 'GET /user/follower/following',
    fields: { user_id: 1 },
    reply: { followings: expect.arrayContaining([user]) },
    requiredIds: ['user_id'],
    listPath: 'followings',
  },
  {
    call: 'POST /user/follower/subscribe',
    fields: { user_id: 5 },
    reply: empty,
    signedIn: true,
    requiredIds: ['user_id'],
  },
  {
    call: 'DELETE /user/follower/subscribe',
    fields: { user_id: 2 },
    reply: empty,
    signedIn: true,
    requiredIds: ['user_id'],
  },
  {
    call: 'GET /collection/sets',
    fields: { user_id: 1, order: 'date' },
    reply: { items: expect.arrayContaining([set]), _meta: meta },
    requiredIds: ['user_id'],
    listPath: 'items',
  },
  {
    call: 'GET /collection/set',
    fields: { set_id: 1, user_id: 1 },
    reply: { set: { ...set, id: 1 }, scores: { items: someScores, _meta: meta } },
    requiredIds: ['set_id'],
    listPath: 'scores.items',
  },
  {
    call: 'POST /collection/set',
    fields: { title: 'New' },
    reply: { ...set, title: 'New' },
    signedIn: true,
    requiredFields: ['title'],
  },
  {
    call: 'PUT /collection/set',
    fields: { set_id: 1, title: 'Other' },
    reply: { ...set, title: 'Other' },
    signedIn: true,
    requiredIds: ['set_id'],
    foreignFields: { set_id: 26 },
  },
  {
    call: 'DELETE /collection/set',
    fields: { set_id: 1 },
    reply: empty,
    signedIn: true,
    requiredIds: ['set_id'],
    foreignFields: { set_id: 26 },
  },
  {
    call: 'GET /score/sets',
    fields: { score_id: 2001 },
    reply: { exists: list },
    signedIn: true,
    requiredIds: ['score_id'],
  },
  ...['POST /score/sets', 'DELETE /score/sets'].map((call): Row => ({
    call,
    fields: { set_id: 1, score_id: 1001 },
    reply: empty,
    signedIn: true,
    requiredIds: ['set_id', 'score_id'],
    foreignFields: { set_id: 26, score_id: 1001 },
  })),

  {
    call: 'GET /course/section',
    reply: {
      sections: [
        { title: 'Continue studying', data: [{ ...course, id: 301 }], view_all_data: [] },
        { title: "Editor's picks", data: Array(5).fill(course), view_all_data: { instrument: '2,3' } },
        { title: 'Piano courses', data: someCourses, view_all_data: [] },
      ],
    },
  },
  { call: 'OPTIONS /course/search', reply: { filters: courseFilters } },
  {
    call: 'GET /course/search',
    reply: { filters: courseFilters, courses: someCourses, total_count: 24 },
    listPath: 'courses',
  },
  {
    call: 'GET /course/info',
    fields: { id: 301, usage: 'online' },
    reply: {
      course: {
        ...courseDetails,
        instrument_id: 1,
        topics: [{ name: 'Technique' }, { name: 'Reading music' }],
        description: expect.stringMatching(/^<p>/),
        requirements: expect.stringMatching(/^<ul>/),
        web_url: text,
        rating: { user_rating: 0 },
      },
      units: Array(3).fill({ tracking_id: number, name: text, lesson_position: list }),
      lessons: Array(10).fill({ id: number, tracking_id: number, name: text, duration: 120, order: number }),
      materials: expect.arrayContaining([
        {
          id: number,
          lesson_id: number,
          name: text,
          placement: text,
          type: 'STREAM_HLS',
          tracking_id: number,
          tracking: {},
        },
      ]),
      progress: expect.arrayContaining([{ lesson_id: number, status: 1, duration: 95 }]),
      start_lesson: { id: number },
      tracking: {},
    },
    requiredIds: ['id'],
  },
  {
    call: 'GET /course/content',
    fields: { material_id: 301_010 },
    reply: { url: 'http://localhost/files/courses/301010/index.m3u8' },
    requiredIds: ['material_id'],
  },
  {
    call: 'GET /course/favorite',
    fields: { page: 1 },
    reply: { courses: [{ ...course, id: 303 }], filters: courseFilters, favorites: [303] },
    signedIn: true,
  },
  ...['POST /course/favorite', 'DELETE /course/favorite'].map((call): Row => ({
    call,
    fields: { course_id: 303 },
    reply: empty,
    signedIn: true,
    requiredIds: ['course_id'],
  })),
  {
    call: 'GET /course/comment',
    fields: { course_id: 301, page: 1 },
    reply: { comments: expect.arrayContaining([courseComment]), total_count: number },
    requiredIds: ['course_id'],
  },
  {
    call: 'POST /course/comment',
    fields: { course_id: 301, body: 'Bravo', parent_id: '0' },
    reply: { ...courseComment, parent_id: 0 },
    signedIn: true,
    requiredIds: ['course_id'],
    requiredFields: ['body'],
  },
  {
    call: 'DELETE /course/comment',
    fields: { comment_id: 30_111 },
    reply: empty,
    signedIn: true,
    requiredIds: ['comment_id'],
    foreignFields: { comment_id: 30_101 },
  },
  {
    call: 'POST /course/progress/lesson',
    fields: { material_id: 302_010 },
    reply: empty,
    signedIn: true,
    requiredIds: ['material_id'],
  },
  {
    call: 'PUT /course/progress/lesson',
    fields: { material_id: 302_010, duration: 4.25 },
    reply: empty,
    signedIn: true,
    requiredIds: ['material_id'],
    requiredFields: ['duration'],
  },
  { call: 'POST /rating/course', fields: { id: 301, rating: 5 }, reply: empty, signedIn: true, requiredIds: ['id'] },
  {
    call: 'POST /course/feedback',
    fields: { course_id: 7_000_301, lesson_id: 7_030_101, content_id: 7_301_010, source: 'rating click', rating: 4 },
    reply: empty,
    signedIn: true,
    requiredFields: ['course_id', 'source'],
  },

  {
    call: 'GET /ebook/section/list',
    reply: [
      { uri: 'recently-viewed', title: text, data: [songbook, songbook] },
      { uri: 'popular', title: text, data: Array(20).fill(songbook) },
      { uri: 'new', title: text, data: Array(20).fill(songbook) },
      { uri: 'classics', title: text, data: [] },
    ],
  },
  {
    call: 'GET /ebook/section/info',
    fields: { uri: 'popular' },
    reply: { data: Array(20).fill(songbook) },
    requiredFields: ['uri'],
    listPath: 'data',
  },
  { call: 'GET /ebook/search', reply: { ebooks: Array(20).fill(songbook), ...songbookModel }, listPath: 'ebooks' },
  { call: 'OPTIONS /ebook/search', reply: songbookModel },
  {
    call: 'GET /ebook/info',
    fields: { id: 401 },
    reply: {
      ...songbook,
      artist_or_composer: 'Elias Wendelin',
      web_url: text,
      description: text,
      chapters: Array(22).fill(text),
      length: number,
      release_date: number,
      publisher: { name: text },
      isbn10: expect.stringMatching(/^\d{9}[\dX]$/),
      is_favorite: true,
      comment: review,
      similarEbooks: Array(10).fill(songbook),
      rating: {
        rating_calculated: number,
        max_rating: 5,
        rating_count: 12,
        ratings: { 1: 0, 2: 1, 3: 1, 4: 3, 5: 7 },
        user_rating: 0,
      },
    },
    requiredIds: ['id'],
  },
  {
    call: 'GET /ebook/similar',
    fields: { ebook_id: 401 },
    reply: { items: someSongbooks },
    requiredIds: ['ebook_id'],
    listPath: 'items',
  },
  {
    call: 'GET /ebook/url/full',
    fields: { ebook_id: 401 },
    reply: { url: 'http://localhost/files/songbooks/401.html' },
    requiredIds: ['ebook_id'],
  },
  { call: 'GET /ebook/favorite', fields: { page: 1 }, reply: { ebooks: [songbook, songbook] }, signedIn: true },
  ...['POST /ebook/favorite', 'DELETE /ebook/favorite'].map((call): Row => ({
    call,
    fields: { id: 401 },
    reply: empty,
    signedIn: true,
    requiredIds: ['id'],
  })),
  {
    call: 'POST /rating/ebook',
    fields: { id: 401, rating: 5 },
    reply: empty,
    signedIn: true,
    requiredIds: ['id'],
    requiredFields: ['rating'],
  },
  {
    call: 'GET /ebook/comment',
    fields: { ebook_id: 401 },
    reply: { comments: [review, review, review], total_count: 3 },
    requiredIds: ['ebook_id'],
  },
  {
    call: 'POST /ebook/comment',
    fields: { id: 401, body: 'Bravo' },
    reply: review,
    signedIn: true,
    requiredIds: ['id'],
    requiredFields: ['body'],
  },
  {
    call: 'DELETE /ebook/comment',
    fields: { id: 40_102 },
    reply: empty,
    signedIn: true,
    requiredIds: ['id'],
    foreignFields: { id: 40_101 },
  },

  {
    call: 'GET /quiz/quiz',
    fields: { id: 25 },
    reply: {
      id: 25,
      external_id: 2,
      ab_test: null,
      pages: [
        ...['instrument', 'genre', 'level', 'age'].map((name) => ({
          id: number,
          type: 'question',
          external_id: name,
          title: text,
          settings: expect.stringContaining('"quizType":"question"'),
          answers: list,
        })),
        expect.objectContaining({ type: 'social', content: expect.stringContaining('{id37}'), image_top: text }),
      ],
    },
    requiredIds: ['id'],
  },
  {
    call: 'GET /quiz/question-answer',
    fields: { key: 2 },
    reply: [37, 40, 43, 85].map((page) => ({
      quiz_page_id: page,
      values: expect.arrayContaining([{ answer_id: number, value: text }]),
    })),
    requiredFields: ['key'],
  },
  {
    call: 'POST /quiz/question-answer',
    fields: { quiz_id: 25, answers: '[{"quiz_page_id":37,"values":[358],"type":"question"}]' },
    reply: empty,
    requiredIds: ['quiz_id'],
    requiredFields: ['answers'],
  },

  {
    call: 'GET /user/feed/dashboard',
    fields: { 'verb_ids[0]': 20, 'verb_ids[1]': 31 },
    reply: {
      feed: expect.arrayContaining([
        { verb: 31, date: number, count: 1, user_id: number, target_user_id: 1, data: list },
      ]),
      has_more_page: false,
    },
    signedIn: true,
    listPath: 'feed',
  },
  {
    call: 'GET /user/feed/notification-count',
    fields: { date_last_see: 0 },
    reply: { notification_count: 25 },
    signedIn: true,
  },
  { call: 'GET /statistic/statistic', reply: { scores_new: 301_204, scores_official: 45_120 } },
  {
    call: 'POST /components/questionnaire',
    fields: { questionnaire: 'nps', data: '{}' },
    reply: empty,
    requiredFields: ['questionnaire', 'data'],
  },
  {
    call: 'POST /user/feedback',
    fields: { message: 'Hello', experiment_id: 1 },
    reply: empty,
    requiredFields: ['message'],
  },
];

/**
 * Endpoints that the table can't describe, with tests of their own. The first takes a token that works only once, the
 * second a JSON body, and the third is a POST with its field in the query.
 */
const separatelyTestedCalls = ['POST /auth/refresh', 'POST /analytics/rt', 'POST /subscription/hub'];

/**
 * The message occurs both at the top level and inside `error`, and both must be present. Only the
 * code is compared exactly, so the wording can change freely.
 */
const getErrorReply = (code: string) => ({ code, message: text, error: { message: text } });
/**
 * Returns a copy, because the row's own `fields` object is shared by all tests. For example,
 * omitting `id` from `{ id: 1001, usage: 'online' }` leaves `{ usage: 'online' }`.
 */
const omitField = (fields: Fields, name: string) =>
  Object.fromEntries(Object.entries(fields).filter(([field]) => field !== name));

/**
 * Belongs to user 1 and is replaced before each test, so it must be read inside a test and not
 * while the tests are being defined.
 */
let annaToken: string;
beforeEach(async () => {
  // Without this, the deletion of the account by 'DELETE /user/me' would carry over into the tests
  // that follow.
  await callTestControl('reset', {});
  annaToken = await createAccessToken(1);
});

// Makes a new route fail until it has a row or is listed as an exception. The check goes one way:
// a row whose route no longer exists isn't reported here.
test('every endpoint is in the table or in the list of exceptions', () => {
  const calls = new Set([...rows.map(({ call }) => call), ...separatelyTestedCalls]);
  // Builds the same form as `call`, for example "GET /score/info".
  const endpoints = apiRoutes.routes.map(({ method, path }) => `${method} ${path}`);
  // Comparing the filtered list with an empty one makes the failure message name the endpoints
  // that have no row.
  expect(endpoints.filter((endpoint) => !calls.has(endpoint))).toEqual([]);
});

// Sends the token even to endpoints that are open to guests, because many replies depend on the
// user, such as favorites and counters.
test.each(rows)('$call returns the expected reply', async ({ call, fields, reply }) => {
  const { status, body } = await send(call, fields, annaToken);
  // Status and body are compared together, so that a wrong status is reported along with the error
  // body that explains it.
  expect({ status, body }).toEqual({ status: 200, body: reply });
});

/** Returns all rows of all tables. */
const readAllRows = () =>
  JSON.stringify(Object.keys(tables).map((table) => queryRows(db.selectFrom(table as keyof Tables).selectAll())));

/**
 * Uses the same key for every request, so a second call within a test counts as a repeat of the
 * first. The double quotes are part of the header value. Tests don't affect each other through the
 * shared key because of the reset between them.
 */
const sendWithKey = (call: string, fields: Fields | undefined, token: string) =>
  send(call, fields, token, { ...createApiKeyHeaders(), 'Idempotency-Key': '"a"' });

// Leaves out GET but keeps OPTIONS along with POST, PUT and DELETE. OPTIONS rows and others that
// write nothing leave the test early.
test.each(rows.filter(({ call }) => !call.startsWith('GET')))(
  '$call changes data only once if it is repeated with the same key',
  async ({ call, fields }) => {
    const initialData = readAllRows();
    const firstResponse = await sendWithKey(call, fields, annaToken);
    const dataAfterFirst = readAllRows();
    const secondResponse = await sendWithKey(call, fields, annaToken);
    // Compares to a boolean rather than passing both strings to `toBe`, which would print the
    // contents of all tables on a failure.
    expect(readAllRows() === dataAfterFirst).toBe(true);
    // A request that wrote nothing can simply run again, so its second reply doesn't have to equal
    // the first.
    if (dataAfterFirst === initialData) return;
    // Shows that the repeat gets the first reply back. For 'POST /score/comment', it must carry
    // the id of the comment that the first request created.
    expect(secondResponse.body).toEqual(firstResponse.body);
    // The first request stores one answer and the repeat adds none. The count of one relies on the
    // table being empty after the reset.
    expect(queryRows(db.selectFrom('answers').select('id'))).toHaveLength(1);
  },
);

// Runs the request twice: first normally, to learn whether it writes at all, and then with writes
// blocked. GET rows are included because a GET can write too.
test.each(rows)('$call changes nothing if the disk is read-only', async ({ call, fields }) => {
  const dataBefore = readAllRows();
  await sendWithKey(call, fields, annaToken);
  const changesData = readAllRows() !== dataBefore;
  // Undoes the first run. It also removes the stored answer, as the second request has the same
  // key and would otherwise count as a repeat.
  await callTestControl('reset', {});

  // Makes SQLite refuse writes on this connection while reads still work. It has to come after the
  // reset, which needs to write.
  database.exec('PRAGMA query_only = 1');
  // Keeps the expected error out of the test output and records it for the check at the end.
  const consoleSpy = vi.spyOn(console, 'error').mockReturnValue();
  // Registered before the first expectation, so it also runs if one fails. If the connection
  // stayed read-only, the reset before the next test couldn't restore the data.
  onTestFinished(() => {
    database.exec('PRAGMA query_only = 0');
    consoleSpy.mockRestore();
  });
  // Read again instead of reusing `dataBefore`, so the comparison doesn't require two resets to
  // produce identical rows.
  const initialData = readAllRows();
  // The token is created after the second reset and while writes are already blocked, so the test
  // relies on `createAccessToken` not writing to this database.
  const { status } = await sendWithKey(call, fields, await createAccessToken(1));
  expect(readAllRows() === initialData).toBe(true);
  // A request that writes nothing has no failure to report, so neither its status nor the log is
  // checked.
  if (!changesData) return;
  // A GET still returns its data if its write fails, because the write is only a side effect. For
  // other methods the write is the purpose, so the client must learn that it failed.
  expect(status).toBe(call.startsWith('GET') ? 200 : 500);
  // Requires exactly one logged error with a single argument, for a GET as well, where the status
  // doesn't reveal the problem.
  expect(consoleSpy.mock.calls).toEqual([[expect.stringContaining("can't be written")]]);
});

// Sends no token. A row without `signedIn` must succeed for guests, so forgetting the property on
// a protected endpoint fails here, as does setting it on an open one.
test.each(rows)('$call rejects guests only if it requires a sign-in', async ({ call, fields, signedIn }) => {
  const response = await send(call, fields);
  // `toMatchObject` ignores the other properties of the response, such as the headers. The body of
  // a successful guest request isn't compared, since it can differ from the reply to user 1.
  expect(response).toMatchObject(signedIn ? { status: 403, body: getErrorReply('global.forbidden') } : { status: 200 });
});

/**
 * Keeps rows that have at least one of the two lists. The test fills in an empty list for the
 * other.
 */
const rowsWithFields = rows.filter(({ requiredIds, requiredFields }) => requiredIds ?? requiredFields);
test.each(rowsWithFields)(
  '$call returns a 422 for a missing field and a 404 for an unknown id',
  async ({ call, fields = {}, requiredIds = [], requiredFields = [] }) => {
    // Omits one field at a time and leaves the others valid. For 'POST /score/comment', the
    // requests lack first `score_id` and then `body`, and the loop below then sends a `score_id`
    // that doesn't exist.
    for (const name of [...requiredIds, ...requiredFields]) {
      const { status, body } = await send(call, omitField(fields, name), annaToken);
      // The name is part of the compared array only so that a failure shows which field caused it.
      expect([name, status, body]).toEqual([name, 422, getErrorReply('global.bad_params')]);
    }
    for (const name of requiredIds) {
      // The field is present but can't match any object. The API must treat such an id as unknown
      // and return a 404, and keep the 422 for an id that is missing.
      const { status, body } = await send(call, { ...fields, [name]: 'NaN' }, annaToken);
      expect([name, status, body]).toEqual([name, 404, getErrorReply('global.not_found')]);
    }
  },
);

// Only rows with `foreignFields` take part, so an endpoint that changes owned objects needs that
// property to be covered.
test.each(rows.filter(({ foreignFields }) => foreignFields))(
  "$call can't change another user's object",
  async ({ call, fields, foreignFields }) => {
    // The foreign fields replace the valid ones and the rest stay. 'PUT /collection/set' is sent
    // with `set_id: 26` and the title "Other", so the ownership is the only reason left for a
    // rejection.
    expect(await send(call, { ...fields, ...foreignFields }, annaToken)).toMatchObject({
      status: 403,
      body: getErrorReply('global.forbidden'),
    });
  },
);

// Compares with undefined because "" is a valid path. A check for truthiness would skip the
// endpoints whose reply is the list itself, such as 'GET /score/view'.
test.each(rows.filter(({ listPath }) => listPath !== undefined))(
  '$call supports paging',
  async ({ call, fields: baseFields, listPath }) => {
    // Requests one page and extracts its list. The status is returned rather than checked here,
    // because the last request is expected to fail.
    const getPage = async (fields: Fields) => {
      // Later spreads win, so the fields passed by the test override both the row's fields and the
      // page size of 2.
      const { status, headers, body } = await send(call, { ...baseFields, 'per-page': 2, ...fields }, annaToken);
      // A missing header is null, which `Number` turns into 0, so the check for page 2 below fails
      // if the header isn't sent.
      const readPaginationHeader = (name: string) => Number(headers.get(`X-Pagination-${name}`));
      // Splitting "" gives one empty string, which the filter removes, so `reduce` then returns
      // the body itself. "scores.items" becomes two steps and leads to `body.scores.items`.
      const path = listPath!.split('.').filter(Boolean);
      // The optional chaining matters for error replies, which have no list: `items` is then
      // undefined, and the status can still be checked.
      return { status, readPaginationHeader, items: path.reduce((value, name) => value?.[name], body) };
    };
    const firstPage = await getPage({});
    const secondPage = await getPage({ page: 2 });
    // Needs at least two entries in the list, and proves that `per-page` limits the page.
    expect(firstPage.items).toHaveLength(2);
    // Fails if the endpoint ignores `page`. With exactly two entries in total, the second page is
    // empty, which also passes.
    expect(secondPage.items).not.toEqual(firstPage.items);
    expect(secondPage.readPaginationHeader('Current-Page')).toBe(2);
    // The last page may be partly filled, so the division is rounded up: 5 entries with 2 per page
    // make 3 pages.
    expect(secondPage.readPaginationHeader('Page-Count')).toBe(
      Math.ceil(secondPage.readPaginationHeader('Total-Count') / 2),
    );
    // A page past the end is an empty list and not an error. Page 999 skips 1996 entries, so the
    // list must not be longer than that.
    expect((await getPage({ page: 999 })).items).toEqual([]);
    // The field is sent as the text "undefined", which is not a number. It must be rejected and
    // not treated like a missing page, which returns the first one.
    expect((await getPage({ page: 'undefined' })).status).toBe(422);
  },
);
