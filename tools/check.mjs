// npm run check: checks the code without running it.

import { installPackages } from './setup.mjs';
import { runSideBySide } from './sideBySide.mjs';

await installPackages();
await runSideBySide({
  Types: 'tsc',
  Lint: 'oxlint --type-aware --deny-warnings',
  Format: 'oxfmt --check',
  'Unused code': 'knip --no-config-hints',
  'Code that only tests use': 'knip --production',
});
