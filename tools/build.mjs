// npm run build: builds the app and its service, after anybody else who is installing or building. Arguments go to Vite.

import { build, installPackages } from './setup.mjs';

await installPackages();
await build(...process.argv.slice(2));
