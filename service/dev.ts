/** The service inside the development server, which loads it anew when a file changes: all is in memory. */

import { readConfig } from './config';
import { openDatabase } from './database/open';
import { devAssets } from './files/appFiles';
import { createService } from './service';

/** The paths that the service answers; all others belong to the app. */
export const servicePaths = /^\/(v2|assets|files|thumbs|static|legal|user|consent|fonts|__test)\//;

openDatabase();
export const service = createService(readConfig(), devAssets());
