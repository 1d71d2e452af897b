import { Modal, Text, View } from 'react-native';
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AutoFocusArea } from './autoFocusArea';

test('the first press in an area works, even after a press outside of it', async () => {
  const onPress = vi.fn();
  render(
    <AutoFocusArea>
      <Text>Loading</Text>
      <AutoFocusArea>
        <View onStartShouldSetResponder={() => true} onResponderRelease={onPress}>
          <Text>Timeline</Text>
        </View>
      </AutoFocusArea>
    </AutoFocusArea>,
  );
  await userEvent.click(screen.getByText('Loading'));
  await userEvent.click(screen.getByText('Timeline'));
  expect(onPress).toHaveBeenCalledOnce();
});

test('when a screen that focuses a text field closes, the focus returns to the last used control', async () => {
  const draw = (isListInFront: boolean, isEditorThere: boolean) => (
    <>
      <button>Edit</button>
      <AutoFocusArea isActive={isListInFront}>
        <button>First score</button>
      </AutoFocusArea>
      {isEditorThere && (
        <AutoFocusArea>
          <input autoFocus />
        </AutoFocusArea>
      )}
    </>
  );
  const { rerender } = render(draw(true, false));
  const edit = screen.getByRole('button', { name: 'Edit' });
  await userEvent.click(edit);
  // The new screen gets the focus before the old one becomes inactive.
  rerender(draw(true, true));
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
  rerender(draw(false, true));
  rerender(draw(true, false));
  await waitFor(() => expect(document.activeElement).toBe(edit));
});

test('a screen that returns to the front takes the focus back from its navigator', async () => {
  const draw = (isInFront: boolean) => (
    <AutoFocusArea testID="navigator">
      <AutoFocusArea isActive={isInFront}>
        <button>Practice mode</button>
      </AutoFocusArea>
    </AutoFocusArea>
  );
  const { rerender } = render(draw(true));
  const button = screen.getByRole('button');
  await userEvent.click(button);
  rerender(draw(false));
  button.blur();
  document.dispatchEvent(new Event('close'));
  await waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('navigator')));
  rerender(draw(true));
  await waitFor(() => expect(document.activeElement).toBe(button));
});

test('a step of a dialog takes the focus from the dialog', async () => {
  render(
    <Modal>
      <AutoFocusArea testID="step" />
    </Modal>,
  );
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
  await waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('step')));
});

test('a screen opened from a sheet gets the focus itself, so that screen readers start at its top', async () => {
  const draw = (isSheetOpen: boolean, isArtistOpen: boolean) => (
    <>
      <AutoFocusArea>
        <AutoFocusArea isActive={!isArtistOpen}>
          <button>Details</button>
        </AutoFocusArea>
        {isArtistOpen && (
          <AutoFocusArea testID="artist">
            <button>First score</button>
          </AutoFocusArea>
        )}
      </AutoFocusArea>
      {isSheetOpen && (
        <dialog open>
          <button>Artist</button>
        </dialog>
      )}
    </>
  );
  const { rerender } = render(draw(false, false));
  await userEvent.click(screen.getByRole('button'));
  rerender(draw(true, false));
  await userEvent.click(screen.getByRole('button', { name: 'Artist' }));
  rerender(draw(true, true));
  // The sheet takes a while to close.
  await new Promise(requestAnimationFrame);
  rerender(draw(false, true));
  document.dispatchEvent(new Event('close'));
  await waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('artist')));
});

test('an unmounted area stops trying to take the focus, even after a dialog has closed', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(HTMLElement.prototype, 'focus').mockReturnValue(); // has no effect, as during an opening animation
  const { unmount } = render(<AutoFocusArea />);
  document.dispatchEvent(new Event('close'));
  unmount();
  const ask = vi.spyOn(globalThis, 'requestAnimationFrame');
  await new Promise((done) => setTimeout(done, 100));
  expect(ask).not.toHaveBeenCalled();
});
