/*
 * Holds the state of the course screens: the course list with its filters, the open course with
 * its units, video and comments, the favorites, and the feedback sheet. Callers pass the results
 * of their requests to the action creators, and the reducer either copies them to the state or
 * derives several fields from them, such as a list, its failure flag and its page number. Progress
 * and ratings are stored inside the course info, so setCourseInfo has to run before they can
 * change.
 */
import type {
  ApiCourseFilters,
  CourseComment,
  CourseFeedbackParams,
  CourseFilters,
  CourseFilterSelection,
  CourseInfo,
  CoursesSection,
  CourseSummary,
  CourseUnit,
  LessonProgress,
} from '@/records/courseRecords';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/**
 * These values are also what getCoursesState returns while the slice isn't in the store, so they
 * must not be mutated.
 */
const initialState = {
  isLoadingSections: false,
  sections: [] as CoursesSection[],
  filters: null as CourseFilters | null,
  isLoadingCourses: false,
  courses: [] as CourseSummary[],
  /** Whether the first page of courses failed to load. */
  haveCoursesFailed: false,
  /** Next page to request. */
  coursesPage: 1,
  selectedFilters: {} as CourseFilterSelection,
  isLoadingCourseInfo: false,
  courseInfo: null as CourseInfo | null,
  units: [] as CourseUnit[],
  /** URL of the current lesson's video. */
  content: null as string | null,
  isMaterialsLoading: false,
  loadingMaterialIndex: 0,
  favoriteCourses: [] as CourseSummary[],
  haveFavoritesFailed: false,
  favoriteIds: [] as number[],
  favoriteFilters: null as CourseFilters | null,
  favoriteSelectedFilters: {} as CourseFilterSelection,
  comments: [] as CourseComment[],
  /** Whether the service returned only the latest comments and the user's own, because there are too many. */
  hasOlderComments: false,
  /** Replies, by the id of the comment that they belong to. */
  commentsThreads: {} as Record<number, CourseComment[]>,
  /** Step of the feedback sheet: 0 congratulates the user, 1 asks for feedback, and 2 says thank you. */
  feedbackStep: 0,
  /** Index of the star that is selected in the feedback sheet, or -1 for none. */
  userRating: -1,
  feedbackParams: { lessonId: 0, contentId: 0, source: '' } as CourseFeedbackParams,
  needShowFeedbackModal: false,
};
export type CoursesState = typeof initialState;

/** Renames the service's `key_word` to `keyword`. */
const readFilters = (filters: ApiCourseFilters | null | undefined): CourseFilters | null =>
  filters
    ? Object.fromEntries(
        Object.entries(filters).map(([groupKey, items]) => [
          groupKey,
          items.map(({ key_word, ...item }) => (key_word === undefined ? item : { ...item, keyword: key_word })),
        ]),
      )
    : null;

/** Changes the open course. Does nothing if no course is open. */
const changeCourse = (state: CoursesState, getChanges: (info: CourseInfo) => Partial<CourseInfo>) =>
  state.courseInfo ? { courseInfo: { ...state.courseInfo, ...getChanges(state.courseInfo) } } : state;

/**
 * Handlers return the changed fields only. Those that use changeCourse may return the state
 * itself, which keeps its reference and so signals no change.
 */
export const CoursesReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.SET_IS_LOADING_SECTIONS]: ['isLoadingSections'],
  [ActionTypes.SET_COURSES_SECTIONS]: ['sections'],
  // The item { key_word: 'jazz', name: 'Jazz' } is stored as { name: 'Jazz', keyword: 'jazz' },
  // and an item without key_word keeps its fields. Null stays null and so clears the filters.
  [ActionTypes.SET_COURSES_FILTERS]: (_, { filters }: { filters: ApiCourseFilters | null }) => ({
    filters: readFilters(filters),
  }),
  [ActionTypes.SET_IS_LOADING_COURSES]: ['isLoadingCourses'],
  // An empty array is a successful search without results, while null is a failed one. Both store
  // an empty list, but only null sets `haveCoursesFailed`.
  [ActionTypes.SET_COURSES]: (_, { courses }: { courses: CourseSummary[] | null }) => ({
    courses: courses ?? [],
    haveCoursesFailed: !courses,
    coursesPage: 2,
  }),
  // An empty page counts, too: after setCourses, appending [] moves `coursesPage` from 2 to 3. The
  // failure flag stays, because it describes the first page.
  [ActionTypes.APPEND_COURSES]: (state, { courses }: { courses: CourseSummary[] }) => ({
    courses: [...state.courses, ...courses],
    coursesPage: state.coursesPage + 1,
  }),
  [ActionTypes.SET_SELECTED_FILTERS]: ['selectedFilters'],
  [ActionTypes.SET_IS_LOADING_COURSE_INFO]: ['isLoadingCourseInfo'],
  [ActionTypes.SET_COURSE_INFO]: ['courseInfo'],
  [ActionTypes.SET_COURSE_UNITS]: ['units'],
  [ActionTypes.SET_COURSE_CONTENT]: ['content'],
  [ActionTypes.SET_IS_MATERIALS_LOADING]: ['isMaterialsLoading'],
  [ActionTypes.SET_LOADING_MATERIAL_INDEX]: ['loadingMaterialIndex'],
  // Null has the same meaning as for SET_COURSES, but favorites have no page number, as they are
  // replaced as a whole.
  [ActionTypes.SET_FAVORITE_COURSES]: (_, { favoriteCourses }: { favoriteCourses: CourseSummary[] | null }) => ({
    favoriteCourses: favoriteCourses ?? [],
    haveFavoritesFailed: !favoriteCourses,
  }),
  [ActionTypes.SET_FAVORITE_IDS]: ['favoriteIds'],
  // Uses the same conversion as the filters of the course list, so that both have one shape in the
  // state.
  [ActionTypes.SET_FAVORITE_FILTERS]: (_, { favoriteFilters }: { favoriteFilters: ApiCourseFilters | null }) => ({
    favoriteFilters: readFilters(favoriteFilters),
  }),
  [ActionTypes.SET_FAVORITE_SELECTED_FILTERS]: ['favoriteSelectedFilters'],
  [ActionTypes.SET_COMMENTS]: ['comments', 'hasOlderComments'],
  [ActionTypes.SET_COMMENTS_THREADS]: ['commentsThreads'],
  // Adds the entry without looking for one of the same lesson, so it suits lessons that have no
  // progress yet. A missing `progress` counts as an empty list.
  [ActionTypes.SET_LESSON_PROGRESS]: (state, { lessonProgress }: { lessonProgress: LessonProgress }) =>
    changeCourse(state, ({ progress = [] }) => ({ progress: [...progress, lessonProgress] })),
  // Replaces the lesson's entry, or adds one if there is none, so repeated updates don't make the
  // list grow.
  [ActionTypes.UPDATE_LESSON_PROGRESS]: (state, { lessonProgress }: { lessonProgress: LessonProgress }) =>
    changeCourse(state, ({ progress = [] }) => {
      // With entries for lessons 1 and 2, an update of lesson 1 finds index 0, and lesson 2 stays
      // second.
      const index = progress.findIndex((entry) => entry.lesson_id === lessonProgress.lesson_id);
      // The check for -1 is needed because `with` counts negative indexes from the end: it would
      // overwrite the last entry, or throw for an empty list. It returns a copy, so the stored
      // array isn't mutated.
      return { progress: index < 0 ? [...progress, lessonProgress] : progress.with(index, lessonProgress) };
    }),
  // Spreading a missing rating adds nothing, so an unrated course gets { user_rating: 4 }. Other
  // fields of an existing rating stay.
  [ActionTypes.SET_USER_RATING]: (state, { user_rating }: { user_rating: number }) =>
    changeCourse(state, ({ course }) => ({ course: { ...course, rating: { ...course.rating, user_rating } } })),
  [ActionTypes.SET_COURSE_FEEDBACK_STEP]: ['feedbackStep'],
  [ActionTypes.SET_COURSE_USER_RATING]: ['userRating'],
  [ActionTypes.SET_COURSE_FEEDBACK_PARAMS]: ['feedbackParams'],
  [ActionTypes.SET_NEED_SHOW_FEEDBACK_MODAL]: ['needShowFeedbackModal'],
  // Resets the five fields about favorites, including the selected filters, and leaves the course
  // list and its own filters alone.
  [ActionTypes.CLEAR_FAVORITE_COURSES]: () => ({
    favoriteCourses: [],
    haveFavoritesFailed: false,
    favoriteIds: [],
    favoriteFilters: null,
    favoriteSelectedFilters: {},
  }),
});

export const setIsLoadingSections = CoursesReducer.createSetter(ActionTypes.SET_IS_LOADING_SECTIONS);
export const setSections = CoursesReducer.createSetter(ActionTypes.SET_COURSES_SECTIONS);
export const setFilters = (filters: ApiCourseFilters | null) =>
  CoursesReducer.action(ActionTypes.SET_COURSES_FILTERS, { filters });
export const setIsLoadingCourses = CoursesReducer.createSetter(ActionTypes.SET_IS_LOADING_COURSES);
/** Pass null if the courses couldn't be loaded. */
export const setCourses = (courses: CourseSummary[] | null) =>
  CoursesReducer.action(ActionTypes.SET_COURSES, { courses });
/**
 * Meant for pages after the first, which setCourses stores and from which the page count restarts.
 */
export const appendCourses = (courses: CourseSummary[]) =>
  CoursesReducer.action(ActionTypes.APPEND_COURSES, { courses });
export const setSelectedFilters = CoursesReducer.createSetter(ActionTypes.SET_SELECTED_FILTERS);

export const setIsLoadingCourseInfo = CoursesReducer.createSetter(ActionTypes.SET_IS_LOADING_COURSE_INFO);
/**
 * Replaces the whole info, so progress and ratings that were added to the previous one are lost
 * unless the new info contains them.
 */
export const setCourseInfo = CoursesReducer.createSetter(ActionTypes.SET_COURSE_INFO);
export const setCourseUnits = CoursesReducer.createSetter(ActionTypes.SET_COURSE_UNITS);
export const setCourseContent = CoursesReducer.createSetter(ActionTypes.SET_COURSE_CONTENT);
export const setIsMaterialsLoading = CoursesReducer.createSetter(ActionTypes.SET_IS_MATERIALS_LOADING);
/** Sets the row of the material that is downloading, or -1 for none. */
export const setLoadingMaterialIndex = CoursesReducer.createSetter(ActionTypes.SET_LOADING_MATERIAL_INDEX);

/** Pass null if the favorites couldn't be loaded. */
export const setFavoriteCourses = (favoriteCourses: CourseSummary[] | null) =>
  CoursesReducer.action(ActionTypes.SET_FAVORITE_COURSES, { favoriteCourses });
/**
 * Ids and courses of the favorites are stored separately, and neither setter updates the other.
 */
export const setFavoriteIds = CoursesReducer.createSetter(ActionTypes.SET_FAVORITE_IDS);
export const setFavoriteFilters = (favoriteFilters: ApiCourseFilters | null) =>
  CoursesReducer.action(ActionTypes.SET_FAVORITE_FILTERS, { favoriteFilters });
export const setFavoriteSelectedFilters = CoursesReducer.createSetter(ActionTypes.SET_FAVORITE_SELECTED_FILTERS);
export const clearFavoriteCourses = () => CoursesReducer.action(ActionTypes.CLEAR_FAVORITE_COURSES);

/**
 * Sends both fields in one action, so that the flag describes the list that it is stored with.
 */
export const setComments = (comments: CourseComment[], hasOlderComments: boolean) =>
  CoursesReducer.action(ActionTypes.SET_COMMENTS, { comments, hasOlderComments });
/**
 * Replaces the whole map, so threads that should stay have to be included.
 */
export const setCommentsThreads = CoursesReducer.createSetter(ActionTypes.SET_COMMENTS_THREADS);

export const setLessonProgress = (lessonProgress: LessonProgress) =>
  CoursesReducer.action(ActionTypes.SET_LESSON_PROGRESS, { lessonProgress });
/**
 * Unlike setLessonProgress, this can be called for a lesson that already has an entry.
 */
export const updateLessonProgress = (lessonProgress: LessonProgress) =>
  CoursesReducer.action(ActionTypes.UPDATE_LESSON_PROGRESS, { lessonProgress });
/**
 * Changes the rating of the open course, whereas setFeedbackUserRating only stores the star
 * selected in the feedback sheet.
 */
export const setUserRating = (user_rating: number) =>
  CoursesReducer.action(ActionTypes.SET_USER_RATING, { user_rating });

export const setCourseFeedbackStep = CoursesReducer.createSetter(ActionTypes.SET_COURSE_FEEDBACK_STEP);
export const setFeedbackUserRating = CoursesReducer.createSetter(ActionTypes.SET_COURSE_USER_RATING);
export const setFeedbackParams = CoursesReducer.createSetter(ActionTypes.SET_COURSE_FEEDBACK_PARAMS);
export const setNeedShowFeedbackModal = CoursesReducer.createSetter(ActionTypes.SET_NEED_SHOW_FEEDBACK_MODAL);

/**
 * The reducer has to be in the store under the key `courses`, or this returns the initial values.
 */
export const getCoursesState = createSliceSelector('courses', initialState);
