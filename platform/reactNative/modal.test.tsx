import { Modal, Pressable, Text } from 'react-native';
import { render, screen } from '@testing-library/react';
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
