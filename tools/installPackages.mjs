// Installs the packages of package-lock.json.

import { readFileSync } from 'node:fs';
import { doOnce, run } from './processes.mjs';

/** Exits if Vite or libsql doesn't support this Node. `engines` in package.json names the same versions. */
function checkNode() {
  // libsql has no native code for Windows on ARM. The x64 version of Node runs there, too.
  if (process.platform === 'win32' && process.arch === 'arm64') {
    console.error('On Windows, Vellora needs the x64 version of Node, even if the computer has an ARM processor.');
    process.exit(1);
  }
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)) return;
  console.error(`Vellora needs Node 22.12 or newer, or Node 20 from version 20.19. You have ${process.version}.`);
  process.exit(1);
}

const readJson = (path) => JSON.parse(readFileSync(path, 'utf8'));

/** Returns the packages of package-lock.json. Includes optional ones only if they have native code for this system. */
function readRequiredPackages() {
  process.report.excludeNetwork = true; // Otherwise, the report can wait for the network.
  const systemLibc = process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
  const matchesSystem = ({ os, cpu, libc }) =>
    os?.includes(process.platform) && cpu?.includes(process.arch) && (!libc || libc.includes(systemLibc));
  const packages = Object.entries(readJson('package-lock.json').packages);
  return packages.filter(([path, entry]) => path && (!entry.optional || matchesSystem(entry)));
}

/** Returns true if each required package is installed in the right version. */
function hasPackages() {
  try {
    // npm writes this list at the end of an install. Its versions can be wrong after `npm install --package-lock-only`.
    readJson('node_modules/.package-lock.json');
    return readRequiredPackages().every(([path, { version }]) => readJson(`${path}/package.json`).version === version);
  } catch {
    return false;
  }
}

async function runInstall() {
  console.log('Installing packages. This takes about half a minute …');
  // The environment can override .npmrc. With legacy peer dependencies, npm leaves out packages.
  await run('npm', ['ci', '--legacy-peer-deps=false', '--no-audit', '--no-fund', '--loglevel=error']);
  if (hasPackages()) return;
  // npm reports no error if the disk is full or the download of an optional package fails.
  console.error('Some packages are missing. Check your network and the free disk space, then try again.');
  process.exit(1);
}

/** Installs the packages of package-lock.json if any of them is missing or outdated. */
export async function installPackages() {
  checkNode();
  await doOnce(hasPackages, runInstall);
}
