/*
 * Tests the course endpoints by sending requests: progress and the lesson to continue with,
 * search, favorites, comments, ratings and the sample data. Each test starts from a reset state
 * with new tokens for users 1 and 5, so that none depends on what another has stored. The expected
 * values rely on ids, names and lengths in the sample catalog, and have to change together with
 * it.
 */
import { beforeEach, expect, test } from 'vitest';
import { insertAll, runInTransaction } from '../../database/database';
import { callTestControl, type Fields, send, createAccessToken } from '../../testClient';

let annaToken: string;
let doraToken: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  [annaToken, doraToken] = [await createAccessToken(1), await createAccessToken(5)];
});

const getNames = (list: { name: string }[]) => list.map(({ name }) => name);

test('a lesson is completed at 90% of its length, and stays completed', async () => {
  const lesson = { material_id: 302_020 }; // ten seconds long
  const getProgress = async () => (await send('GET /course/info', { id: 302 }, doraToken)).body.progress;
  // Builds the whole expected list, which has a single item. Status 1 means started and 2
  // completed.
  const createProgress = (duration: number, status: number) => [{ lesson_id: 30_202, status, duration }];

  expect(await getProgress()).toEqual([]);
  await send('POST /course/progress/lesson', lesson, doraToken);
  expect(await getProgress()).toEqual(createProgress(0, 1));
  // Of ten seconds, 8.99 are 89.9%, which is rounded down to 89 and isn't enough, while 9 are
  // exactly 90%. Going back to 2.5 stores the new position but keeps the status.
  for (const [duration, status] of [
    [8.99, 1],
    [9, 2],
    [2.5, 2],
  ] as const) {
    await send('PUT /course/progress/lesson', { ...lesson, duration }, doraToken);
    expect(await getProgress()).toEqual(createProgress(duration, status));
  }
  // Starting the lesson again must not set its position back to 0.
  await send('POST /course/progress/lesson', lesson, doraToken);
  expect(await getProgress()).toEqual(createProgress(2.5, 2));
  const { sections } = (await send('GET /course/section', {}, doraToken)).body;
  // One completed lesson doesn't finish the course, so it's still offered for continuing.
  expect(sections[0]).toMatchObject({ title: 'Continue studying', data: [{ id: 302 }] });
});

test('a course continues with the lesson watched last, then with the next one, and then with a skipped one', async () => {
  const getStartLesson = async () => (await send('GET /course/info', { id: 302 }, doraToken)).body.start_lesson.id;
  expect(await getStartLesson()).toBe(30_201);
  // Each row holds a material, the position sent and the lesson expected next. Half of 30_202
  // keeps it current, and completing it leads to 30_203. Once that's completed too, the end of the
  // course is reached and the skipped 30_201 is next. After that, no lesson is left, so the id is
  // missing from the JSON.
  for (const [material_id, duration, startLesson] of [
    [302_020, 5, 30_202],
    [302_020, 9, 30_203],
    [302_030, 9, 30_201],
    [302_010, 9, undefined],
  ] as const) {
    await send('PUT /course/progress/lesson', { material_id, duration }, doraToken);
    expect(await getStartLesson()).toBe(startLesson);
  }
});

test('a course starts from its first lesson once all videos are watched, even if it has a document', async () => {
  const { materials, lessons } = (await send('GET /course/info', { id: 301 })).body;
  for (const [index, { id: lessonId, duration }] of lessons.entries()) {
    // `find` returns the main material, because it's listed before the lesson's additional files.
    const { id: material_id, type } = materials.find(({ lesson_id }: { lesson_id: number }) => lesson_id === lessonId);
    // Moves the clock on by a second per lesson, so that each progress row gets a later date and
    // it's clear which lesson was watched last.
    await callTestControl('settings', { clock_shift_s: index });
    if (type === 'STREAM_HLS') await send('PUT /course/progress/lesson', { material_id, duration }, doraToken);
  }
  // The document has no progress but isn't offered: it comes before the lesson watched last, and
  // the search for skipped lessons only looks at videos.
  expect((await send('GET /course/info', { id: 301 }, doraToken)).body.start_lesson).toEqual({});
});

// Each row holds the search fields and the names expected in that order. The cases cover letter
// case, several instruments in one field, a misspelled word, a search without results and empty
// fields, which don't filter anything. `arrayContaining` allows further results.
test.each<[Fields, string[]]>([
  [{ text: 'BACH' }, ['Bach, One Voice at a Time']],
  [{ level: 3, instrument: '1,2', topics: 'ensemble' }, ['String Quartet Manners']],
  [{ instrument: 4, sort: 'date_uploaded' }, expect.arrayContaining(['Singing with the Breath You Have'])],
  [{ text: 'string quartett' }, ['String Quartet Manners']],
  [{ text: 'xylo' }, []],
  [{ text: '', level: '', instrument: 7 }, ['Trumpet without Tears']],
])('a search for %o finds %o', async (fields, expectedNames) => {
  expect(getNames((await send('GET /course/search', fields)).body.courses)).toEqual(expectedNames);
});

test('a search in the favorites also returns the ids of all favorites', async () => {
  await send('POST /course/favorite', { course_id: 312 }, annaToken);
  const { body } = await send('GET /course/favorite', { text: 'trumpet' }, annaToken);
  expect(getNames(body.courses)).toEqual(['Trumpet without Tears']);
  // 303 is a favorite in the sample data already. It's listed although the search text excludes it
  // from the courses.
  expect(body.favorites).toEqual([303, 312]);
});

test('a favorite course that is no longer in the catalog isn’t listed', async () => {
  // Inserted directly, because the endpoint would reject a course that isn't in the catalog.
  // `[{}]` expects exactly one course, whatever its fields.
  runInTransaction(() => insertAll('favouriteCourses', [{ user: 1, course: 999 }]));
  expect((await send('GET /course/favorite', {}, annaToken)).body).toMatchObject({ courses: [{}], favorites: [303] });
});

test('new threads are listed first and replies last, and deleting a thread deletes its replies', async () => {
  const postComment = async (body: string, parentId: number) =>
    (await send('POST /course/comment', { course_id: 304, body, parent_id: parentId }, annaToken)).body.id;
  const firstId = await postComment('first', 0);
  await postComment('second', 0);
  const replyId = await postComment('answer', firstId);
  // Answers a reply, and is expected below with the thread's first comment as its parent.
  await postComment('answer to the answer', replyId);
  const getComments = async () =>
    (await send('GET /course/comment', { course_id: 304 })).body.comments.map(
      ({ body, parent_id }: { body: string; parent_id: number }) => [body, parent_id],
    );
  expect(await getComments()).toEqual([
    ['second', 0],
    ['first', 0],
    ['answer', firstId],
    ['answer to the answer', firstId],
  ]);
  await send('DELETE /course/comment', { comment_id: firstId }, annaToken);
  expect(await getComments()).toEqual([['second', 0]]);
});

test('a missing rating or a 0 keeps the earlier rating', async () => {
  const getUserRating = async () =>
    (await send('GET /course/info', { id: 305 }, annaToken)).body.course.rating.user_rating;
  // The requests build on each other: the second and third rows must leave the 4 in place, and the
  // last one replaces it.
  for (const [fields, expectedRating] of [
    [{ rating: 4 }, 4],
    [{ rating: 0 }, 4],
    [{}, 4],
    [{ rating: 2 }, 2],
  ] as const) {
    await send('POST /rating/course', { id: 305, ...fields }, annaToken);
    expect(await getUserRating()).toBe(expectedRating);
  }
  expect((await send('POST /rating/course', { id: 305, rating: 6 }, annaToken)).status).toBe(422);
});

test('the sample courses contain the special cases that other tests need', async () => {
  const { materials, lessons } = (await send('GET /course/info', { id: 301 })).body;
  type Material = { lesson_id: number; name: string; placement: string; type: string };
  const lessonFiles = lessons.map(({ id }: { id: number }) =>
    materials.filter(
      ({ lesson_id, placement }: Material) => lesson_id === id && placement === 'LESSON_ADDITIONAL_FILES',
    ),
  );
  // Sorted, so that it doesn't matter which lessons have the files: eight of the ten have none,
  // one has one and one has three.
  expect(lessonFiles.map((list: Material[]) => list.length).sort()).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 1, 3]);
  // Two files share a name and the third name contains a path, so the sample data covers both
  // cases for code that saves files by name.
  expect(getNames(lessonFiles.find((list: Material[]) => list.length === 3))).toEqual([
    'Practice notes.pdf',
    'Practice notes.pdf',
    '../notes.pdf',
  ]);
  const mainMaterials = materials.filter(({ placement }: Material) => placement === 'LESSON_MAIN_MATERIAL');
  expect(mainMaterials.filter(({ type }: Material) => type === 'DOCUMENT')).toHaveLength(1);
  // A course without aims has an empty text here, not an empty HTML list.
  expect((await send('GET /course/info', { id: 302 })).body.course.requirements).toBe('');
});
