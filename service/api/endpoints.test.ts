import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { apiRoutes } from '.';
import { queryRows, db } from '../database/database';
import { type Tables, tables } from '../database/schema';
import { callTestControl, database, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

const number = expect.any(Number);
const text = expect.any(String);
const flag = expect.any(Boolean);
const list = expect.any(Array);
const textOrNull = expect.toSatisfy((value) => value === null || typeof value === 'string');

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
const score = expect.objectContaining({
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
});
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
const set = { id: number, title: text, description: text, is_private: number };
const meta = { currentPage: 1, pageCount: number, perPage: 20, totalCount: number };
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
const { preview_link: _, ...openCourse } = course;
const someCourses = expect.arrayContaining([course]);
const courseFilters = {
  sort: ['Relevance', 'View count', 'Rating', 'Upload date'].map((name) => ({ name, type: text })),
  level: ['Beginner', 'Intermediate', 'Advanced', 'All levels'].map((name, i) => ({ id: String(i + 1), name })),
  instrument: expect.arrayContaining([{ id: text, name: text }]),
  topics: expect.arrayContaining([{ key_word: text, name: text }]),
};
const courseComment = { id: number, parent_id: number, body: text, date_created: number, user };
const songbook = { id: number, name: text, image_cover_url: text, genres: list, topics: list, instruments: list };
const someSongbooks = expect.arrayContaining([songbook]);
const choice = { id: number, name: text, count: number, key_word: text, selected: false };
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
const done = {};

const providerToken = (owner: object) => Buffer.from(JSON.stringify(owner)).toString('base64url');
const carla = { provider: 'google', access_token: providerToken({ id: 'g-4' }) };

type Row = {
  call: string;
  /** Fields of a valid request. If anna sends it, the response is `reply`. */
  sent?: Fields;
  reply: unknown;
  /** Whether guests get a 403. */
  signedIn?: true;
  /** Required fields with the id of an object. */
  ids?: string[];
  /** Other required fields. */
  needs?: string[];
  /** Fields that name another user's object, which anna can't change. */
  foreign?: Fields;
  /** Path of the paged list in the reply, or "" if the reply itself is the list. */
  pages?: string;
};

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
    sent: { field: 'ben', password: 'practice-1' },
    reply: session,
    needs: ['field', 'password'],
  },
  {
    call: 'POST /auth/login',
    sent: { username: 'newcomer', email: 'new@example.test', password: 'secret' },
    reply: { ...session, is_new_user: true },
    needs: ['username', 'email', 'password'],
  },
  { call: 'POST /auth/oauth', sent: carla, reply: { ...session, user_id: 4 }, needs: ['provider', 'access_token'] },
  { call: 'POST /auth/oauth-user-check', sent: carla, reply: done, needs: ['provider', 'access_token'] },
  { call: 'GET /auth/email-check', sent: { email: 'Anna@Example.test' }, reply: done, needs: ['email'] },
  { call: 'GET /auth/username-check', sent: { username: 'ANNA' }, reply: done, needs: ['username'] },
  { call: 'DELETE /user/me', reply: done, signedIn: true },
  {
    call: 'POST /user/feed/mobpush/subscribe',
    sent: { push_token: 'a' },
    reply: done,
    signedIn: true,
    needs: ['push_token'],
  },
  {
    call: 'PUT /user/feed/mobpush/subscribe',
    sent: { old_push_token: 'a', new_push_token: 'b' },
    reply: done,
    signedIn: true,
    needs: ['old_push_token', 'new_push_token'],
  },
  { call: 'POST /notification/push-token', sent: { push_token: 'a' }, reply: done, needs: ['push_token'] },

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
    sent: { experiment_id: 5236, variation: 2 },
    reply: done,
    needs: ['experiment_id', 'variation'],
  },
  {
    call: 'POST /analytics/event',
    sent: { event_action: 'a', event_category: 'b', experiments: '{"5236":1}' },
    reply: done,
    needs: ['experiments'],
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
  { call: 'PUT /user/attributes', sent: { user_language: 'en' }, reply: done, signedIn: true },
  { call: 'POST /app/link/appsflyer', sent: { appsflyer_id: 'a' }, reply: done, needs: ['appsflyer_id'] },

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
    pages: 'scores',
  },
  { call: 'GET /score/info', sent: { id: 1001, usage: 'online' }, reply: score, ids: ['id'] },
  {
    call: 'GET /score/share',
    sent: { score_id: 1001 },
    reply: { url: 'http://localhost/user/2/scores/1001' },
    ids: ['score_id'],
  },
  {
    call: 'GET /score/view',
    reply: expect.arrayContaining([{ score, billing: null, date_updated: number, time_spent: number }]),
    signedIn: true,
    pages: '',
  },
  {
    call: 'POST /score/view',
    sent: { events: '[{"score_id":1001,"time_spent":5}]' },
    reply: done,
    signedIn: true,
    needs: ['events'],
  },
  {
    call: 'GET /collection/favorites',
    reply: { items: expect.arrayContaining([{ score, date_created: number }]), _meta: meta },
    signedIn: true,
    pages: 'items',
  },
  { call: 'POST /collection/favorites', sent: { score_id: 1001 }, reply: done, signedIn: true, ids: ['score_id'] },
  { call: 'DELETE /collection/favorites', sent: { score_id: 1001 }, reply: done, signedIn: true, ids: ['score_id'] },
  { call: 'GET /collection/uploaded', sent: { user_id: 1 }, reply: someScores, ids: ['user_id'], pages: '' },
  {
    call: 'DELETE /collection/uploaded',
    sent: { id: 1005 },
    reply: done,
    signedIn: true,
    ids: ['id'],
    foreign: { id: 1001 },
  },
  {
    call: 'POST /rating/score',
    sent: { id: 1001, rating: 5 },
    reply: done,
    signedIn: true,
    ids: ['id'],
    needs: ['rating'],
  },

  {
    call: 'GET /score/comment',
    sent: { score_id: 1001 },
    reply: { comments: expect.arrayContaining([comment]), already_liked: [] },
    ids: ['score_id'],
  },
  {
    call: 'POST /score/comment',
    sent: { score_id: 1001, body: 'Bravo' },
    reply: comment,
    signedIn: true,
    ids: ['score_id'],
    needs: ['body'],
  },
  {
    call: 'DELETE /score/comment',
    sent: { comment_id: 10_142 },
    reply: done,
    signedIn: true,
    ids: ['comment_id'],
    foreign: { comment_id: 10_143 },
  },
  ...['POST /content/like', 'DELETE /content/like'].map((call): Row => ({
    call,
    sent: { object: 'score_comment', object_id: 10_142 },
    reply: done,
    signedIn: true,
    ids: ['object_id'],
    needs: ['object'],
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
    sent: { hub_id: 1 },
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
    ids: ['hub_id'],
  },
  {
    call: 'GET /hub/scores',
    sent: { hub_id: 1 },
    reply: { items: someScores, _meta: meta },
    ids: ['hub_id'],
    pages: 'items',
  },
  { call: 'DELETE /subscription/hub', sent: { hub_id: 2 }, reply: done, signedIn: true, ids: ['hub_id'] },
  {
    call: 'GET /artist/info',
    sent: { id: 1 },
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
    ids: ['id'],
  },
  {
    call: 'GET /song/info',
    sent: { id: 1 },
    reply: {
      id: 1,
      name: text,
      avatar_image: text,
      counters: { scores: 22 },
      artist: { id: 1, name: text },
      bio: text,
      websites: list,
    },
    ids: ['id'],
  },

  { call: 'GET /user/profile/info', sent: { user_id: 2 }, reply: { ...user, id: 2 }, ids: ['user_id'] },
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
    sent: { user_id: 2 },
    reply: { followers: expect.arrayContaining([user]) },
    ids: ['user_id'],
    pages: 'followers',
  },
  {
    call: 'GET /user/follower/following',
    sent: { user_id: 1 },
    reply: { followings: expect.arrayContaining([user]) },
    ids: ['user_id'],
    pages: 'followings',
  },
  { call: 'POST /user/follower/subscribe', sent: { user_id: 5 }, reply: done, signedIn: true, ids: ['user_id'] },
  { call: 'DELETE /user/follower/subscribe', sent: { user_id: 2 }, reply: done, signedIn: true, ids: ['user_id'] },
  {
    call: 'GET /collection/sets',
    sent: { user_id: 1, order: 'date' },
    reply: { items: expect.arrayContaining([set]), _meta: meta },
    ids: ['user_id'],
    pages: 'items',
  },
  {
    call: 'GET /collection/set',
    sent: { set_id: 1, user_id: 1 },
    reply: { set: { ...set, id: 1 }, scores: { items: someScores, _meta: meta } },
    ids: ['set_id'],
    pages: 'scores.items',
  },
  {
    call: 'POST /collection/set',
    sent: { title: 'New' },
    reply: { ...set, title: 'New' },
    signedIn: true,
    needs: ['title'],
  },
  {
    call: 'PUT /collection/set',
    sent: { set_id: 1, title: 'Other' },
    reply: { ...set, title: 'Other' },
    signedIn: true,
    ids: ['set_id'],
    foreign: { set_id: 26 },
  },
  {
    call: 'DELETE /collection/set',
    sent: { set_id: 1 },
    reply: done,
    signedIn: true,
    ids: ['set_id'],
    foreign: { set_id: 26 },
  },
  { call: 'GET /score/sets', sent: { score_id: 2001 }, reply: { exists: list }, signedIn: true, ids: ['score_id'] },
  ...['POST /score/sets', 'DELETE /score/sets'].map((call): Row => ({
    call,
    sent: { set_id: 1, score_id: 1001 },
    reply: done,
    signedIn: true,
    ids: ['set_id', 'score_id'],
    foreign: { set_id: 26, score_id: 1001 },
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
    pages: 'courses',
  },
  {
    call: 'GET /course/info',
    sent: { id: 301, usage: 'online' },
    reply: {
      course: {
        ...openCourse,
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
    ids: ['id'],
  },
  {
    call: 'GET /course/content',
    sent: { material_id: 301_010 },
    reply: { url: 'http://localhost/files/courses/301010/index.m3u8' },
    ids: ['material_id'],
  },
  {
    call: 'GET /course/favorite',
    sent: { page: 1 },
    reply: { courses: [{ ...course, id: 303 }], filters: courseFilters, favorites: [303] },
    signedIn: true,
  },
  ...['POST /course/favorite', 'DELETE /course/favorite'].map((call): Row => ({
    call,
    sent: { course_id: 303 },
    reply: done,
    signedIn: true,
    ids: ['course_id'],
  })),
  {
    call: 'GET /course/comment',
    sent: { course_id: 301, page: 1 },
    reply: { comments: expect.arrayContaining([courseComment]), total_count: number },
    ids: ['course_id'],
  },
  {
    call: 'POST /course/comment',
    sent: { course_id: 301, body: 'Bravo', parent_id: '0' },
    reply: { ...courseComment, parent_id: 0 },
    signedIn: true,
    ids: ['course_id'],
    needs: ['body'],
  },
  {
    call: 'DELETE /course/comment',
    sent: { comment_id: 30_111 },
    reply: done,
    signedIn: true,
    ids: ['comment_id'],
    foreign: { comment_id: 30_101 },
  },
  {
    call: 'POST /course/progress/lesson',
    sent: { material_id: 302_010 },
    reply: done,
    signedIn: true,
    ids: ['material_id'],
  },
  {
    call: 'PUT /course/progress/lesson',
    sent: { material_id: 302_010, duration: 4.25 },
    reply: done,
    signedIn: true,
    ids: ['material_id'],
    needs: ['duration'],
  },
  { call: 'POST /rating/course', sent: { id: 301, rating: 5 }, reply: done, signedIn: true, ids: ['id'] },
  {
    call: 'POST /course/feedback',
    sent: { course_id: 7_000_301, lesson_id: 7_030_101, content_id: 7_301_010, source: 'rating click', rating: 4 },
    reply: done,
    signedIn: true,
    needs: ['course_id', 'source'],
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
    sent: { uri: 'popular' },
    reply: { data: Array(20).fill(songbook) },
    needs: ['uri'],
    pages: 'data',
  },
  { call: 'GET /ebook/search', reply: { ebooks: Array(20).fill(songbook), ...songbookModel }, pages: 'ebooks' },
  { call: 'OPTIONS /ebook/search', reply: songbookModel },
  {
    call: 'GET /ebook/info',
    sent: { id: 401 },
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
    ids: ['id'],
  },
  {
    call: 'GET /ebook/similar',
    sent: { ebook_id: 401 },
    reply: { items: someSongbooks },
    ids: ['ebook_id'],
    pages: 'items',
  },
  {
    call: 'GET /ebook/url/full',
    sent: { ebook_id: 401 },
    reply: { url: 'http://localhost/files/songbooks/401.html' },
    ids: ['ebook_id'],
  },
  { call: 'GET /ebook/favorite', sent: { page: 1 }, reply: { ebooks: [songbook, songbook] }, signedIn: true },
  ...['POST /ebook/favorite', 'DELETE /ebook/favorite'].map((call): Row => ({
    call,
    sent: { id: 401 },
    reply: done,
    signedIn: true,
    ids: ['id'],
  })),
  {
    call: 'POST /rating/ebook',
    sent: { id: 401, rating: 5 },
    reply: done,
    signedIn: true,
    ids: ['id'],
    needs: ['rating'],
  },
  {
    call: 'GET /ebook/comment',
    sent: { ebook_id: 401 },
    reply: { comments: [review, review, review], total_count: 3 },
    ids: ['ebook_id'],
  },
  {
    call: 'POST /ebook/comment',
    sent: { id: 401, body: 'Bravo' },
    reply: review,
    signedIn: true,
    ids: ['id'],
    needs: ['body'],
  },
  {
    call: 'DELETE /ebook/comment',
    sent: { id: 40_102 },
    reply: done,
    signedIn: true,
    ids: ['id'],
    foreign: { id: 40_101 },
  },

  {
    call: 'GET /quiz/quiz',
    sent: { id: 25 },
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
    ids: ['id'],
  },
  {
    call: 'GET /quiz/question-answer',
    sent: { key: 2 },
    reply: [37, 40, 43, 85].map((page) => ({
      quiz_page_id: page,
      values: expect.arrayContaining([{ answer_id: number, value: text }]),
    })),
    needs: ['key'],
  },
  {
    call: 'POST /quiz/question-answer',
    sent: { quiz_id: 25, answers: '[{"quiz_page_id":37,"values":[358],"type":"question"}]' },
    reply: done,
    ids: ['quiz_id'],
    needs: ['answers'],
  },

  {
    call: 'GET /user/feed/dashboard',
    sent: { 'verb_ids[0]': 20, 'verb_ids[1]': 31 },
    reply: {
      feed: expect.arrayContaining([
        { verb: 31, date: number, count: 1, user_id: number, target_user_id: 1, data: list },
      ]),
      has_more_page: false,
    },
    signedIn: true,
    pages: 'feed',
  },
  {
    call: 'GET /user/feed/notification-count',
    sent: { date_last_see: 0 },
    reply: { notification_count: 25 },
    signedIn: true,
  },
  { call: 'GET /statistic/statistic', reply: { scores_new: 301_204, scores_official: 45_120 } },
  {
    call: 'POST /components/questionnaire',
    sent: { questionnaire: 'nps', data: '{}' },
    reply: done,
    needs: ['questionnaire', 'data'],
  },
  { call: 'POST /user/feedback', sent: { message: 'Hello', experiment_id: 1 }, reply: done, needs: ['message'] },
];

/**
 * Endpoints that the table can't describe, with tests of their own. The first takes a token that works only once, the
 * second a JSON body, and the third is a POST with its field in the query.
 */
const sentOtherwise = ['POST /auth/refresh', 'POST /analytics/rt', 'POST /subscription/hub'];

const refusal = (code: string) => ({ code, message: text, error: { message: text } });
const without = (fields: Fields, name: string) =>
  Object.fromEntries(Object.entries(fields).filter(([field]) => field !== name));

let anna: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  anna = await createAccessToken(1);
});

test('every endpoint is in the table or in the list of exceptions', () => {
  const calls = new Set([...rows.map(({ call }) => call), ...sentOtherwise]);
  const endpoints = apiRoutes.routes.map(({ method, path }) => `${method} ${path}`);
  expect(endpoints.filter((endpoint) => !calls.has(endpoint))).toEqual([]);
});

test.each(rows)('$call returns the expected reply', async ({ call, sent, reply }) => {
  const { status, body } = await send(call, sent, anna);
  expect({ status, body }).toEqual({ status: 200, body: reply });
});

/** Returns all rows of all tables. */
const everything = () =>
  JSON.stringify(Object.keys(tables).map((table) => queryRows(db.selectFrom(table as keyof Tables).selectAll())));

const sendKeyed = (call: string, sent: Fields | undefined, token: string) =>
  send(call, sent, token, { ...createApiKeyHeaders(), 'Idempotency-Key': '"a"' });

test.each(rows.filter(({ call }) => !call.startsWith('GET')))(
  '$call changes data only once if it is repeated with the same key',
  async ({ call, sent }) => {
    const untouched = everything();
    const first = await sendKeyed(call, sent, anna);
    const before = everything();
    const second = await sendKeyed(call, sent, anna);
    expect(everything() === before).toBe(true);
    if (before === untouched) return;
    expect(second.body).toEqual(first.body);
    expect(queryRows(db.selectFrom('answers').select('id'))).toHaveLength(1);
  },
);

test.each(rows)('$call changes nothing if the disk is read-only', async ({ call, sent }) => {
  const before = everything();
  await sendKeyed(call, sent, anna);
  const isChange = everything() !== before;
  await callTestControl('reset', {});

  database.exec('PRAGMA query_only = 1');
  const log = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => {
    database.exec('PRAGMA query_only = 0');
    log.mockRestore();
  });
  const untouched = everything();
  const { status } = await sendKeyed(call, sent, await createAccessToken(1));
  expect(everything() === untouched).toBe(true);
  if (!isChange) return;
  expect(status).toBe(call.startsWith('GET') ? 200 : 500);
  expect(log.mock.calls).toEqual([[expect.stringContaining("can't be written")]]);
});

test.each(rows)('$call rejects guests only if it requires a sign-in', async ({ call, sent, signedIn }) => {
  const answer = await send(call, sent);
  expect(answer).toMatchObject(signedIn ? { status: 403, body: refusal('global.forbidden') } : { status: 200 });
});

const withFields = rows.filter(({ ids, needs }) => ids ?? needs);
test.each(withFields)(
  '$call returns a 422 for a missing field and a 404 for an unknown id',
  async ({ call, sent = {}, ids = [], needs = [] }) => {
    for (const name of [...ids, ...needs]) {
      const { status, body } = await send(call, without(sent, name), anna);
      expect([name, status, body]).toEqual([name, 422, refusal('global.bad_params')]);
    }
    for (const name of ids) {
      const { status, body } = await send(call, { ...sent, [name]: 'NaN' }, anna);
      expect([name, status, body]).toEqual([name, 404, refusal('global.not_found')]);
    }
  },
);

test.each(rows.filter(({ foreign }) => foreign))(
  "$call can't change another user's object",
  async ({ call, sent, foreign }) => {
    expect(await send(call, { ...sent, ...foreign }, anna)).toMatchObject({
      status: 403,
      body: refusal('global.forbidden'),
    });
  },
);

test.each(rows.filter(({ pages }) => pages !== undefined))('$call supports paging', async ({ call, sent, pages }) => {
  const page = async (fields: Fields) => {
    const { status, headers, body } = await send(call, { ...sent, 'per-page': 2, ...fields }, anna);
    const count = (name: string) => Number(headers.get(`X-Pagination-${name}`));
    const path = pages!.split('.').filter(Boolean);
    return { status, count, items: path.reduce((value, name) => value?.[name], body) };
  };
  const first = await page({});
  const second = await page({ page: 2 });
  expect(first.items).toHaveLength(2);
  expect(second.items).not.toEqual(first.items);
  expect(second.count('Current-Page')).toBe(2);
  expect(second.count('Page-Count')).toBe(Math.ceil(second.count('Total-Count') / 2));
  expect((await page({ page: 999 })).items).toEqual([]);
  expect((await page({ page: 'undefined' })).status).toBe(422);
});
