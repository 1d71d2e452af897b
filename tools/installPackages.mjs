// Installs the packages of package-lock.json.

import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { doOnce, run } from './processes.mjs';

/** Exits if Vite doesn't support this version of Node. `engines` in package.json names the same versions. */
function checkNode() {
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

/** Returns true if the folder contains a complete install, with the right version of each required package. */
function hasPackages(folder) {
  const requiredPackages = readRequiredPackages();
  const isInstalled = ([path, { version }]) => readJson(join(folder, path, 'package.json')).version === version;
  try {
    // npm writes this list at the end of an install. Its versions can be wrong after `npm install --package-lock-only`.
    readJson(join(folder, 'node_modules/.package-lock.json'));
    return requiredPackages.every(isInstalled);
  } catch {
    return false;
  }
}

/**
 * Folder with a subfolder for each install. New packages stay there until they are complete, and old ones until they
 * are deleted.
 */
const installsFolder = 'dist/packages';

/** Puts the old packages back if an install has moved them away, but then couldn't move the new ones in. */
function restorePackages() {
  if (existsSync('node_modules') || !existsSync(installsFolder)) return;
  const oldFolders = readdirSync(installsFolder).map((name) => `${installsFolder}/${name}/old`);
  const newestFolder = oldFolders.findLast(existsSync);
  if (newestFolder) renameSync(newestFolder, 'node_modules');
}

async function deleteInstalls() {
  try {
    await rm(installsFolder, { recursive: true, force: true });
  } catch (error) {
    console.error(
      `Old packages can't be deleted. If you see this at each start, delete ${installsFolder} yourself. ${error.message}`,
    );
  }
}

/** Installs all packages in the folder. If npm fails or leaves out any of them, this process exits. */
async function runInstall(folder) {
  // Override the user's settings, with which npm may leave out packages.
  const allPackages = ['--include=dev', '--include=optional', '--include=peer', '--legacy-peer-deps=false'];
  await run('npm', ['ci', ...allPackages, '--no-audit', '--no-fund', '--loglevel=error'], folder);
  if (hasPackages(folder)) return;
  // npm reports no error if the disk is full or the download of an optional package fails.
  await deleteInstalls();
  console.error('Some packages are missing. Check your network and the free disk space, then try again.');
  process.exit(1);
}

/**
 * Installs all packages of package-lock.json. If this fails or is interrupted, the old ones stay as they are, unless
 * `node_modules` is a mounted folder.
 */
async function replacePackages() {
  restorePackages();
  await deleteInstalls();
  if (hasPackages('.')) return;

  console.log('Installing packages. This takes about half a minute …');
  const folder = `${installsFolder}/${Date.now()}`;
  mkdirSync(folder, { recursive: true });
  for (const file of ['.npmrc', 'package.json', 'package-lock.json']) copyFileSync(file, join(folder, file));
  await runInstall(folder);

  try {
    if (existsSync('node_modules')) renameSync('node_modules', join(folder, 'old'));
    renameSync(join(folder, 'node_modules'), 'node_modules');
  } catch (error) {
    restorePackages();
    // Windows can't move a folder that is in use.
    if (process.platform === 'win32' || !['EBUSY', 'EXDEV'].includes(error.code)) {
      console.error(
        `The new packages can't replace the old ones. If Vellora is running, stop it and try again. ${error.message}`,
      );
      process.exit(1);
    }
    // A mounted folder can't be moved either, so install again in place, now from npm's cache.
    await deleteInstalls();
    await runInstall('.');
  }
  await deleteInstalls();
}

/** Installs the packages of package-lock.json if any of them is missing or outdated. */
export async function installPackages() {
  checkNode();
  await doOnce(() => hasPackages('.') && !existsSync(installsFolder), replacePackages);
}
