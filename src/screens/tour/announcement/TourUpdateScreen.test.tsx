/*
 * Runs the announcement through real navigation and the store, once for a user with practice mode
 * and once for a user without it. Both tests open the screen with the same helper, then check the
 * routes, the stored tour id and the reported events.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { renderScreens } from '@/modules/render.test.setup';
import { getReportedParams, getReportedTitles } from '@/modules/startedApp.test.setup';
import { getStoreValue } from '@/store';
import { getRoutes, press, setExperiments, signInAnna, waitUntil } from '../tour.test.setup';
import TourUpdateScreen from './TourUpdateScreen';

const Empty = () => null;
/**
 * Registers empty screens around the announcement, so that closing it has a route to land on.
 * `act` flushes the effects, so the start of the announcement has already run when this returns.
 */
function openTourUpdate() {
  renderScreens([
    { name: Screen.start, component: Empty },
    { name: Screen.tourUpdate, component: TourUpdateScreen },
    { name: Screen.app, component: Empty },
  ]);
  act(() => NavigationService.replace(Screen.tourUpdate));
}
const getLastTourId = () => getStoreValue(marketingStoreChunk.props.getTourUpdateId);
const { getQuizAnswersNames, getQuizId } = quizStoreChunk.props;

// The quiz id needs polling because loading starts only after a delay of 500 ms. The rating is
// still unreported when the route has changed, which proves that closing doesn't wait for the
// device's review dialog.
test('the announcement asks for a review, and closes without waiting for it', async () => {
  setExperiments({ 5236: 1 });
  await signInAnna();
  openTourUpdate();
  expect(getLastTourId()).toBe(tourId);
  await waitUntil(() => expect(getStoreValue(getQuizId)).toBe(145));
  await press('Continue');
  await press('Leave review');
  expect(getRoutes()).toContain('Start');
  expect(getReportedParams('Rate: click button')).toEqual([{ source: 'tour_update' }]);
  expect(getReportedParams('Tour Update Rating')).toEqual([]);

  fireEvent.click(screen.getByTestId('device-review-rate'));
  await waitUntil(() =>
    expect(getReportedParams('Tour Update Rating')).toEqual([{ value: 5, funnel_source: 'digital_books_quiz' }]),
  );
  await waitUntil(() => expect(getStoreValue(getQuizAnswersNames)).toContain('Cello'));
});

// Without the experiment and the sign-in, the start is still reported, but the stored id keeps its
// old value because it is written only when there is news.
test('the announcement is skipped for users without practice mode', async () => {
  openTourUpdate();
  await waitUntil(() => expect(getRoutes()).toEqual(['App']));
  expect(getReportedTitles()).toEqual(['Tour Update End', 'Tour Update Start', 'Tour Update Step View']);
  expect(getLastTourId()).toBe(20240101);
});
