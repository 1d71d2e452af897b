/*
 * Measures how long a store action takes while 1000 mounted components read other values, and
 * checks that none of them renders. An action that changes the screen name then renders each
 * reader once. That proves that the readers are subscribed, so the zero before it means something.
 */
import { act, render } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { legacyReducers } from '@/legacy/legacyReducers';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { setLegacyReducers, store, StoreProvider, useValues } from '@/store';
import { InitStoreChunksContainer } from './startUp/InitStoreChunksContainer';

const readers = 1000;

test('an action costs next to nothing where nobody reads what it changes', () => {
  setLegacyReducers(legacyReducers);
  let renders = 0;
  function Reader() {
    renders += 1;
    const [name] = useValues([navigationStoreChunk.props.getCurrentScreenName, searchStoreChunk.props.getSearchTerm]);
    return <Text>{name}</Text>;
  }
  render(
    <StoreProvider store={store}>
      <InitStoreChunksContainer>
        {Array.from({ length: readers }, (_, index) => <Reader key={index} />)}
      </InitStoreChunksContainer>
    </StoreProvider>,
  );

  // Mounting has already rendered the readers, so the count restarts here.
  renders = 0;
  // The value alternates, so that no action just repeats the one before. Of the 500 sorted times,
  // index 250 is the median, which a few slow runs can't shift.
  const times = Array.from({ length: 500 }, (_, index) => {
    const begin = performance.now();
    store.dispatch(searchStoreChunk.actions.setIsEndEditing(index % 2 === 0));
    return performance.now() - begin;
  });
  expect(renders).toBe(0);
  // 0.13 ms in a browser's production build; here React checks more, and the machine may be busy.
  expect(times.toSorted((a, b) => a - b)[250]).toBeLessThan(1);

  act(() => void store.dispatch(navigationStoreChunk.actions.setScreens('Browse')));
  expect(renders).toBe(readers);
});
