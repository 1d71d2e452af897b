/*
 * Checks which items updateSpotlightIndex hands to the platform's index, on an iPhone and
 * elsewhere. The tests overwrite the shared platform object and spy on the bridge, and the hook
 * after each test undoes both.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Spotlight } from '@platform';
import { platform } from '@/core';
import { spotlightDomains, updateSpotlightIndex } from './updateSpotlightIndex';

/**
 * Read before any test changes it, so that the hook can put the real value back.
 */
const { isIos } = platform;
afterEach(() => {
  Object.assign(platform, { isIos });
  vi.restoreAllMocks();
});

const scores = [
  { id: 1, title: 'Quartet', partsCount: 4, authorName: 'Ada' },
  { id: 2, title: 'Etude', partsCount: 1, authorName: 'Ben', previewImageUrl: '/2.png' },
];

test('on an iPhone, all scores are added to the system search, even if one of them fails', () => {
  Object.assign(platform, { isIos: true });
  const indexItems = vi.spyOn(Spotlight, 'indexItems').mockRejectedValueOnce(new Error('The index is full'));
  updateSpotlightIndex(scores, spotlightDomains.FAVORITES);
  // Needs no waiting, since each score reaches indexItems synchronously. Each call gets an array
  // of one item, so flattening two levels leaves the bare items.
  expect(indexItems.mock.calls.flat(2)).toEqual([
    {
      uniqueIdentifier: '1',
      title: 'Quartet',
      domain: 'favorites',
      contentDescription: '4 parts\nAda',
      thumbnail: { uri: '/assets/custom/note_md.png' },
    },
    {
      uniqueIdentifier: '2',
      title: 'Etude',
      domain: 'favorites',
      contentDescription: 'Ben',
      thumbnail: { uri: '/2.png' },
    },
  ]);
});

test('on other devices, nothing is added to the system search', () => {
  Object.assign(platform, { isIos: false });
  const indexItems = vi.spyOn(Spotlight, 'indexItems');
  updateSpotlightIndex(scores);
  expect(indexItems).not.toHaveBeenCalled();
});
