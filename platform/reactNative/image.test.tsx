import { render, waitFor } from '@testing-library/react';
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

test('an image is remounted if its tint changes', () => {
  const renderStar = (tintColor: string) => <Image source={{ uri: 'star.png' }} style={{ tintColor }} />;
  const { container, rerender } = render(renderStar('grey'));
  const greyStar = container.firstChild;
  rerender(renderStar('grey'));
  expect(container.firstChild).toBe(greyStar);
  rerender(renderStar('gold'));
  expect(container.firstChild).not.toBe(greyStar);
});

test('an image file on the device is shown', async () => {
  await fileSystem.writeFile('/device/tmp/page.png', 'picture');
  const { container } = render(<Image source={{ uri: 'file:///device/tmp/page.png' }} />);
  await waitFor(() => expect(container.querySelector('img')?.getAttribute('src')).toMatch(/^blob:/));
});
