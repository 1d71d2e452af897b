// npm run test:e2e: builds the app and tests it in Chromium. Arguments go to Playwright.

import { run } from './processes.mjs';
import { installChromium } from './setup.mjs';

process.env.BUILD_FOLDER = 'dist/tested';
await run(process.execPath, ['tools/build.mjs', '--logLevel', 'warn']);
await installChromium();
await run(process.execPath, ['node_modules/@playwright/test/cli.js', 'test', ...process.argv.slice(2)]);
