import { expect, test } from 'vitest';
import {
  type ApiScore,
  isScoreSourceItemValid,
  processFavoritesSourceData,
  processHubScoresSourceData,
  processRecentlySourceData,
  processUserScoresSourceData,
  VLScore,
} from './VLScore';

const valid: ApiScore = {
  id: 1,
  title: 'Moonlight Sonata',
  parts: 4,
  url: 'https://scores.example/user/7/scores/1',
  date_updated: 500,
  user: { id: 7, name: 'Anna', avatar_url: 'anna.png' },
  rating: { rating: 4.5, count: 12 },
  thumbnails: { small: 'preview_300x420?v=2', large: 'preview_900x1260' },
};
const build = (changes: Partial<Record<keyof ApiScore, unknown>>) => new VLScore({ ...valid, ...changes } as ApiScore);

test.each<[string, unknown, boolean]>([
  ['a complete score', valid, true],
  ['an id of 0', { ...valid, id: 0 }, false],
  ['an id as text', { ...valid, id: '125' }, false],
  ['no parts', { ...valid, parts: 0 }, false],
  ['parts as text', { ...valid, parts: '4' }, false],
  ['a date as text', { ...valid, date_updated: '500' }, false],
  ['an empty title', { ...valid, title: '' }, false],
  ['a title that is a number', { ...valid, title: 5 }, false],
  ['no address', { ...valid, url: undefined }, false],
  ['no author', { ...valid, user: null }, false],
  ['an author without a name', { ...valid, user: { id: 7 } }, false],
  ['no rating', { ...valid, rating: undefined }, false],
  ['an empty rating', { ...valid, rating: {} }, true],
  ['no pictures', { ...valid, thumbnails: undefined }, false],
  ['no small picture', { ...valid, thumbnails: { large: 'a' } }, false],
  ['a list', [valid], false],
  ['null', null, false],
  ['a text', 'score', false],
])('valid or not: %s', (_, item, expected) => {
  expect(isScoreSourceItemValid(item)).toBe(expected);
});

test.each<[string, Partial<Record<keyof ApiScore, unknown>>, object]>([
  ['one part', { parts: 1 }, { subtitle: 'Anna • 1 part' }],
  ['four parts', {}, { subtitle: 'Anna • 4 parts' }],
  ['one comment', { comments_count: 1 }, { subtitle: 'Anna • 4 parts • 1 comment' }],
  ['more comments', { comments_count: 3 }, { subtitle: 'Anna • 4 parts • Score comments' }],
  ['neither parts nor comments', { parts: undefined }, { subtitle: 'Anna' }],
  ['the picture of a phone', {}, { previewImageUrl: 'preview_300' }],
  ['a picture without a size', { thumbnails: { small: 'boxes/x12' } }, { previewImageUrl: 'boxes/x12' }],
  ['no picture', { thumbnails: null }, { previewImageUrl: null }],
  ['a long description', { description: 'Long', truncated_description: 'Lo' }, { description: 'Long' }],
  ['only a short one', { description: '', truncated_description: 'Short text' }, { description: 'Short text' }],
  ['no description', {}, { description: '' }],
  [
    'custom audio is the number 1',
    { has_custom_audio: 1, has_custom_video: true },
    { hasCustomAudio: true, hasCustomVideo: false },
  ],
  [
    'instrumentations in use',
    { instrumentations: [{ name: 'Piano', is_active: 1 }, { name: 'Flute', is_active: 0 }, 'Harp', null] },
    { instrumentations: ['Piano'] },
  ],
  ['instruments that are no list', { instruments: 'Piano' }, { instruments: [] }],
  ['the author', {}, { authorId: 7, authorName: 'Anna', authorImage: 'anna.png' }],
  [
    'a publisher',
    { publisher: 1, publisher_id: 3, publisher_title: 'Edition' },
    { publisher: { publisherId: 3, publisherTitle: 'Edition' } },
  ],
  ['the best comment', { score_comment: { body: 'Lovely' } }, { scoreComment: { body: 'Lovely', user: {} } }],
])('a record shows %s', (_, changes, expected) => {
  expect(build(changes)).toMatchObject(expected);
});

test('the feed builds records of scores that lack nearly everything', () => {
  expect(new VLScore({ id: 3 } as ApiScore)).toMatchObject({
    id: 3,
    previewImageUrl: null,
    instruments: [],
    description: '',
  });
});

test('a copy can be downloaded like its record', () => {
  expect({ ...build({}) }.isDownloadable).toBe(true);
});

const other = { ...valid, id: 2 };
const broken = { ...valid, id: 0 };

test.each<[string, unknown, object[] | null]>([
  [
    'favourites carry when they were added',
    processFavoritesSourceData([{ score: valid, date_created: 900 }, { score: broken }, null, { score: other }]),
    [
      { id: 1, lastTouchedAt: 900 },
      { id: 2, lastTouchedAt: 500 },
    ],
  ],
  ['no list of favourites', processFavoritesSourceData({ score: valid }), null],
  [
    'recent scores carry their last view',
    processRecentlySourceData([{ score: valid, date_updated: 800, time_spent: 3 }]),
    [{ dateUpdated: 800, lastTouchedAt: 800 }],
  ],
  ['no list of recent scores', processRecentlySourceData(null), null],
  ["a user's scores", processUserScoresSourceData([valid, broken, other]), [{ id: 1 }, { id: 2 }]],
  ["no list of a user's scores", processUserScoresSourceData({}), []],
  ["a hub's scores", processHubScoresSourceData({ items: [broken, valid] }), [{ id: 1 }]],
  ['an empty hub', processHubScoresSourceData({ items: [] }), []],
  ['a hub reply without items', processHubScoresSourceData({}), []],
  ['no hub reply', processHubScoresSourceData(null), []],
])('replies: %s', (_, records, expected) => {
  if (expected) expect(records).toHaveLength(expected.length);
  expect(records).toEqual(expected && expected.map((fields) => expect.objectContaining(fields) as unknown));
});
