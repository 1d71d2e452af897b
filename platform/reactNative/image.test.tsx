import { render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fileSystem } from '../storage/fileSystem';
import { Image } from './image';

const addressOf = (uri: string) =>
  render(<Image source={{ uri }} />)
    .container.querySelector('img')
    ?.getAttribute('src');

test.each([
  ['asset:/custom/checkbox@3x.png', '/assets/custom/checkbox@3x.png'],
  ['checkbox.png', '/assets/custom/checkbox.png'],
  ['https://example.org/covers/1.png', 'https://example.org/covers/1.png'],
  ['/static/covers/1.png', '/static/covers/1.png'],
  ['data:image/png;base64,AAAA', 'data:image/png;base64,AAAA'],
])('the image %s is loaded from %s', (uri, address) => {
  expect(addressOf(uri)).toBe(address);
});

test('an image is remounted if its tint changes', () => {
  const star = (tintColor: string) => <Image source={{ uri: 'star.png' }} style={{ tintColor }} />;
  const { container, rerender } = render(star('grey'));
  const grey = container.firstChild;
  rerender(star('grey'));
  expect(container.firstChild).toBe(grey);
  rerender(star('gold'));
  expect(container.firstChild).not.toBe(grey);
});

test('an image file on the device is shown', async () => {
  await fileSystem.writeFile('/device/tmp/page.png', 'picture');
  const { container } = render(<Image source={{ uri: 'file:///device/tmp/page.png' }} />);
  await waitFor(() => expect(container.querySelector('img')?.getAttribute('src')).toMatch(/^blob:/));
});
