import { Modal, Pressable, Text } from 'react-native';
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';

test('a press in a modal reaches its own button, not the one that it was drawn in', async () => {
  const [outer, inner] = [vi.fn(), vi.fn()];
  render(
    <Pressable onPress={outer}>
      <Modal>
        <Pressable role="button" onPress={inner}>
          <Text>Send</Text>
        </Pressable>
      </Modal>
    </Pressable>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Send' }));
  expect(inner).toHaveBeenCalledOnce();
  expect(outer).not.toHaveBeenCalled();
});

test('an opening modal takes the focus itself, so that a key held down presses nothing in it', () => {
  render(
    <Modal>
      <Pressable role="button">
        <Text>Close</Text>
      </Pressable>
    </Modal>,
  );
  expect(document.activeElement).toBe(screen.getByRole('dialog'));
});

test('a field that is used while its modal comes in keeps the focus from the modal below', () => {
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
  const field = screen.getByLabelText('Name');
  act(() => field.focus());
  expect(document.activeElement).toBe(field);
});
