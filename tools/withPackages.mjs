// node tools/withPackages.mjs <command>: installs missing packages, then runs the command.

import { installPackages, run } from './setup.mjs';

await installPackages();
await run(...process.argv.slice(2));
