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
])('%s is found at %s', (uri, address) => {
  expect(addressOf(uri)).toBe(address);
});

test('a file of the device is shown', async () => {
  await fileSystem.writeFile('/device/tmp/page.png', 'picture');
  const { container } = render(<Image source={{ uri: 'file:///device/tmp/page.png' }} />);
  await waitFor(() => expect(container.querySelector('img')?.getAttribute('src')).toMatch(/^blob:/));
});
