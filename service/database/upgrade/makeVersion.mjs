// Makes a new database of today's version, beside the older ones: node service/database/upgrade/makeVersion.mjs

import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';

const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const load = async (path) => (await runnerImport(here(path))).module;

const { openDatabase } = await load('../open.ts');
const { version } = await load('./steps.ts');

const sqlite = openDatabase();
// SQLite refuses to write over another: what is out there stays as it is.
sqlite.exec(`COMMIT; DELETE FROM secrets; VACUUM INTO '${here(`version${version}.db`)}'`);
