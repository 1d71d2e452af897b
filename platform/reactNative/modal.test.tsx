/*
 * Checks how a `Modal` shares the page with what is around it: where clicks and the focus go, and
 * which parts are inert. The modals render outside of the container, so the tests look for their
 * content through `screen`, which covers the whole document.
 */
import { useState } from 'react';
import { Modal, Pressable, Text } from 'react-native';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';

test('pressing a button in a modal doesn’t press the button that renders the modal', async () => {
  const [onOuterPress, onInnerPress] = [vi.fn(), vi.fn()];
  render(
    <Pressable onPress={onOuterPress}>
      <Modal>
        <Pressable role="button" onPress={onInnerPress}>
          <Text>Send</Text>
        </Pressable>
      </Modal>
    </Pressable>,
  );
  // React passes events up the component tree, even from a modal whose elements are elsewhere in
  // the document. Without `stopPropagation` in `Modal`, the outer `Pressable` would get this click
  // too.
  await userEvent.click(screen.getByRole('button', { name: 'Send' }));
  expect(onInnerPress).toHaveBeenCalledOnce();
  expect(onOuterPress).not.toHaveBeenCalled();
});

test('an opening modal focuses itself, so that a key held down doesn’t press its first button', () => {
  render(
    <Modal>
      <Pressable role="button">
        <Text>Close</Text>
      </Pressable>
    </Modal>,
  );
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
});

test('a field focused while its modal opens keeps the focus', () => {
  render(
    <>
      <Modal>
        <button>Below</button>
      </Modal>
      <Modal animationType="fade">
        <input aria-label="Name" />
      </Modal>
    </>,
  );
  // The upper modal is still fading in here. As there are two `[aria-modal]` elements, its
  // `keepFocus` stops the focus event before the lower modal can take the focus back.
  const field = screen.getByLabelText('Name');
  act(() => field.focus());
  expect(document.activeElement).toBe(field);
});

test('screen readers find the close button of an open modal, but nothing behind the modal', async () => {
  function Screen() {
    const [isOpen, setIsOpen] = useState(false);
    return (
      <>
        <Pressable role="button" onPress={() => setIsOpen(true)}>
          <Text>Filters</Text>
        </Pressable>
        <Modal transparent visible={isOpen} onRequestClose={() => setIsOpen(false)}>
          <Pressable role="button">
            <Text>Apply</Text>
          </Pressable>
        </Modal>
      </>
    );
  }
  render(<Screen />);
  // With `transparent` and no `hasCloseButton`, `hasCloseButton ?? !transparent` is false, so the
  // modal adds a close button. That button has no text, hence the look at `aria-label` first.
  const getNames = () =>
    screen
      .getAllByRole('button')
      .filter((button) => !button.closest('[inert]'))
      .map((button) => button.getAttribute('aria-label') ?? button.textContent);
  await userEvent.click(screen.getByRole('button', { name: 'Filters' }));
  await waitFor(() => expect(getNames()).toEqual(['Close', 'Apply']));
  await userEvent.click(screen.getByRole('button', { name: 'Close' }));
  await waitFor(() => expect(getNames()).toEqual(['Filters']));
});

test('the page stays inert while any modal is open, wherever the focus goes', () => {
  const renderModals = (isLowerOpen: boolean, isUpperOpen: boolean) => (
    <>
      <Modal animationType="fade" visible={isLowerOpen}>
        <button>Lower</button>
      </Modal>
      <Modal animationType="fade" visible={isUpperOpen}>
        <button>Upper</button>
      </Modal>
    </>
  );
  const { container, rerender } = render(renderModals(true, true));
  // The page comes first, then the lower modal. `getByText` throws if nothing matches, so a closed
  // modal has to stay in the document while it fades out.
  const getInertStates = () => [container, screen.getByText('Lower')].map((part) => !!part.closest('[inert]'));
  expect(getInertStates()).toEqual([true, true]);
  rerender(renderModals(false, true));
  expect(getInertStates()).toEqual([true, true]);
  rerender(renderModals(true, false));
  // A modal can still get the focus while it fades out.
  act(() => screen.getByText('Upper').focus());
  expect(getInertStates()).toEqual([true, false]);
  // With both modals closed, focus in a fading one must not make the page inert again.
  rerender(renderModals(false, false));
  act(() => screen.getByText('Lower').focus());
  expect(getInertStates()).toEqual([false, false]);
});
