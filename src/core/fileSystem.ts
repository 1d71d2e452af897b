import { fileSystem } from '@platform';

export { fileSystem };

export const directiryPaths = fileSystem.paths;
