// npm run build: builds the app and its service. Waits for other installs and builds. Arguments go to Vite.

import { installPackages } from './installPackages.mjs';
import { build } from './setup.mjs';

await installPackages();
await build(...process.argv.slice(2));
