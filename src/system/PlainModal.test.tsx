import { Text } from 'react-native';
import { act, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { getStoreValue, store, StoreProvider } from '@/store';
import { PlainModal } from './PlainModal';

test('PlainModal shows a component from the store, and removes it when it closes', () => {
  prepareApp();
  const { setPlainModalComponent, setIsPlainModalVisible } = systemStoreChunk.actions;
  render(
    <StoreProvider store={store}>
      <PlainModal />
    </StoreProvider>,
  );

  act(() => {
    store.dispatch(setPlainModalComponent(() => <Text>Hello</Text>));
    store.dispatch(setIsPlainModalVisible(true));
  });
  expect(screen.getByText('Hello')).toBeTruthy();

  act(() => void store.dispatch(setIsPlainModalVisible(false)));
  expect(getStoreValue(systemStoreChunk.props.getPlainModalComponent)).toBeNull();
});
