/*
 * Puts a progress and a text into the store and checks whether ProcessingModal shows that text,
 * with both ends of the range, 0 and 1, counting as not processing.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { changeProccessingProgressAction } from '@/legacy/scoreInfo';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { store } from '@/store';
import { ProcessingModal } from './ProcessingModal';

prepareApp();

test.each([
  [0, false],
  [0.5, true],
  [1, false],
])('the overlay is only shown during processing (progress: %d, shown: %s)', (progress, isShown) => {
  store.dispatch(changeProccessingProgressAction(progress, 'Loading fonts'));
  renderInApp(<ProcessingModal />);
  // queryByText returns null when nothing matches, so absence becomes false.
  expect(!!screen.queryByText('Loading fonts')).toBe(isShown);
});
