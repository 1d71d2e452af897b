/** Folder of the build. The browser tests set another one, so that a running `npm start` keeps its build. */
export const buildFolderPath = process.env.BUILD_FOLDER ?? 'dist';
