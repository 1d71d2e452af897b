/*
 * Checks that dismissing a modal through its ref hides the content and reports it once.
 */
import { createRef } from 'react';
import { Text } from 'react-native';
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { TopModalView, type TopModalViewHandle } from './topModalView';

test('a TopModalView calls onModalDismiss once, even if it is dismissed twice', () => {
  const onModalDismiss = vi.fn();
  const ref = createRef<TopModalViewHandle>();
  render(
    <TopModalView ref={ref} animated={false} onModalDismiss={onModalDismiss}>
      <Text>News</Text>
    </TopModalView>,
  );
  expect(screen.getByText('News')).toBeTruthy();
  expect(onModalDismiss).not.toHaveBeenCalled();
  // Each call has its own `act`, so the modal is already hidden when the second one comes.
  act(() => ref.current?.dismiss());
  act(() => ref.current?.dismiss());
  expect(screen.queryByText('News')).toBeNull();
  expect(onModalDismiss).toHaveBeenCalledTimes(1);
});
