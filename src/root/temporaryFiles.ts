/** `cachesDirectory` has exported, picked and recorded files. `temporaryDirectory` has scores that aren't saved. */

import { directiryPaths, fileSystem, succeeds } from '@/core';

const { cachesDirectory, temporaryDirectory } = directiryPaths;
/** Folder of the high-quality sound, which stays when the caches are cleared. */
const soundfontFolder = `${cachesDirectory}/soundfonts`;

const month = 30 * 24 * 3600_000;

/** Deletes exported, picked and recorded files after a user has left, so that the next user doesn't find them. */
export const clearCachesDirectory = () =>
  succeeds(fileSystem.deleteOlder(cachesDirectory, Infinity, soundfontFolder), 'clearCachesDirectory');

/** Deletes files from both caches that haven't been used for a month. */
export const deleteOldCacheFiles = () =>
  succeeds(
    Promise.all(
      [cachesDirectory, temporaryDirectory].map((folder) =>
        fileSystem.deleteOlder(folder, Date.now() - month, soundfontFolder),
      ),
    ),
    'clearCaches',
  );
