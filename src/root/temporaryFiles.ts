/** What was exported, chosen or recorded lies in one cache, scores that were only opened in another. */

import { directiryPaths, fileSystem, succeeds } from '@/core';

const { cachesDirectory, temporaryDirectory } = directiryPaths;
/** Whoever has fetched the better sound wants to keep it. */
const soundfonts = `${cachesDirectory}/soundfonts`;

const month = 30 * 24 * 3600_000;

/** What somebody has exported, chosen or played concerns nobody who comes after them. */
export const deleteTemporaryFiles = () =>
  succeeds(fileSystem.deleteOlder(cachesDirectory, Infinity, soundfonts), 'deletePassingFiles');

/** Frees the device of what nobody has used for a month. */
export const deleteOldCacheFiles = () =>
  succeeds(
    Promise.all(
      [cachesDirectory, temporaryDirectory].map((folder) =>
        fileSystem.deleteOlder(folder, Date.now() - month, soundfonts),
      ),
    ),
    'clearCaches',
  );
