import type { CourseInfo, CourseLesson, CourseUnit } from '@/records/courseRecords';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';
import { getOpenCourseInfo } from './courseSelectors';
import { isCourseInFront, showFeedbackModal } from './feedbackThunks';
import { findLessonProgress, getMainMaterial, LessonStatus } from './lessons';
import { startProgress, updateProgress } from './progressThunks';

interface WatchedLesson {
  unit: CourseUnit;
  lesson: CourseLesson;
}

/** Minimum time between two progress reports. */
const reportIntervalSeconds = 5;

/** Wraps an event handler so that it does nothing once the course is closed. */
const withCourse =
  <Args extends unknown[]>(handler: (info: CourseInfo, ...args: Args) => void) =>
  (...args: Args) => {
    const info = getStoreValue(getOpenCourseInfo);
    if (info) handler(info, ...args);
  };

const getLessonIds = ({ course }: CourseInfo, lesson: CourseLesson) => ({
  course_id: course.tracking_id,
  lesson_id: lesson.tracking_id,
});

function reportPress(title: string, info: CourseInfo, lesson: CourseLesson) {
  reportEvent(title, { ...info.tracking, item: 'lesson', item_id: lesson.id, course_id: info.course.tracking_id });
  reportEvent(AnalyticsEvents.LESSON_PLAY_CLICK, getLessonIds(info, lesson));
}

function reportWatch(info: CourseInfo, { unit, lesson }: WatchedLesson, seconds: number) {
  const material = getMainMaterial(info, lesson);
  if (!material) return;
  reportEvent(AnalyticsEvents.LESSON_WATCH, {
    ...getLessonIds(info, lesson),
    content_index: lesson.order,
    content_id: material.tracking_id,
    content_type: material.type,
    content_placement: material.placement,
    content_length: lesson.duration,
    viewing_time: seconds,
    unit_id: unit.id,
    ...info.tracking,
    ...material.tracking,
  });
}

const createFullScreenHandler = (value: 'on' | 'off') =>
  withCourse(({ tracking }) => reportEvent(AnalyticsEvents.LESSON_FULL_MODE_TURN, { ...tracking, value }));

export type PlaybackHandlers = ReturnType<typeof createLessonTracker>['playbackHandlers'];

/** Tracks what is watched on a course screen: reports viewing times as events and sends the position to the service. */
export function createLessonTracker(current: WatchedLesson) {
  /** Position where the current stretch of viewing started, or 0 if that's unknown. */
  let startPosition = 0;
  let isPaused = true;
  let lastReportTime = -Infinity;

  /** Opens the feedback sheet if it's due. Before that, completes a lesson that has ended before its last report. */
  async function finishLesson(info: CourseInfo) {
    const { lesson } = current;
    const material = getMainMaterial(info, lesson);
    if (material && findLessonProgress(info.progress, lesson.id)?.status !== LessonStatus.completed)
      await store.dispatch(updateProgress(material.id, lesson.duration, lesson, material.tracking_id));
    // If the user has gone on meanwhile, the sheet opens at the end of the next video.
    if (current.lesson === lesson && getStoreValue(isCourseInFront(info.course.id)))
      store.dispatch(showFeedbackModal());
  }

  /** Event handlers for a video player. Positions are in seconds. */
  const playbackHandlers = {
    onProgress: withCourse((info, position: number) => {
      if (performance.now() - lastReportTime < reportIntervalSeconds * 1000) return;
      lastReportTime = performance.now();
      startPosition ||= position;
      const watchedSeconds = Math.round(position - startPosition);
      const material = getMainMaterial(info, current.lesson);
      if (!material || watchedSeconds <= 0) return;
      reportWatch(info, current, watchedSeconds % reportIntervalSeconds || reportIntervalSeconds);
      void store.dispatch(updateProgress(material.id, position, current.lesson, material.tracking_id));
    }),
    onPlay: withCourse((info, position: number) => {
      startPosition = position;
      isPaused = false;
      reportPress(AnalyticsEvents.LESSON_PLAY, info, current.lesson);
    }),
    onPause: withCourse((info, position: number) => {
      isPaused = true;
      const watchedSeconds = startPosition && Math.round(position - startPosition);
      if (watchedSeconds > 0) {
        reportWatch(info, current, watchedSeconds);
        startPosition = 0;
      }
      reportPress(AnalyticsEvents.LESSON_PAUSE, info, current.lesson);
    }),
    onSeek() {
      startPosition = 0;
    },
    onReadyForDisplay: withCourse((info) => {
      const material = getMainMaterial(info, current.lesson);
      if (!material || findLessonProgress(info.progress, current.lesson.id)) return;
      reportEvent(AnalyticsEvents.LESSON_START, { ...info.tracking });
      void store.dispatch(startProgress(material.id, current.lesson.id));
    }),
    onEnd: withCourse((info) => {
      void finishLesson(info);
      reportEvent(AnalyticsEvents.LESSON_END, { ...info.tracking });
    }),
    onFullScreenMode: createFullScreenHandler('on'),
    onNormalMode: createFullScreenHandler('off'),
  };

  /** Starts tracking another lesson, unless it has no main material: then the previous lesson keeps playing. */
  const selectLesson = withCourse((info, selected: WatchedLesson) => {
    reportEvent(AnalyticsEvents.LESSON_CLICK, getLessonIds(info, selected.lesson));
    startPosition = 0;
    if (getMainMaterial(info, selected.lesson)) current = selected;
    if (!isPaused) reportEvent(AnalyticsEvents.LESSON_PLAY_CLICK, getLessonIds(info, selected.lesson));
  });

  return { playbackHandlers, selectLesson };
}
