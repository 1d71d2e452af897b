/** The service for the development server. It's reloaded when one of its files changes, which also resets its data. */

import { readConfig } from './config';
import { openDatabase } from './database/open';
import { serveDevAssets } from './files/appFiles';
import { createService } from './service';

openDatabase();
export const service = createService(readConfig(), serveDevAssets());

/** First parts of the paths that the service handles, such as "v2" and "files". */
const firstSegments = new Set(service.routes.map(({ path }) => path.split('/')[1]));
firstSegments.delete('*'); // middleware for all paths

/** Matches the paths that the service handles. All others belong to the app. */
export const servicePathPattern = new RegExp(`^/(${[...firstSegments].join('|')})([/?]|$)`);
