// Creates a new database of the current version in this folder: node service/database/upgrade/makeVersion.mjs

import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';

const resolvePath = (path) => fileURLToPath(new URL(path, import.meta.url));
const load = async (path) => (await runnerImport(resolvePath(path))).module;

const { openDatabase } = await load('../open.ts');
const { version } = await load('./steps.ts');

const sqlite = openDatabase();
// This fails if the file exists, so that no released version is overwritten.
sqlite.exec(`COMMIT; DELETE FROM secrets; VACUUM INTO '${resolvePath(`version${version}.db`)}'`);
