import { fileSystem } from '@platform';

export { fileSystem };

/** The folders for caches are cleared (`root/temporaryFiles.ts`): what is to stay lies elsewhere. */
export const directiryPaths = fileSystem.paths;
