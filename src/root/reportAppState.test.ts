/*
 * Sends the states of one trip to the background and back through `reportAppState`, and compares
 * the complete list of reported events. No screen is open, so the source has only null values.
 */
import { expect, test, vi } from 'vitest';
import { setEventReporter } from '@/reporting';
import { reportAppState } from './reportAppState';

test('leaving the app and returning are reported in order', () => {
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  (['inactive', 'background', 'active'] as const).forEach(reportAppState);
  const source = { routeName: null, routeParams: null };
  expect(reportEvent.mock.calls).toEqual([
    ['App: minimize', { source }],
    ['App: end', undefined],
    ['Temp App End', undefined],
    ['App: maximize', { source }],
  ]);
});
