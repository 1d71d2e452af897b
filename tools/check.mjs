// npm run check: all that can be told of the code without running it.

import { runSideBySide } from './sideBySide.mjs';

await runSideBySide({
  Types: 'tsc',
  Lint: 'oxlint --type-aware --deny-warnings',
  Format: 'oxfmt --check',
  'Unused code': 'knip --no-config-hints',
  'Code that only tests use': 'knip --production',
});
