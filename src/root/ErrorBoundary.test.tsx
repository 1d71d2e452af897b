/*
 * Renders a component that throws, checks the report, then repairs the component and retries
 * through the button of the error message.
 */
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { setErrorReporter } from '@/reporting';
import { store, StoreProvider } from '@/store';
import { ErrorBoundary } from './ErrorBoundary';

test('a screen that fails to render is reported and can be retried', async () => {
  // React logs errors that a boundary catches, which would clutter the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const sendMessage = vi.fn();
  setErrorReporter(sendMessage);
  const failure = new Error('no notes');
  let isBroken = true;
  function Screen() {
    if (isBroken) throw failure;
    return <Text>Notes</Text>;
  }

  prepareApp();
  render(
    <StoreProvider store={store}>
      <ErrorBoundary>
        <Screen />
      </ErrorBoundary>
    </StoreProvider>,
  );
  // `arrayContaining` tolerates further arguments, such as the undefined `extra`.
  expect(sendMessage.mock.calls[0]).toEqual(expect.arrayContaining(['draw', failure]));

  // Must precede the click, because retrying renders the children again and they would throw once
  // more.
  isBroken = false;
  await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  expect(screen.getByText('Notes')).toBeTruthy();
});
