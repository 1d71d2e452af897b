// npm run build: builds the app and its service, after anybody else who is building. Arguments go to Vite.

import { build } from './setup.mjs';

await build(...process.argv.slice(2));
