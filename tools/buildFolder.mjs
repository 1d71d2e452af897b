/** Where the app is built. The browser tests have a place of their own, so that a running `npm start` keeps its build. */
export const buildFolder = process.env.BUILD_FOLDER ?? 'dist';
