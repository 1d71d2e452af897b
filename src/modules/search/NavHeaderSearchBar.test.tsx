import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { setEventReporter } from '@/reporting';
import { getStoreValue, store, StoreProvider } from '@/store';
import { NavHeaderSearchBar } from './NavHeaderSearchBar';

prepareApp();
const reportEvent = vi.fn();
setEventReporter(reportEvent);
const user = userEvent.setup();
const getTerm = () => getStoreValue(searchStoreChunk.props.getSearchTerm).artist;
const getIsFocused = () => getStoreValue(searchStoreChunk.props.getIsSearchInputFocused).artist;

const renderSearchBar = (props: Partial<Parameters<typeof NavHeaderSearchBar>[0]> = {}) =>
  render(
    <StoreProvider store={store}>
      <NavHeaderSearchBar moduleKey="artist" testID="Artist" {...props} />
    </StoreProvider>,
  );

beforeEach(() => reportEvent.mockClear());
afterEach(cleanup);

test('typed text is stored before `onChangeText` is called, and cleared when the field unmounts', async () => {
  const reportedTexts: string[] = [];
  const clearInputValue = vi.fn();
  const { unmount } = renderSearchBar({
    onChangeText: (text) => reportedTexts.push(`${text}=${getTerm()}`),
    clearInputValue,
  });
  const field = screen.getByPlaceholderText('Search for Scores');
  expect(screen.queryByTestId('Artist delete')).toBeNull();
  await user.type(field, 'abc');
  expect(reportedTexts).toEqual(['a=a', 'ab=ab', 'abc=abc']);

  await user.click(screen.getByTestId('Artist delete'));
  expect([getTerm(), clearInputValue.mock.calls.length]).toEqual(['', 1]);
  await user.type(field, 'x');
  unmount();
  expect([getTerm(), getIsFocused()]).toEqual(['', false]);
});

test('the filter button only appears with `openFilterScreen`, and the badge event is only sent if the user has never opened the filters', () => {
  renderSearchBar();
  expect(screen.queryByTestId('Artist filter')).toBeNull();
  expect(reportEvent.mock.calls).toEqual([['Browse: Search Badge Show', { type: 'official' }]]);
  cleanup();
  reportEvent.mockClear();
  renderSearchBar({ openFilterScreen: () => {}, isFilterWasOpen: true, filtersApplied: 2 });
  expect(screen.getByRole('button', { name: 'Quick filters (2)' })).toBeTruthy();
  expect(reportEvent).not.toHaveBeenCalled();
});
