/*
 * Combines the routers for files, pictures and web pages into a single one.
 */
import { createRouter } from '../http/request';
import { courseFileRoutes } from './courseFiles';
import { fontRoutes } from './fonts';
import { pictureRoutes } from './pictures/pictures';
import { scoreFileRoutes } from './scoreFiles';
import { songbookWebPageRoutes } from './songbookWebPages';
import { suggestionRoutes } from './suggestions';
import { webPageRoutes } from './webPages';

/** Files, pictures and web pages. Unlike the API, they need no key or token. */
export const fileRoutes = createRouter();

// All routers are mounted at the root, because routes such as `/files/courses/:material/:file`
// already contain the complete path. A prefix here would change the public URLs.
fileRoutes.route('/', scoreFileRoutes);
fileRoutes.route('/', courseFileRoutes);
fileRoutes.route('/', songbookWebPageRoutes);
fileRoutes.route('/', pictureRoutes);
fileRoutes.route('/', fontRoutes);
fileRoutes.route('/', suggestionRoutes);
fileRoutes.route('/', webPageRoutes);
