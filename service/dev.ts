/** The service inside the development server, which loads it anew when a file changes: all is in memory. */

import { readConfig } from './config';
import { openDatabase } from './database/open';
import { serveDevAssets } from './files/appFiles';
import { createService } from './service';

openDatabase();
export const service = createService(readConfig(), serveDevAssets());

/** Such as "v2" and "files". */
const firstSegments = new Set(service.routes.map(({ path }) => path.split('/')[1]));
firstSegments.delete('*'); // middleware for all paths

/** Matches the paths that the service answers; all others belong to the app. */
export const servicePaths = new RegExp(`^/(${[...firstSegments].join('|')})([/?]|$)`);
