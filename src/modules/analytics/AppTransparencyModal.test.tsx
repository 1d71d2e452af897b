/*
 * Tests the permission component with the app's store, while the platform's request and the event
 * reporter are mocks. Each test chooses the platform's answer, renders the component, and then
 * checks the stored status, the reported events or the number of requests. The store is reset
 * before each test, because a status left by another test would suppress the request.
 */
import { render } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { setEventReporter } from '@/reporting';
import { switchUser, getStoreValue, resetStoreState, store, StoreProvider } from '@/store';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { AppTransparencyModal } from './AppTransparencyModal';

/**
 * Vitest moves `vi.mock` above the imports, so the function that its factory uses has to be
 * created just as early.
 */
const requestPermission = vi.hoisted(() => vi.fn());
vi.mock('@platform', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  requestTrackingPermission: requestPermission,
}));

prepareApp();
const reportEvent = vi.fn();
setEventReporter(reportEvent);
const { actions, props } = analyticsStoreChunk;
const renderModal = () =>
  render(
    <StoreProvider store={store}>
      <AppTransparencyModal />
    </StoreProvider>,
  );

beforeEach(() => {
  store.dispatch(resetStoreState());
  reportEvent.mockClear();
  // Unlike `mockClear`, this also removes the answers that the previous test has set.
  requestPermission.mockReset();
});

const modalShownTitle = 'Tour Install: transparency modal show';
test.each([
  ['unavailable', []],
  ['authorized', [modalShownTitle, 'Tour Install: allow click']],
  ['denied', [modalShownTitle, 'Tour Install: ask not to track click']],
])('the tracking permission "%s" is stored and reported', async (status, titles) => {
  requestPermission.mockResolvedValue(status);
  renderModal();
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe(status));
  expect(reportEvent.mock.calls.map(([title]) => title)).toEqual([...titles, 'Transparency Modal']);
  expect(reportEvent).toHaveBeenLastCalledWith('Transparency Modal', { ui: status });
  expect(requestPermission).toHaveBeenCalledOnce();
});

test.each([
  ['denied', 0],
  ['not-determined', 1],
])('if the stored tracking permission is "%s", the app requests it %d times', (status, times) => {
  requestPermission.mockResolvedValue(status);
  store.dispatch(actions.setTrackingTransparencyStatus(status));
  // `render` also runs the effects, so the requests can be counted right away. Storing
  // "not-determined" again doesn't change the status, so there is no second request.
  renderModal();
  expect(requestPermission).toHaveBeenCalledTimes(times);
});

test('a guest’s tracking permission moves to their account, and the next guest is asked again', async () => {
  // The first request gets a different answer from later ones, which shows whose answer is stored.
  requestPermission.mockResolvedValueOnce('authorized').mockResolvedValue('denied');
  renderModal();
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized'));
  store.dispatch(switchUser(5));
  expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized');
  store.dispatch(switchUser());
  // The component is still mounted. The new guest has no status, so its effect asks again.
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('denied'));
  store.dispatch(switchUser(5));
  expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized');
  expect(requestPermission).toHaveBeenCalledTimes(2);
  store.dispatch(switchUser());
});
