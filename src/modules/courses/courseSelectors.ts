import { type CoursesState, getCoursesState } from '@/legacy/courses';
import type { CourseFilterSelection } from '@/records/courseRecords';
import type { RootState } from '@/store';

/** One field of the slice, so that a component is drawn anew for that field alone. */
export const fromCourses =
  <Field extends keyof CoursesState>(field: Field) =>
  (state: RootState) =>
    getCoursesState(state)[field];

/** The typed words are no filter. */
export const countFilters = ({ text: _text, ...groups }: CourseFilterSelection) =>
  Object.values(groups).filter((values) => values.length).length;

export const getCourseInfo = fromCourses('courseInfo');

export const getOpenCourseId = (state: RootState) => getCourseInfo(state)?.course.id;

export const getIsFavoriteCourse = (id?: number) => (state: RootState) =>
  id !== undefined && getCoursesState(state).favoriteIds.includes(id);

/** The favourites bring the same levels, for those who come from the library without a look at the catalogue. */
export const getLevelName = (level: number) => (state: RootState) => {
  const { filters, favoriteFilters } = getCoursesState(state);
  return (filters ?? favoriteFilters)?.['level']?.find(({ id }) => Number(id) === level)?.name;
};
