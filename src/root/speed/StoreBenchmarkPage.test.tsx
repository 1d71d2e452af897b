/*
 * Counts how many of the page's readers render after an action. Actions that change other parts of
 * the state must cause no render, and a new screen name must render each reader once.
 */
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { changeLibrarySearchText } from '@/legacy/library';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { reloadPersistedState, store } from '@/store';
import '../wiring';
import { readerCount, StoreBenchmarkPage } from './StoreBenchmarkPage';

test('a component only rerenders if a value that it reads has changed', () => {
  const onRender = vi.fn();
  render(<StoreBenchmarkPage onRender={onRender} />);
  const countRenders = (action: Parameters<typeof store.dispatch>[0]) => {
    // Drops the renders from mounting and from earlier actions, so that each action is counted
    // alone.
    onRender.mockClear();
    act(() => void store.dispatch(action));
    return onRender.mock.calls.length;
  };
  const { setIsEndEditing, setIsSearchInputFocused } = searchStoreChunk.actions;
  const { setScreens } = navigationStoreChunk.actions;
  const unrelatedActions = [
    setIsEndEditing(true),
    setIsSearchInputFocused({ moduleKey: 'browse', isFocused: true }),
    changeLibrarySearchText('bach'),
    reloadPersistedState(),
  ];
  expect(unrelatedActions.map(countRenders)).toEqual([0, 0, 0, 0]);
  // The second action sets the name that's already there. The value read stays equal, so nothing
  // renders.
  expect([setScreens('Browse'), setScreens('Browse')].map(countRenders)).toEqual([readerCount, 0]);
});
