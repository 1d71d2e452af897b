/*
 * Checks which cached files survive the handler that `./wiring` registers for a user's leaving.
 */
import { expect, test, vi } from 'vitest';
import { fileTestControls } from '@platform/storage/fileSystem';
import { getMistakesPath, recordingPath } from '@/modules/autograde/takeFiles';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { switchUser, store } from '@/store';
import './wiring';

test('a sign-out deletes the user’s last take and exports, but not the HQ sound', async () => {
  // Sign in first, so that the call without an id below is a sign-out.
  store.dispatch(switchUser(1));
  const files = [recordingPath, getMistakesPath(recordingPath), '/device/caches/My_Song.pdf', hqSoundfontPath];
  for (const path of files) await fileTestControls.put(path, 'a song');
  store.dispatch(switchUser());
  // The store doesn't wait for the deletion, so poll the folder.
  await vi.waitFor(async () => expect(await fileTestControls.list('/device/caches')).toEqual(['soundfonts']));
  expect(await fileTestControls.read(hqSoundfontPath)).toBe('a song');
});
