/*
 * Runs the marketing actions and thunks against the real store and reads the results back through
 * its selectors. It covers how the start mode follows from two build numbers, what happens to the
 * tour's counts when loading fails, and how the coach marks move on and end. The state is reset
 * before each test, so the expected defaults hold.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { platform } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { getStoreValue, resetStoreState, store } from '@/store';
import * as services from './marketingServices';
import { marketingStoreChunk } from './marketingStoreChunk';
import { marketingThunks } from './marketingThunks';

prepareApp();
const { actions, getRoot, props } = marketingStoreChunk;
// `void` keeps the hook from returning a value, since Vitest would run a returned function as
// cleanup.
beforeEach(() => void store.dispatch(resetStoreState()));

// Builds must compare as numbers: as text, "9" would come after "10", and the update would be
// missed. An older build or one that isn't a number counts as a general start.
test.each([
  [null, '9', 'install'],
  ['', '9', 'install'],
  ['9', '10', 'update'],
  ['10', '10', 'general'],
  ['10', '9', 'general'],
  ['beta', '10', 'general'],
])('if the last build was %s, starting build %s counts as "%s"', (lastBuild, currentBuild, mode) => {
  platform.buildNumber = currentBuild;
  store.dispatch(actions.setBuildNumber(lastBuild));
  store.dispatch(marketingThunks.checkStartMode());
  // The current build replaces the stored one, so the next start compares against it.
  expect(getStoreValue(getRoot)).toMatchObject({ startMode: mode, buildNumber: currentBuild });
});

test('the numbers that the tour shows don’t change if new ones can’t be loaded', async () => {
  const defaultCounts = { scoresNew: 199329, offScoresCount: 44751 };
  const fetchCounts = vi.spyOn(services, 'dynamicContentFieldService');
  fetchCounts.mockRejectedValueOnce(new Error('No network'));
  // The thunk must handle the failure itself, or this await would throw.
  await store.dispatch(marketingThunks.loadDynamicFieldContentCount());
  expect(getStoreValue(props.getContentFields)).toEqual(defaultCounts);
  fetchCounts.mockResolvedValueOnce({ scores_new: 5, scores_official: 7 });
  await store.dispatch(marketingThunks.loadDynamicFieldContentCount());
  expect(getStoreValue(props.getContentFields)).toEqual({ scoresNew: 5, offScoresCount: 7 });
});

test('coach marks advance tip by tip, and the sequence counts as finished after the last one', () => {
  const getCoachMarks = () => getStoreValue(props.getCoachMarkData);
  // With false, the tip about recently viewed scores is left out: one tip about the first score
  // plus four about the score screen make five.
  store.dispatch(actions.setCoachMarkStepsCustom(false));
  expect(getCoachMarks()).toMatchObject({ currentStep: 0, steps: { length: 5 } });
  // Jumps to the fourth tip and clears the id, so that an id seen later can only come from
  // finishing the sequence.
  store.dispatch(
    actions.setPartialFieldsCustom({ coachMarkData: { ...getCoachMarks(), coachMarkId: null, currentStep: 3 } }),
  );
  store.dispatch(actions.setNextStepCoachMark());
  expect(getCoachMarks()).toMatchObject({ currentStep: 4, coachMarkId: null });
  // Moves from index 4, the last of five tips, to 5. Going past the end is what records the id.
  store.dispatch(actions.setNextStepCoachMark());
  expect(getCoachMarks()).toMatchObject({ currentStep: 5, coachMarkId: 20240502 });
  // Closing empties the steps and sets -1, but keeps the id.
  store.dispatch(actions.resetCoachSteps());
  expect(getCoachMarks()).toEqual({ coachMarkId: 20240502, currentStep: -1, steps: [] });
});
