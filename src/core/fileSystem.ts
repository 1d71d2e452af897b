import { fileSystem } from '@platform';

export { fileSystem };

/** Paths of the app's folders. Don't store permanent files in cache folders: `root/temporaryFiles.ts` clears them. */
export const directiryPaths = fileSystem.paths;
