import { router } from '../http/request';
import { courseFiles } from './courseFiles';
import { downloads } from './downloads';
import { pages } from './pages';
import { pictures } from './pictures/pictures';
import { scoreFiles } from './scoreFiles';
import { songbookPages } from './songbookPages';
import { suggestions } from './suggestions';

/** Files, pictures and web pages: whatever is asked for by its address alone. */
export const files = router();

files.route('/', scoreFiles);
files.route('/', courseFiles);
files.route('/', songbookPages);
files.route('/', pictures);
files.route('/', downloads);
files.route('/', suggestions);
files.route('/', pages);
