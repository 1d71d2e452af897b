import { fireEvent, render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fileSystem } from '../storage/fileSystem';
import { Image } from './image';

const getImageSrc = (uri: string) =>
  render(<Image source={{ uri }} />)
    .container.querySelector('img')
    ?.getAttribute('src');

test.each([
  ['asset:/custom/checkbox@3x.png', '/assets/custom/checkbox@3x.png'],
  ['checkbox.png', '/assets/custom/checkbox.png'],
  ['https://example.org/covers/1.png', 'https://example.org/covers/1.png'],
  ['/static/covers/1.png', '/static/covers/1.png'],
  ['data:image/png;base64,AAAA', 'data:image/png;base64,AAAA'],
])('the image %s is loaded from %s', (uri, expectedSrc) => {
  expect(getImageSrc(uri)).toBe(expectedSrc);
});

test('a library can pass only the URL of an image, as React Navigation does for its back arrow', () => {
  const { container } = render(<Image source="/assets/back-icon.png" />);
  expect(container.querySelector('img')?.getAttribute('src')).toBe('/assets/back-icon.png');
});

test('a reused image removes its old picture at once, even if the new one loads slowly', () => {
  const { container, rerender } = render(<Image source={{ uri: '/thumbs/1.png' }} />);
  const oldPicture = container.querySelector('img');
  rerender(<Image source={{ uri: '/thumbs/2.png' }} />);
  expect(oldPicture?.isConnected).toBe(false);
  expect(container.querySelector('img')?.getAttribute('src')).toBe('/thumbs/2.png');
});

test('an image that can’t be loaded is hidden until it gets another source', () => {
  const { container, rerender } = render(<Image source={{ uri: '/avatars/1.png' }} />);
  const isHidden = () => container.querySelector('img')?.hidden;
  fireEvent.error(container.querySelector('img')!);
  expect(isHidden()).toBe(true);
  rerender(<Image source={{ uri: '/avatars/2.png' }} />);
  expect(isHidden()).toBe(false);
});

test('an image file on the device is shown', async () => {
  await fileSystem.writeFile('/device/tmp/page.png', 'picture');
  const { container } = render(<Image source={{ uri: 'file:///device/tmp/page.png' }} />);
  await waitFor(() => expect(container.querySelector('img')?.getAttribute('src')).toMatch(/^blob:/));
});

test('an image that shows a file again waits for its new URL, because the old one no longer works', async () => {
  await fileSystem.writeFile('/device/tmp/page.png', 'picture');
  const { container, rerender } = render(<Image source={{ uri: '/device/tmp/page.png' }} />);
  const getSrc = () => container.querySelector('img')?.getAttribute('src');
  await waitFor(() => expect(getSrc()).toMatch(/^blob:/));
  rerender(<Image source={{ uri: '/thumbs/1.png' }} />);
  rerender(<Image source={{ uri: '/device/tmp/page.png' }} />);
  expect(getSrc()).toBeUndefined();
  await waitFor(() => expect(getSrc()).toMatch(/^blob:/));
});
