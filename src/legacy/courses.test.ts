/*
 * Runs sequences of course actions in a store and compares the resulting slice with the expected
 * fields. The table covers page counting, renamed filter keys, progress and rating of the open
 * course, and clearing the favorites. A separate test checks that progress and ratings leave the
 * state alone while no course is open.
 */
import { expect, test } from 'vitest';
import type { CourseInfo, CourseSummary, LessonProgress } from '@/records/courseRecords';
import { createAppStore } from '@/store';
import {
  appendCourses,
  clearFavoriteCourses,
  CoursesReducer,
  getCoursesState,
  setCourseInfo,
  setCourses,
  setFavoriteFilters,
  setFavoriteIds,
  setFilters,
  setLessonProgress,
  setUserRating,
  updateLessonProgress,
} from './courses';

const createStore = () => createAppStore({ storeTree: { courses: CoursesReducer } });
const createCourse = (id: number) => ({ id }) as CourseSummary;
/**
 * Has neither progress nor a rating, so the rows that use it also cover the handlers' defaults for
 * both.
 */
const openCourse = setCourseInfo({ course: { id: 1 }, lessons: [] } as unknown as CourseInfo);
/**
 * Entries of the same lesson differ only in status, which shows whether an update replaced the old
 * one.
 */
const createProgress = (lesson_id: number, status: number): LessonProgress => ({ lesson_id, status, duration: 0 });

/**
 * The level item has no key_word, so it is expected with the same fields before and after the
 * conversion.
 */
const apiFilters = { topics: [{ key_word: 'jazz', name: 'Jazz' }], level: [{ id: '1', name: 'Beginner' }] };
const filters = { topics: [{ keyword: 'jazz', name: 'Jazz' }], level: [{ id: '1', name: 'Beginner' }] };

test.each<[string, { type: string }[], object]>([
  [
    'appending a page increments the page number, even if the page is empty',
    [setCourses([createCourse(1)]), appendCourses([])],
    { courses: [createCourse(1)], coursesPage: 3 },
  ],
  [
    'a new search replaces the courses and resets the page number',
    [appendCourses([createCourse(1)]), setCourses([])],
    { courses: [], coursesPage: 2 },
  ],
  ['the key_word of a filter is stored as keyword', [setFilters(apiFilters)], { filters }],
  [
    'the key_word of a filter for favorites is stored as keyword',
    [setFavoriteFilters(apiFilters)],
    { favoriteFilters: filters },
  ],
  ['filters can be set back to null', [setFilters(apiFilters), setFilters(null)], { filters: null }],
  [
    'updated progress of a lesson keeps its position in the list',
    [
      openCourse,
      setLessonProgress(createProgress(1, 1)),
      updateLessonProgress(createProgress(2, 1)),
      updateLessonProgress(createProgress(1, 2)),
    ],
    { courseInfo: { course: { id: 1 }, lessons: [], progress: [createProgress(1, 2), createProgress(2, 1)] } },
  ],
  [
    'a course without a rating can be rated',
    [openCourse, setUserRating(4)],
    { courseInfo: { course: { id: 1, rating: { user_rating: 4 } } } },
  ],
  [
    'clearing the favorites keeps the list of courses',
    [setCourses([createCourse(1)]), setFavoriteIds([1]), setFavoriteFilters(apiFilters), clearFavoriteCourses()],
    { courses: [createCourse(1)], favoriteIds: [], favoriteFilters: null },
  ],
])('%s', (_, actions, expected) => {
  // A new store for each row keeps page numbers and the open course out of the next row.
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  expect(getCoursesState(store.getState())).toMatchObject(expected);
});

test('progress and ratings change nothing if no course is open', () => {
  const store = createStore();
  const previousState = store.getState();
  [setLessonProgress(createProgress(1, 1)), updateLessonProgress(createProgress(1, 1)), setUserRating(4)].forEach(
    store.dispatch,
  );
  // Compares references, so a handler that returned an equal copy of the state would fail here.
  expect(store.getState()).toBe(previousState);
});
