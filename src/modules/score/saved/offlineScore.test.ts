/*
 * Checks how songbook entries are built, both from the engine's metadata and from score records.
 * The tests on copying guard the rule that an entry made from another entry keeps one flat record
 * in `source`.
 */
import { expect, test } from 'vitest';
import { isDeviceFile } from '../scoreRecord';
import { createOfflineScoreModel, fromRazonaMetaData } from './offlineScore';

const part = { partName: '', volume: 1 };

// The fourth row passes the count as the text '2'. It isn't a number, so the subtitle falls back
// to the name. In the last row, the empty title gives way to the file name.
test.each([
  [undefined, '7', ''],
  [{ name: 'Song', parts: [part, part, part] }, 'Song', 'Song • 3 parts'],
  [{ name: 'Song', composer: 'Bach', partsCount: 2 }, 'Song', 'Bach • 2 parts'],
  [{ name: 'Song', composer: 'Bach', partsCount: '2' as never }, 'Song', 'Song'],
  [{ title: '', fileName: 'a.vlpz' }, 'a.vlpz', ''],
])('a file with the metadata %j gets the title "%s" and the subtitle "%s"', (meta, title, subtitle) =>
  expect(fromRazonaMetaData(7, meta)).toMatchObject({ id: 7, title, subtitle, isOffline: true }),
);

test('a score from a file on the device is still recognized as such after its songbook entry was copied', () => {
  const openedScore = { id: 7, isOffline: true, isDeviceFile: true };
  // The flag `isDeviceFile` isn't copied to the top level of an entry, so it must survive two
  // rounds inside `source`.
  const entry = createOfflineScoreModel(createOfflineScoreModel(openedScore));
  expect([isDeviceFile(entry), isDeviceFile({ id: 7, isOffline: true })]).toEqual([true, false]);
});

test('an entry that is copied still contains the score’s record only once', () => {
  const entry = createOfflineScoreModel({ id: 7, dateCreated: 1 });
  const copy = createOfflineScoreModel(entry);
  expect(copy.source).toMatchObject({ dateCreated: 1 });
  expect(copy.source).not.toHaveProperty('source');
});
