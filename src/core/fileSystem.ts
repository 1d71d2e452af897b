import { fileSystem } from '@platform';

export { fileSystem };

/** The folders for caches are cleared (`root/passingFiles.ts`): what is to stay lies elsewhere. */
export const directiryPaths = fileSystem.paths;
