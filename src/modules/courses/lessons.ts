import type { CourseInfo, CourseLesson, CourseUnit, LessonProgress } from '@/records/courseRecords';

export const LessonStatus = { started: 1, completed: 2 } as const;

/** Type of a material that is a video. A main material of any other type is a document. */
export const STREAM_HLS = 'STREAM_HLS';

export const buildUnits = ({ units, lessons }: CourseInfo): CourseUnit[] =>
  units.map(({ tracking_id, name, lesson_position }) => ({
    id: tracking_id,
    name,
    lessons: lesson_position.flatMap((id) => lessons.find((lesson) => lesson.id === id) ?? []),
  }));

/** Returns the index of the unit that contains a lesson, and the index of the lesson within that unit. */
export function findLessonIndexes(units: CourseUnit[], id?: number) {
  for (const [unitIndex, { lessons }] of units.entries()) {
    const lessonIndex = lessons.findIndex((lesson) => lesson.id === id);
    if (lessonIndex >= 0) return { unitIndex, lessonIndex };
  }
  return undefined;
}

export const getMainMaterial = ({ materials }: CourseInfo, { id }: CourseLesson) =>
  materials.find(({ lesson_id, placement }) => lesson_id === id && placement === 'LESSON_MAIN_MATERIAL');

export const getAdditionalFiles = ({ materials }: CourseInfo, { id }: CourseLesson) =>
  materials.filter(({ lesson_id, placement }) => lesson_id === id && placement === 'LESSON_ADDITIONAL_FILES');

export const findLessonProgress = (progress: LessonProgress[] | undefined, lessonId?: number) =>
  progress?.find(({ lesson_id }) => lesson_id === lessonId);

export const getCompletedLessons = (progress?: LessonProgress[]) =>
  progress?.filter(({ status }) => status === LessonStatus.completed).length ?? 0;
