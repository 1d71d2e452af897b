import { render } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { setEventReporter } from '@/reporting';
import { switchUser, getStoreValue, resetStoreState, store, StoreProvider } from '@/store';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { AppTransparencyModal } from './AppTransparencyModal';

const request = vi.hoisted(() => vi.fn());
vi.mock('@platform', async (load) => ({ ...(await load<object>()), requestTrackingPermission: request }));

prepareApp();
const reportEvent = vi.fn();
setEventReporter(reportEvent);
const { actions, props } = analyticsStoreChunk;
const draw = () =>
  render(
    <StoreProvider store={store}>
      <AppTransparencyModal />
    </StoreProvider>,
  );

beforeEach(() => {
  store.dispatch(resetStoreState());
  reportEvent.mockClear();
  request.mockReset();
});

const shown = 'Tour Install: transparency modal show';
test.each([
  ['unavailable', []],
  ['authorized', [shown, 'Tour Install: allow click']],
  ['denied', [shown, 'Tour Install: ask not to track click']],
])('the tracking permission "%s" is stored and reported', async (answer, titles) => {
  request.mockResolvedValue(answer);
  draw();
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe(answer));
  expect(reportEvent.mock.calls.map(([title]) => title)).toEqual([...titles, 'Transparency Modal']);
  expect(reportEvent).toHaveBeenLastCalledWith('Transparency Modal', { ui: answer });
  expect(request).toHaveBeenCalledOnce();
});

test.each([
  ['denied', 0],
  ['not-determined', 1],
])('if the stored tracking permission is "%s", the app requests it %d times', (status, times) => {
  request.mockResolvedValue(status);
  store.dispatch(actions.setTrackingTransparencyStatus(status));
  draw();
  expect(request).toHaveBeenCalledTimes(times);
});

test('a guest’s tracking permission moves to their account, and the next guest is asked again', async () => {
  request.mockResolvedValueOnce('authorized').mockResolvedValue('denied');
  draw();
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized'));
  store.dispatch(switchUser(5));
  expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized');
  store.dispatch(switchUser());
  await vi.waitFor(() => expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('denied'));
  store.dispatch(switchUser(5));
  expect(getStoreValue(props.getTrackingTransparencyStatus)).toBe('authorized');
  expect(request).toHaveBeenCalledTimes(2);
  store.dispatch(switchUser());
});
