import { createRouter } from '../http/request';
import { courseFileRoutes } from './courseFiles';
import { fontRoutes } from './fonts';
import { pageRoutes } from './pages';
import { pictureRoutes } from './pictures/pictures';
import { scoreFileRoutes } from './scoreFiles';
import { songbookPageRoutes } from './songbookPages';
import { suggestionRoutes } from './suggestions';

/** Files, pictures and web pages. Unlike the API, they need no key or token. */
export const fileRoutes = createRouter();

fileRoutes.route('/', scoreFileRoutes);
fileRoutes.route('/', courseFileRoutes);
fileRoutes.route('/', songbookPageRoutes);
fileRoutes.route('/', pictureRoutes);
fileRoutes.route('/', fontRoutes);
fileRoutes.route('/', suggestionRoutes);
fileRoutes.route('/', pageRoutes);
