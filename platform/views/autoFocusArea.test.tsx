/*
 * Checks which element has the focus after screens, sheets and dialogs open or close around an
 * AutoFocusArea. Rerendering with other flags plays the part of navigation, and a "close" event
 * sent to the document plays the part of a closing dialog. An area moves the focus in an animation
 * frame, possibly after several attempts, so most expectations about it are wrapped in waitFor.
 */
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
  // This focuses the outer area, which contains the inner one. The next press therefore begins
  // with the focus on an ancestor, the case that the pointerdown handler deals with.
  await userEvent.click(screen.getByText('Loading'));
  await userEvent.click(screen.getByText('Timeline'));
  expect(onPress).toHaveBeenCalledOnce();
});

test('when a screen that focuses a text field closes, the focus returns to the last used control', async () => {
  const renderScreens = (isListInFront: boolean, isEditorOpen: boolean) => (
    <>
      <button>Edit</button>
      <AutoFocusArea isActive={isListInFront}>
        <button>First score</button>
      </AutoFocusArea>
      {isEditorOpen && (
        <AutoFocusArea>
          <input autoFocus />
        </AutoFocusArea>
      )}
    </>
  );
  const { rerender } = render(renderScreens(true, false));
  const editButton = screen.getByRole('button', { name: 'Edit' });
  // The button is in no area at all, so it doesn't count as elsewhere and the list's area
  // remembers it.
  await userEvent.click(editButton);
  // The new screen gets the focus before the old one becomes inactive.
  rerender(renderScreens(true, true));
  // The list's area is still listening at this point. It ignores the field, because the field
  // belongs to an area that doesn't contain the list. Otherwise, the field would have erased the
  // memory of the Edit button.
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
  rerender(renderScreens(false, true));
  // Removing the focused field leaves the focus on the body, which doesn't count as usable, so the
  // list's area may take it.
  rerender(renderScreens(true, false));
  await waitFor(() => expect(document.activeElement).toBe(editButton));
});

test('a screen that returns to the front takes the focus back from its navigator', async () => {
  const renderNavigator = (isInFront: boolean) => (
    <AutoFocusArea testID="navigator">
      <AutoFocusArea isActive={isInFront}>
        <button>Practice mode</button>
      </AutoFocusArea>
    </AutoFocusArea>
  );
  const { rerender } = render(renderNavigator(true));
  const button = screen.getByRole('button');
  await userEvent.click(button);
  rerender(renderNavigator(false));
  button.blur();
  // The inner area is inert now and no longer matches the selector for inner areas, so the
  // navigator reacts to the event itself.
  document.dispatchEvent(new Event('close'));
  await waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('navigator')));
  // The navigator has the focus and is usable, but it's an ancestor of the inner area, so the
  // inner area may still take the focus from it.
  rerender(renderNavigator(true));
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
  const renderScreens = (isSheetOpen: boolean, isArtistOpen: boolean) => (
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
  const { rerender } = render(renderScreens(false, false));
  // Makes the areas remember this button. The later click on "Artist" doesn't replace it, because
  // controls in a dialog are ignored.
  await userEvent.click(screen.getByRole('button'));
  rerender(renderScreens(true, false));
  await userEvent.click(screen.getByRole('button', { name: 'Artist' }));
  rerender(renderScreens(true, true));
  // The sheet takes a while to close.
  await new Promise(requestAnimationFrame);
  // The artist's area left the focus alone while the sheet's button was usable. Only the "close"
  // event makes it try again, and the outer area stays out because it contains an active one.
  rerender(renderScreens(false, true));
  document.dispatchEvent(new Event('close'));
  await waitFor(() => expect(document.activeElement).toBe(screen.getByTestId('artist')));
});

test('an unmounted area stops trying to take the focus, even after a dialog has closed', async () => {
  // Registered before the spy, so that focus() works again for other tests even if this one fails.
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(HTMLElement.prototype, 'focus').mockReturnValue(); // has no effect, as during an opening animation
  const { unmount } = render(<AutoFocusArea />);
  document.dispatchEvent(new Event('close'));
  unmount();
  // Installed after unmounting, so it counts only new frames. An area that went on would request
  // one per frame for up to 2000 ms, and 100 ms leaves room for several.
  const requestFrame = vi.spyOn(globalThis, 'requestAnimationFrame');
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(requestFrame).not.toHaveBeenCalled();
});
