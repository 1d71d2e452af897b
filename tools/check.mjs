// npm run check: checks the code without running it.

import { runInParallel } from './runInParallel.mjs';

await runInParallel({
  Types: 'tsc',
  Lint: 'oxlint --type-aware --deny-warnings',
  Format: 'oxfmt --check',
  'Unused code': 'knip --no-config-hints',
  'Code that only tests use': 'knip --production',
});
