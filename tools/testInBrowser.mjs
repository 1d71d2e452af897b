// npm run test:e2e: builds the app and tests it in Chromium. Arguments go to Playwright.

import { installChromium, run } from './setup.mjs';

await installChromium();
process.env.BUILD_FOLDER = 'dist/tested';
await run('npm', 'run', '--silent', 'build', '--', '--logLevel', 'warn');
await run('npx', 'playwright', 'test', ...process.argv.slice(2));
