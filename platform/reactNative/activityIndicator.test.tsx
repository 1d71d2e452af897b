import { ActivityIndicator } from 'react-native';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';

test('a spinner is labeled "Loading" unless it has a label of its own', () => {
  render(
    <>
      <ActivityIndicator />
      <ActivityIndicator aria-label="Saving" />
    </>,
  );
  expect(screen.getAllByRole('progressbar').map((spinner) => spinner.getAttribute('aria-label'))).toEqual([
    'Loading',
    'Saving',
  ]);
});
