import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { setKeyboard } from '@platform/reactNative/keyboard';
import { asyncStorage } from '@/core';
import { changeActionSheetModalStatus, getActionSheetModalStatus } from '@/legacy/settings';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { coverScreen, events, signIn } from '@/modules/startedApp.test.setup';
import type { CourseInfo } from '@/records/courseRecords';
import { getStoreValue, store } from '@/store';
import { getSent } from '../../../service/testClient';
import { dora, open, prepare, slice, startAnew } from './courses.test.setup';
import { rateCourse, sendFeedback, showFeedbackModal, submitFeedback } from './feedbackThunks';
import { getCompletedLessons, getMainMaterial } from './lessons';
import { createLessonWatch } from './lessonWatch';
import { startProgress, updateProgress } from './progressThunks';

const { dispatch } = store;
const isSheetShown = () => getStoreValue(getActionSheetModalStatus);
const completed = () => getCompletedLessons(slice().courseInfo?.progress);

/** Without a position, to the lesson's end. */
function watchTo(info: CourseInfo, index: number, position?: number, duration?: number) {
  const lesson = info.lessons[index]!;
  const { id, tracking_id } = getMainMaterial(info, lesson)!;
  const played = { ...lesson, duration: duration ?? lesson.duration };
  return dispatch(updateProgress(id, position ?? lesson.duration, played, tracking_id));
}

beforeEach(() => startAnew(dora));

describe('progress', () => {
  test.each([
    [269.9, 300, 0],
    [270, 300, 1],
    [0, 0, 0],
    [1, 0, 1],
  ])('position %d of %d s completes %d lessons', async (position, duration, count) => {
    await watchTo(await open(301), 0, position, duration);
    expect(completed()).toBe(count);
  });

  test('a refused report completes nothing, and a late start takes no completion back', async () => {
    const info = await open(302);
    await prepare('PUT /course/progress/lesson');
    await watchTo(info, 0);
    expect(completed()).toBe(0);
    await watchTo(info, 0);
    await dispatch(startProgress(info.materials[0]!.id, info.lessons[0]!.id));
    expect(slice().courseInfo?.progress).toMatchObject([{ status: 2 }]);
  });

  test('an answer that comes in another course changes nothing there', async () => {
    const info = await open(302);
    const slow = holdAnswer('progress');
    const reporting = watchTo(info, 0);
    await slow.arrived;
    await open(301);
    await slow.release();
    await reporting;
    expect(slice().courseInfo?.progress).toEqual([]);
  });

  test('a guest sends none', async () => {
    await startAnew();
    const info = await open(302);
    await dispatch(startProgress(info.materials[0]!.id, info.lessons[0]!.id));
    await watchTo(info, 0);
    expect([await getSent('POST /course/progress/lesson'), await getSent('PUT /course/progress/lesson')]).toEqual([
      [],
      [],
    ]);
  });
});

describe('feedback', () => {
  /** Completes all lessons, one of them twice; answers after which ones the sheet opened, and how. */
  async function getOffers(id: number) {
    const info = await open(id);
    const offers = [];
    for (const index of [...info.lessons.keys()].flatMap((lesson) => (lesson === 2 ? [2, 2] : lesson))) {
      await watchTo(info, index);
      if (slice().needShowFeedbackModal) offers.push([index + 1, slice().feedbackStep, slice().feedbackParams.source]);
      dispatch(showFeedbackModal());
    }
    return offers;
  }

  test('is offered after the third lesson and after the last, which wins', async () => {
    expect(await getOffers(301)).toEqual([
      [3, 1, '3rd lesson complete'],
      [10, 0, 'course complete'],
    ]);
    expect(await getOffers(302)).toEqual([[3, 0, 'course complete']]);
  });

  test('an offer waits for its own course, and for no other', async () => {
    const info = await open(302);
    for (const index of info.lessons.keys()) await watchTo(info, index);
    await open(302);
    expect(slice().needShowFeedbackModal).toBe(true);
    await open(301);
    expect(slice().needShowFeedbackModal).toBe(false);
  });

  test.each([
    ['comes once its user has written their comment', Screen.courseMain, true],
    ['opens above no screen that they have gone to', Screen.profileMain, false],
  ])('an offer %s', async (_, screen, comes) => {
    const info = await open(302);
    for (const index of info.lessons.keys()) await watchTo(info, index);
    setKeyboard(300);
    dispatch(showFeedbackModal());
    expect([isSheetShown(), slice().needShowFeedbackModal]).toEqual([false, true]);
    coverScreen(screen);
    setKeyboard(0);
    expect(isSheetShown()).toBe(comes);
  });

  test('opened by its button before the video ends, it does not open again there', async () => {
    const info = await open(302);
    for (const index of info.lessons.keys()) await watchTo(info, index);
    await dispatch(rateCourse(302, 0, 1, 2, 3));
    dispatch(changeActionSheetModalStatus(false));
    dispatch(showFeedbackModal());
    expect(isSheetShown()).toBe(false);
  });

  test('sent before the video ends, it is not offered again there', async () => {
    const info = await open(302);
    for (const index of info.lessons.keys()) await watchTo(info, index);
    await dispatch(rateCourse(302, 4, 1, 2, 3));
    await dispatch(sendFeedback({ rating: 4, feedback_suggest: '' }));
    expect(slice().needShowFeedbackModal).toBe(false);
  });

  test('once sent, it is never asked for again', async () => {
    await open(302);
    await dispatch(rateCourse(302, 4, 1, 2, 3));
    expect([isSheetShown(), slice().feedbackStep, slice().userRating]).toEqual([true, 1, 3]);
    await dispatch(sendFeedback({ rating: 5, feedback_suggest: '' }));
    const [fields] = await getSent('POST /course/feedback');
    expect(fields).toMatchObject({
      course_id: '7000302',
      lesson_id: '2',
      content_id: '3',
      source: 'rating click',
      rating: '5',
    });
    expect(fields).not.toHaveProperty('feedback_suggest');
    expect([slice().feedbackStep, await asyncStorage.getItem('@sentFeedback-302')]).toEqual([2, 'true']);

    await dispatch(rateCourse(302, 2, 1, 2, 3));
    expect([slice().feedbackStep, slice().courseInfo?.course.rating?.user_rating]).toEqual([2, 2]);
    expect(await getOffers(302)).toEqual([]);
  });

  test('a refused rating is not shown, but feedback is offered all the same', async () => {
    await open(302);
    await prepare('POST /rating/course');
    await dispatch(rateCourse(302, 4, 1, 2, 3));
    expect([slice().courseInfo?.course.rating?.user_rating, events('Course Rating'), isSheetShown()]).toEqual([
      0,
      [],
      true,
    ]);
  });

  test('the last tapped star counts, also when the one before it is slow', async () => {
    await open(302);
    await prepare('POST /rating/course', { delay_ms: 300 });
    await Promise.all([3, 5].map((stars) => dispatch(rateCourse(302, stars, 1, 2, 3))));
    expect(slice().courseInfo?.course.rating?.user_rating).toBe(5);
    expect((await open(302)).course.rating?.user_rating).toBe(5);
  });

  test('its form opens above no other screen', async () => {
    await open(302);
    const rating = dispatch(rateCourse(302, 4, 1, 2, 3));
    coverScreen(Screen.profileMain);
    await rating;
    expect([slice().courseInfo?.course.rating?.user_rating, isSheetShown()]).toEqual([4, false]);
  });

  test('words without a star leave the earlier rating alone', async () => {
    await open(302);
    await dispatch(rateCourse(302, 4, 1, 2, 3));
    await dispatch(sendFeedback({ rating: 0, feedback_suggest: 'More humming' }));
    expect(await getSent('POST /rating/course')).toHaveLength(1);
    expect(await getSent('POST /course/feedback')).toMatchObject([{ feedback_suggest: 'More humming' }]);
    expect(slice().courseInfo?.course.rating?.user_rating).toBe(4);
  });

  test.each(['POST /rating/course', 'POST /course/feedback'])(
    'after a refused %s nobody is thanked',
    async (request) => {
      await open(302);
      await dispatch(rateCourse(302, 0, 1, 2, 3));
      await prepare(request);
      await dispatch(sendFeedback({ rating: 3, feedback_suggest: 'Fine' }));
      expect([slice().feedbackStep, await asyncStorage.getItem('@sentFeedback-302')]).toEqual([1, null]);
    },
  );

  test('a guest’s goes out after the sign-in', async () => {
    await startAnew();
    await open(302);
    await dispatch(rateCourse(302, 0, 1, 2, 3));
    await dispatch(submitFeedback({ rating: 3, feedback_suggest: 'Fine' }));
    expect([isSheetShown(), await getSent('POST /rating/course')]).toEqual([false, []]);
    await signIn(dora);
    await prepare('POST /course/feedback');
    const send = getStoreValue(authStoreChunk.props.getModalAction)!;
    send();
    await vi.waitFor(() => expect(isSheetShown(), 'refused, it can be sent again').toBe(true));
    send();
    await vi.waitFor(() => expect(slice().feedbackStep).toBe(2));
    expect(await getSent('POST /course/feedback')).toHaveLength(2);
  });
});

describe('watching', () => {
  beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }));
  afterEach(() => void vi.useRealTimers());

  async function startWatching() {
    await open(301);
    const unit = slice().units[0]!;
    const { events: player } = createLessonWatch({ unit, lesson: unit.lessons[0]! });
    function tickAt(...positions: number[]) {
      for (const position of positions) {
        vi.advanceTimersByTime(5000);
        player.onProgress(position);
        player.onProgress(position + 0.25);
      }
    }
    return { player, tickAt };
  }
  const viewingTimes = () => events('Lesson Watch').map(({ viewing_time }) => viewing_time);

  test('the first tick begins a stretch; each later one reports and sends the position, once in five seconds', async () => {
    const { player, tickAt } = await startWatching();
    player.onPlay(0);
    tickAt(1, 6, 8, 11, 13);
    expect(viewingTimes()).toEqual([5, 2, 5, 2]);
    expect(events('Lesson Watch')[0]).toMatchObject({ content_index: 1, content_length: 120, course_id: 7000301 });
    await vi.waitFor(async () => {
      const positions = (await getSent('PUT /course/progress/lesson')).map(({ duration }) => duration);
      expect(positions).toEqual(['6', '8', '11', '13']);
    });
  });

  test('a pause reports the whole stretch; what a seek skips was not watched', async () => {
    const { player, tickAt } = await startWatching();
    player.onPlay(10);
    player.onPause(22);
    player.onPlay(22);
    player.onSeek();
    tickAt(115);
    player.onSeek();
    player.onPause(60);
    expect(viewingTimes()).toEqual([12]);
    expect(events('Lesson: pause')).toHaveLength(2);
  });

  test('a lesson is started at its first frame, and not again in full screen', async () => {
    const { player } = await startWatching();
    player.onReadyForDisplay();
    await vi.waitFor(() => expect(slice().courseInfo?.progress).toMatchObject([{ status: 1, duration: 0 }]));
    player.onReadyForDisplay();
    expect(events('Lesson: start')).toHaveLength(1);
  });
});
