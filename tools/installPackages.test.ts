import { execFile, execFileSync } from 'node:child_process';
import { chmodSync, cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterEach, beforeEach, expect, test } from 'vitest';

/** Stands in for npm. Installs both packages for this system, but runs a command of the test before it's done. */
const npm = `#!/bin/sh
echo called >> "$PROJECT/calls"
mkdir -p node_modules/piano node_modules/piano-native
rm -f node_modules/.package-lock.json
cp package.json node_modules/piano/package.json
cp package.json node_modules/piano-native/package.json
eval "$DURING_INSTALL"
cp package-lock.json node_modules/.package-lock.json
`;

let project: string;

beforeEach(() => {
  project = mkdtempSync(join(tmpdir(), 'install-'));
  cpSync('tools', join(project, 'tools'), { recursive: true });
  cpSync('.npmrc', join(project, '.npmrc'));
  mkdirSync(join(project, 'bin'));
  writeFileSync(join(project, 'bin/npm'), npm);
  chmodSync(join(project, 'bin/npm'), 0o755);
});

afterEach(() => rmSync(project, { recursive: true }));

function requireVersion(version: string) {
  const native = { version, optional: true, os: [process.platform], cpu: [process.arch] };
  const packages = {
    '': {},
    'node_modules/piano': { version },
    'node_modules/piano-native': native,
    'node_modules/piano-other-system': { ...native, os: ['other'] },
    'node_modules/piano-other-libc': { ...native, libc: ['other'] },
  };
  writeFileSync(join(project, 'package-lock.json'), JSON.stringify({ packages }));
  // The stand-in for npm copies this file into each package.
  writeFileSync(join(project, 'package.json'), JSON.stringify({ version }));
}

/** Installs packages in a new process that first runs `preparation`. Resolves to its output, or rejects if it fails. */
async function install({ preparation = '', duringInstall = '' } = {}) {
  const code = `const fs = require('fs'); ${preparation}; require('module').syncBuiltinESMExports();
    import('./tools/installPackages.mjs').then(({ installPackages }) => installPackages())`;
  const { stdout, stderr } = await promisify(execFile)(process.execPath, ['-e', code], {
    cwd: project,
    env: {
      ...process.env,
      PROJECT: project,
      DURING_INSTALL: duringInstall,
      PATH: `${project}/bin:${process.env['PATH']}`,
    },
  });
  return stdout + stderr;
}

const readInstalled = () => readFileSync(join(project, 'node_modules/piano/package.json'), 'utf8');
const countInstalls = () => readFileSync(join(project, 'calls'), 'utf8').split('\n').length - 1;

/** Whether the tests can't run, because the stand-in for npm is a shell script. */
const isWindows = process.platform === 'win32';

test.each(['20.18.3', '21.7.3', '22.11.0'])('Node %s, which can’t build the app, is rejected', async (node) => {
  const preparation = `Object.defineProperty(process, 'versions', { value: { node: '${node}' } })`;
  await expect(install({ preparation })).rejects.toThrow('Vellora needs Node');
});

test.skipIf(isWindows).each([
  ['native code is missing', () => rmSync(join(project, 'node_modules/piano-native'), { recursive: true })],
  ['npm’s list of them is empty', () => writeFileSync(join(project, 'node_modules/.package-lock.json'), '')],
  [
    'npm has updated its lists, but not the packages',
    () => {
      requireVersion('2.0.0');
      cpSync(join(project, 'package-lock.json'), join(project, 'node_modules/.package-lock.json'));
    },
  ],
])('packages are installed again if %s', async (_, change) => {
  requireVersion('1.0.0');
  await install();
  change();
  await install();
  await install();
  expect(countInstalls()).toBe(2);
});

test.skipIf(isWindows)('npm installs all packages, even if the user’s settings leave some out', async () => {
  rmSync(join(project, 'bin/npm')); // so that the real npm runs
  mkdirSync(join(project, 'package'));
  writeFileSync(join(project, 'package/package.json'), JSON.stringify({ version: '1.0.0' }));
  execFileSync('tar', ['-czf', 'package.tgz', 'package'], { cwd: project });
  const archive = `file:${project}/package.tgz`;
  const entry = { version: '1.0.0', resolved: archive };
  const dependencies = { piano: archive };
  const packages = {
    '': { dependencies },
    'node_modules/piano': { ...entry, peerDependencies: { pedal: '*' } },
    'node_modules/pedal': { ...entry, peer: true },
  };
  writeFileSync(join(project, 'package.json'), JSON.stringify({ dependencies }));
  writeFileSync(join(project, 'package-lock.json'), JSON.stringify({ lockfileVersion: 3, packages }));
  const settings = { npm_config_legacy_peer_deps: 'true', npm_config_omit: 'peer', npm_config_offline: 'true' };
  await install({ preparation: `Object.assign(process.env, ${JSON.stringify(settings)})` });
  expect(existsSync(join(project, 'node_modules/pedal'))).toBe(true);
});

test.skipIf(isWindows).each([
  ['npm has failed', 'exit 1'],
  ['npm has left out native code without an error', 'rm -r node_modules/piano-native'],
  ['the process was killed', 'kill -9 $PPID; exit 1'],
])('packages are installed by the next start if %s', async (_, duringInstall) => {
  requireVersion('1.0.0');
  await install();
  requireVersion('2.0.0');
  await expect(install({ duringInstall })).rejects.toThrow();
  await install();
  expect(readInstalled()).toContain('2.0.0');
});

test.skipIf(isWindows)('packages are installed once if two processes need them, even if the clock jumps', async () => {
  requireVersion('1.0.0');
  const preparation = 'const time = Date.now() + 60_000; Date.now = () => time';
  const options = { preparation, duringInstall: 'sleep 1' };
  await Promise.all([install(options), install(options)]);
  expect(countInstalls()).toBe(1);
});
