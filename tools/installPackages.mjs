// Installs the packages of package-lock.json.

import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { doOnce, run } from './processes.mjs';

function checkNode() {
  const requiredVersion = JSON.parse(readFileSync('package.json', 'utf8')).engines.node.replace('>=', '');
  const [major, minor] = requiredVersion.split('.').map(Number);
  const [ownMajor, ownMinor] = process.versions.node.split('.').map(Number);
  if (ownMajor > major || (ownMajor === major && ownMinor >= minor)) return;
  console.error(`Vellora needs Node ${requiredVersion} or newer. You have ${process.version}.`);
  process.exit(1);
}

const readPackages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;

/** npm's list of the installed packages, which it writes at the end of an install. */
const installedListFile = 'node_modules/.package-lock.json';

/** Returns true if all required packages of package-lock.json are installed in the right version. */
function hasPackages() {
  if (!existsSync(installedListFile)) return false;
  const installedPackages = readPackages(installedListFile);
  return Object.entries(readPackages('package-lock.json')).every(
    ([path, { version, optional }]) =>
      !path || optional || (installedPackages[path]?.version === version && existsSync(`${path}/package.json`)),
  );
}

/**
 * Contains a folder for each install. New packages stay there until they are complete, and old ones until they are
 * deleted.
 */
const installsFolder = 'dist/packages';

/** Puts the old packages back if an install has moved them away, but then couldn't move the new ones in. */
function restorePackages() {
  if (existsSync('node_modules') || !existsSync(installsFolder)) return;
  const oldPackages = readdirSync(installsFolder).map((name) => `${installsFolder}/${name}/old`);
  const newest = oldPackages.findLast(existsSync);
  if (newest) renameSync(newest, 'node_modules');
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

/**
 * Installs all packages of package-lock.json. If this fails or is interrupted, the old ones stay as they are, unless
 * `node_modules` is a mounted folder.
 */
async function replacePackages() {
  restorePackages();
  await deleteInstalls();
  if (hasPackages()) return;

  console.log('Installing packages. This takes about half a minute …');
  const folder = `${installsFolder}/${Date.now()}`;
  mkdirSync(folder, { recursive: true });
  for (const file of ['.npmrc', 'package.json', 'package-lock.json']) copyFileSync(file, join(folder, file));
  const parameters = ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'];
  await run('npm', parameters, folder);
  // If the disk is full, npm reports no error, but can't write this list.
  if (!existsSync(join(folder, installedListFile))) {
    await deleteInstalls();
    console.error('The packages are incomplete. Is the disk full?');
    process.exit(1);
  }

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
    await run('npm', parameters);
  }
  await deleteInstalls();
}

/** Installs the packages of package-lock.json if any of them is missing or outdated. */
export async function installPackages() {
  checkNode();
  await doOnce(() => hasPackages() && !existsSync(installsFolder), replacePackages);
}
