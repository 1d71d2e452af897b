/*
 * Checks the picture registries against the files in `assets/custom` and the URIs they produce.
 * `loadRegistries` imports them anew for a platform, since they fix their URIs at load.
 */
import { readdirSync } from 'node:fs';
import { expect, test, vi } from 'vitest';

async function loadRegistries(platform: 'android' | 'ios') {
  vi.resetModules();
  // Has to be set before the imports, which read the platform while they load.
  vi.stubGlobal('__device', { start: { platform } });
  const [{ images }, { icons }, { hubIcons }] = await Promise.all([
    import('./images'),
    import('./icons'),
    import('./hubIcons'),
  ]);
  const uris = [images, icons(), hubIcons].flatMap((table) => Object.values(table).map(({ uri }) => uri));
  return { images, icons, uris };
}

test('assets/custom has exactly the pictures that the registries list', async () => {
  const android = await loadRegistries('android');
  const ios = await loadRegistries('ios');
  const listedFiles = [...android.uris.map((uri) => uri.replace('asset:/custom/', '')), ...ios.uris];
  expect(readdirSync('assets/custom').sort()).toEqual([...new Set(listedFiles)].sort());
});

test('the URI of a picture depends on the platform', async () => {
  const android = await loadRegistries('android');
  expect(android.icons().iconCheckbox.uri).toBe('asset:/custom/checkbox@3x.png');
  expect(android.images.iconCheckbox.uri).toBe('asset:/custom/checkbox.png');
  // The table must not be rebuilt on each call.
  expect(android.icons()).toBe(android.icons());

  const ios = await loadRegistries('ios');
  expect(ios.icons().iconCheckbox.uri).toBe('checkbox.png');
});
