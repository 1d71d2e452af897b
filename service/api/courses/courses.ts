import { notFound } from '../../http/refusals';
import { type Asker, type Call, paged, router, signedIn } from '../../http/request';
import type { Course, Lesson, Material, User } from '../../records';
import { courseTopics } from '../../seed/courseChoices';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { escaped } from '../../text';
import { searchCourses } from './courseSearch';

export const courses = router();

/** What analytics call an entry. */
const trackingId = (id: number) => 7_000_000 + id;

const lessonsOf = ({ units }: Course): Lesson[] => units.flatMap(({ lessons }) => lessons);

export function findCourse(id: number): Course {
  const course = state.courses.get(id);
  if (!course) throw notFound('Course');
  return course;
}

export function findMaterial(id: number): { lesson: Lesson; material: Material } | undefined {
  for (const lesson of [...state.courses.values()].flatMap(lessonsOf)) {
    const material = [lesson.main, ...lesson.files].find((candidate) => candidate.id === id);
    if (material) return { lesson, material };
  }
  return undefined;
}

const toSummary = (course: Course, { origin }: Asker) => ({
  id: course.id,
  tracking_id: trackingId(course.id),
  name: course.name,
  level: course.level,
  duration: lessonsOf(course).reduce((sum, { duration }) => sum + duration, 0),
  lesson_count: lessonsOf(course).length,
  preview_link: `${origin}/files/courses/${course.id}.svg`,
});

const latestFirst = ({ lessons }: User, course: Course) =>
  lessonsOf(course)
    .flatMap(({ id }) => (lessons.has(id) ? [{ id, ...lessons.get(id)! }] : []))
    .sort((a, b) => b.date - a.date);

/** Courses begun, with videos left to watch, the latest first. */
function begun(user: User): Course[] {
  const dates = new Map([...state.courses.values()].map((course) => [course, latestFirst(user, course)[0]?.date ?? 0]));
  const isOpen = ({ id, main }: Lesson) => !main.score && !user.lessons.get(id)?.isDone;
  return [...dates]
    .filter(([course, date]) => date && lessonsOf(course).some(isOpen))
    .sort(([, a], [, b]) => b - a)
    .map(([course]) => course);
}

courses.get('/course/section', (c) => {
  const { user } = c.var;
  const all = [...state.courses.values()];
  const forStrings = all.filter(({ instrument }) => [2, 3].includes(instrument));
  const sections = [
    { title: 'Continue studying', data: user ? begun(user) : [], view_all_data: [] },
    { title: "Editor's picks", data: forStrings.slice(0, 5), view_all_data: { instrument: '2,3' } },
    { title: 'Piano courses', data: all.filter(({ instrument }) => instrument === 1), view_all_data: [] },
  ];
  return c.json({
    sections: sections
      .filter(({ data }) => data.length)
      .map((section) => ({ ...section, data: section.data.map((course) => toSummary(course, c.var)) })),
  });
});

courses.on('OPTIONS', '/course/search', (c) => c.json({ filters: searchCourses([], c.var.params).filters }));

courses.get('/course/search', (c) => {
  const { found, filters } = searchCourses([...state.courses.values()], c.var.params);
  const { items, _meta } = paged(c, found, 10);
  return c.json({ filters, courses: items.map((course) => toSummary(course, c.var)), total_count: _meta.totalCount });
});

/** A lesson's own material first: clients take the first one that they find. */
const toMaterials = ({ id, main, files }: Lesson) =>
  [main, ...files].map((material) => ({
    id: material.id,
    lesson_id: id,
    name: material.name,
    placement: material === main ? 'LESSON_MAIN_MATERIAL' : 'LESSON_ADDITIONAL_FILES',
    type: material.score ? 'DOCUMENT' : 'STREAM_HLS',
    tracking_id: trackingId(material.id),
    tracking: {},
  }));

courses.get('/course/info', (c) => {
  const course = findCourse(c.var.params.id('id'));
  const { user, origin } = c.var;
  const lessons = lessonsOf(course);
  const progress = user ? latestFirst(user, course) : [];
  const { preview_link: _, ...summary } = toSummary(course, c.var);
  return c.json({
    course: {
      ...summary,
      instrument_id: course.instrument,
      topics: course.topics.map((topic) => ({ name: courseTopics.get(topic) })),
      description: `<p>${escaped(course.description)}</p>`,
      requirements: course.aims.length
        ? `<ul>${course.aims.map((aim) => `<li>${escaped(aim)}</li>`).join('')}</ul>`
        : '',
      web_url: `${origin}/static/courses/${course.id}`,
      rating: { user_rating: (user && course.ratings.get(user.id)) ?? 0 },
    },
    units: course.units.map((unit) => ({
      tracking_id: trackingId(unit.id),
      name: unit.name,
      lesson_position: unit.lessons.map(({ id }) => id),
    })),
    lessons: lessons.map(({ id, name, duration }, i) => ({
      id,
      tracking_id: trackingId(id),
      name,
      duration,
      order: i + 1,
    })),
    materials: lessons.flatMap(toMaterials),
    progress: progress.map(({ id, isDone, position }) => ({
      lesson_id: id,
      status: isDone ? 2 : 1,
      duration: position,
    })),
    start_lesson: { id: progress[0]?.id ?? lessons[0]!.id },
    tracking: {},
  });
});

function namedMaterial(c: Call) {
  const found = findMaterial(c.var.params.id('material_id'));
  if (!found) throw notFound('Material');
  return found;
}

courses.get('/course/content', (c) => {
  const { material } = namedMaterial(c);
  return c.json({ url: `${c.var.origin}/files/courses/${material.id}/${material.score ? 'file.pdf' : 'index.m3u8'}` });
});

/** All of them on one page. */
courses.get('/course/favorite', (c) => {
  const { favouriteCourses } = signedIn(c);
  const { found, filters } = searchCourses([...favouriteCourses].map(findCourse), c.var.params);
  const { items } = paged(c, found, found.length || 1);
  return c.json({
    courses: items.map((course) => toSummary(course, c.var)),
    filters,
    favorites: [...favouriteCourses],
  });
});

courses.post('/course/favorite', (c) => {
  signedIn(c).favouriteCourses.add(findCourse(c.var.params.id('course_id')).id);
  return c.json({});
});

courses.delete('/course/favorite', (c) => {
  signedIn(c).favouriteCourses.delete(findCourse(c.var.params.id('course_id')).id);
  return c.json({});
});

courses.post('/course/progress/lesson', (c) => {
  const { lessons } = signedIn(c);
  const { id } = namedMaterial(c).lesson;
  if (!lessons.has(id)) lessons.set(id, { isDone: false, position: 0, date: now() });
  return c.json({});
});

/** Nine tenths are the whole lesson, and it stays done. */
courses.put('/course/progress/lesson', (c) => {
  const { lessons } = signedIn(c);
  const { params } = c.var;
  params.needed('duration');
  const position = params.number('duration')!;
  const { id, duration } = namedMaterial(c).lesson;
  const isDone = Math.floor((100 * position) / duration) >= 90 || Boolean(lessons.get(id)?.isDone);
  lessons.set(id, { isDone, position, date: now() });
  return c.json({});
});

courses.post('/rating/course', (c) => {
  const user = signedIn(c);
  const stars = c.var.params.whole('rating', 0, 5);
  const { ratings } = findCourse(c.var.params.id('id'));
  if (stars) ratings.set(user.id, stars);
  return c.json({});
});

courses.post('/course/feedback', (c) => {
  signedIn(c);
  for (const name of ['course_id', 'lesson_id', 'content_id', 'source']) c.var.params.needed(name);
  c.var.params.whole('rating', 0, 5);
  return c.json({});
});
