/*
 * Serves courses from the catalog in memory, and combines them with each user's favorites, ratings
 * and progress from the database. Clients report progress by material, but it's stored by lesson,
 * so those handlers look up the material's lesson first. Course info and the section for
 * continuing both derive their answer from progress rows sorted latest first. Ids from requests
 * are checked against the catalog before anything is written, while stored favorites may refer to
 * courses that have left it and are filtered when read.
 */
import { catalogueData } from '../../catalogueData';
import { getUnixTime } from '../../clock';
import { queryRows, db, queryFirstRow, executeUpdate } from '../../database/database';
import type { Row } from '../../database/schema';
import { notFound } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { type Viewer, getCurrentUserId, type Call, paginate, createRouter, requireUser } from '../../http/request';
import type { Course, Lesson, Material } from '../../records';
import { courseTopics } from '../../seed/courseChoices';
import { escapeMarkup } from '../../text';
import { addToggle } from '../toggles';
import { searchCourses } from './courseSearch';

export const courseRoutes = createRouter();

/** Returns the id that analytics use for a course, unit, lesson or material. */
const getTrackingId = (id: number) => 7_000_000 + id;

/**
 * Keeps the order of units and lessons, on which the numbering and the choice of the next lesson
 * depend.
 */
const getLessons = ({ units }: Course): Lesson[] => units.flatMap(({ lessons }) => lessons);

export function findCourse(id: number): Course {
  const course = catalogueData.courses.get(id);
  if (!course) throw notFound('Course');
  return course;
}

/**
 * Goes through the lessons of all courses until a main material or an additional file has the id.
 * Returns undefined if there is none, which `getRequestedMaterial` turns into an error.
 */
export function findMaterial(id: number): { lesson: Lesson; material: Material } | undefined {
  for (const lesson of [...catalogueData.courses.values()].flatMap(getLessons)) {
    const material = [lesson.mainMaterial, ...lesson.files].find((candidate) => candidate.id === id);
    if (material) return { lesson, material };
  }
  return undefined;
}

const toCourseReply = (course: Course, { origin }: Viewer) => ({
  id: course.id,
  tracking_id: getTrackingId(course.id),
  name: course.name,
  level: course.level,
  duration: getLessons(course).reduce((sum, { duration }) => sum + duration, 0),
  lesson_count: getLessons(course).length,
  preview_link: `${origin}/files/courses/${course.id}.svg`,
});

type Progress = Row<'lessonProgress'>;

/**
 * Returns the query rather than its rows, so that a caller can narrow it down to one lesson.
 */
const selectProgress = (userId: number) => db.selectFrom('lessonProgress').selectAll().where('user', '=', userId);

/** Returns a user's progress in the lessons of a course, latest first. */
const getCourseProgress = (progress: Progress[], course: Course) =>
  getLessons(course)
    .flatMap(({ id }) => progress.find(({ lesson }) => lesson === id) ?? [])
    .sort((a, b) => b.date - a.date);

/** Returns the courses that a user has started and that still have videos to watch, latest first. */
function getStartedCourses(userId: number): Course[] {
  // Loaded once for all courses, then divided among them in memory.
  const progress = queryRows(selectProgress(userId));
  const completedLessonIds = new Set(progress.flatMap(({ lesson, isDone }) => (isDone ? [lesson] : [])));
  // The first row is the latest, so its date stands for the whole course. A course without
  // progress gets 0, which the filter below drops.
  const dateByCourse = new Map(
    [...catalogueData.courses.values()].map((course) => [course, getCourseProgress(progress, course)[0]?.date ?? 0]),
  );
  // A main material with a score is a document, which has nothing to watch. A course with only
  // documents left is therefore not offered for continuing.
  const isUnwatchedVideo = ({ id, mainMaterial }: Lesson) => !mainMaterial.score && !completedLessonIds.has(id);
  return [...dateByCourse]
    .filter(([course, date]) => date && getLessons(course).some(isUnwatchedVideo))
    .sort(([, a], [, b]) => b - a)
    .map(([course]) => course);
}

courseRoutes.get('/course/section', (c) => {
  const allCourses = [...catalogueData.courses.values()];
  // The same two instruments are named in `view_all_data` below, so change both together, or the
  // full list won't match this preview.
  const stringInstrumentCourses = allCourses.filter(({ instrument }) => [2, 3].includes(instrument));
  const sections = [
    { title: 'Continue studying', data: getStartedCourses(getCurrentUserId(c.var)), view_all_data: [] },
    { title: "Editor's picks", data: stringInstrumentCourses.slice(0, 5), view_all_data: { instrument: '2,3' } },
    { title: 'Piano courses', data: allCourses.filter(({ instrument }) => instrument === 1), view_all_data: [] },
  ];
  // Leaves out empty sections, such as the first one for a user who hasn't started a course.
  return c.json({
    sections: sections
      .filter(({ data }) => data.length)
      .map((section) => ({ ...section, data: section.data.map((course) => toCourseReply(course, c.var)) })),
  });
});

// An empty list is enough, because the filters don't depend on the courses.
courseRoutes.on('OPTIONS', '/course/search', (c) => c.json({ filters: searchCourses([], c.var.params).filters }));

courseRoutes.get('/course/search', (c) => {
  const { results, filters } = searchCourses([...catalogueData.courses.values()], c.var.params);
  const { items, _meta } = paginate(c, results, 10);
  return c.json({
    filters,
    courses: items.map((course) => toCourseReply(course, c.var)),
    total_count: _meta.totalCount,
  });
});

/** Lists a lesson's main material first, because clients use the first one that they find. */
const toMaterialReplies = ({ id, mainMaterial, files }: Lesson) =>
  [mainMaterial, ...files].map((material) => ({
    id: material.id,
    lesson_id: id,
    name: material.name,
    placement: material === mainMaterial ? 'LESSON_MAIN_MATERIAL' : 'LESSON_ADDITIONAL_FILES',
    type: material.score ? 'DOCUMENT' : 'STREAM_HLS',
    tracking_id: getTrackingId(material.id),
    tracking: {},
  }));

/**
 * Finds the lesson to continue with: the one watched last or, if that's completed, the next one that isn't. If none is
 * left up to the end of the course, returns the first video that the user has skipped. Documents can't be completed.
 */
function findStartLesson(lessons: Lesson[], progress: Progress[]): Lesson | undefined {
  // `progress` has to be sorted latest first, as `getCourseProgress` returns it. Without progress,
  // the index is -1, and `Math.max` below makes the search begin at the first lesson.
  const latestIndex = lessons.findIndex(({ id }) => id === progress[0]?.lesson);
  const isCompleted = ({ id }: Lesson) => progress.some(({ lesson, isDone }) => lesson === id && isDone);
  const videos = lessons.filter(({ mainMaterial }) => !mainMaterial.score);
  // Take videos 1, 2 and 3, with 2 watched last and completed. The candidates are 2, 3, 1, 2, 3,
  // so 3 is returned. Once 3 is completed as well, they are 3, 1, 2, 3, and the skipped 1 is
  // returned. A document can be chosen from the first part, but not from the second.
  return [...lessons.slice(Math.max(latestIndex, 0)), ...videos].find((lesson) => !isCompleted(lesson));
}

courseRoutes.get('/course/info', (c) => {
  const course = findCourse(c.var.params.id('id'));
  const lessons = getLessons(course);
  const userId = getCurrentUserId(c.var);
  const progress = getCourseProgress(queryRows(selectProgress(userId)), course);
  const ratingQuery = db
    .selectFrom('courseRatings')
    .select('stars')
    .where('user', '=', userId)
    .where('course', '=', course.id);
  // Course info has the same summary as the lists, except for the preview link.
  const { preview_link: _, ...summary } = toCourseReply(course, c.var);
  return c.json({
    course: {
      ...summary,
      instrument_id: course.instrument,
      topics: course.topics.map((topic) => ({ name: courseTopics.get(topic) })),
      description: `<p>${escapeMarkup(course.description)}</p>`,
      requirements: course.aims.length
        ? `<ul>${course.aims.map((aim) => `<li>${escapeMarkup(aim)}</li>`).join('')}</ul>`
        : '',
      web_url: `${c.var.origin}/static/courses/${course.id}`,
      rating: { user_rating: queryFirstRow(ratingQuery)?.stars ?? 0 },
    },
    units: course.units.map((unit) => ({
      tracking_id: getTrackingId(unit.id),
      name: unit.name,
      lesson_position: unit.lessons.map(({ id }) => id),
    })),
    lessons: lessons.map(({ id, name, duration }, i) => ({
      id,
      tracking_id: getTrackingId(id),
      name,
      duration,
      order: i + 1,
    })),
    materials: lessons.flatMap(toMaterialReplies),
    progress: progress.map(({ lesson, isDone, position }) => ({
      lesson_id: lesson,
      status: isDone ? 2 : 1,
      duration: position,
    })),
    // Without an id, the app starts the first lesson from the beginning.
    start_lesson: { id: findStartLesson(lessons, progress)?.id },
    tracking: {},
  });
});

function getRequestedMaterial(c: Call) {
  const match = findMaterial(c.var.params.id('material_id'));
  if (!match) throw notFound('Material');
  return match;
}

courseRoutes.get('/course/content', (c) => {
  const { material } = getRequestedMaterial(c);
  // Uses the same distinction as `type` in the material replies: a material with a score is a PDF,
  // others are video playlists.
  return c.json({ url: `${c.var.origin}/files/courses/${material.id}/${material.score ? 'file.pdf' : 'index.m3u8'}` });
});

/** Returns the favorites that match the search as a single page, and the ids of all favorites. */
courseRoutes.get('/course/favorite', (c) => {
  const { id } = requireUser(c);
  // Ordered by row id, which also sets the order of the ids in `favorites`, as the search only
  // sorts the courses.
  const rows = queryRows(db.selectFrom('favouriteCourses').select('course').where('user', '=', id).orderBy('id'));
  // Leave out courses that are no longer in the catalog.
  const favorites = rows.flatMap(({ course }) => catalogueData.courses.get(course) ?? []);
  const { results, filters } = searchCourses(favorites, c.var.params);
  // Makes the page as large as the result. `|| 1` avoids a page size of 0 if nothing matches.
  const { items } = paginate(c, results, results.length || 1);
  return c.json({
    courses: items.map((course) => toCourseReply(course, c.var)),
    filters,
    favorites: favorites.map((course) => course.id),
  });
});

// `findCourse` throws for an id that isn't in the catalog, so no row is returned for it.
addToggle(courseRoutes, '/course/favorite', (c) => [
  'favouriteCourses',
  { user: requireUser(c).id, course: findCourse(c.var.params.id('course_id')).id },
]);

courseRoutes.post('/course/progress/lesson', (c) => {
  const { id: userId } = requireUser(c);
  const { id: lessonId } = getRequestedMaterial(c).lesson;
  // Marks the lesson as started. If it already has a row, `orIgnore` keeps its position,
  // completion and date.
  executeUpdate(
    db
      .insertInto('lessonProgress')
      .orIgnore()
      .values({ user: userId, lesson: lessonId, position: 0, date: getUnixTime() }),
  );
  return done(c);
});

/** Stores the position in a lesson. A lesson that has reached 90% stays completed. The app has the same limit. */
courseRoutes.put('/course/progress/lesson', (c) => {
  const { id: userId } = requireUser(c);
  const { params } = c.var;
  // Rejects a request without a duration, which the non-null assertion below relies on.
  params.required('duration');
  const position = params.number('duration')!;
  const { id: lessonId, duration } = getRequestedMaterial(c).lesson;
  // Has to be read before the row is replaced, because an earlier completion would be lost
  // otherwise.
  const previousProgress = queryFirstRow(selectProgress(userId).where('lesson', '=', lessonId));
  // The percentage is rounded down: in a lesson of 200 seconds, 179 give 89 and 180 give 90. An
  // earlier completion counts whatever the new position is, so going back in a video doesn't undo
  // it. `Number` turns the result into the 0 or 1 that the column holds.
  const isDone = Number(Math.floor((100 * position) / duration) >= 90 || previousProgress?.isDone === 1);
  // Replaces the whole row, including its date, which makes this the latest lesson and thus the
  // one where `findStartLesson` begins.
  executeUpdate(
    db.replaceInto('lessonProgress').values({ user: userId, lesson: lessonId, isDone, position, date: getUnixTime() }),
  );
  return done(c);
});

courseRoutes.post('/rating/course', (c) => {
  const { id: userId } = requireUser(c);
  const stars = c.var.params.integer('rating', 0, 5);
  const { id: courseId } = findCourse(c.var.params.id('id'));
  // There is one rating per user and course, and a new one replaces it. A 0 or a missing rating
  // leaves the stored one as it is, so a rating can be changed but not withdrawn here.
  if (stars) executeUpdate(db.replaceInto('courseRatings').values({ user: userId, course: courseId, stars }));
  return done(c);
});

courseRoutes.post('/course/feedback', (c) => {
  requireUser(c);
  for (const name of ['course_id', 'lesson_id', 'content_id', 'source']) c.var.params.required(name);
  c.var.params.integer('rating', 0, 5);
  return c.json({});
});
