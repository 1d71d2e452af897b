import { platform } from '@/core';

interface AssetSource {
  uri: string;
}

/** Returns the source of a picture that ships with the app. Its URI depends on the platform. */
const getAssetSource = (fileName: string): AssetSource => ({
  uri: platform.isIos ? fileName : `asset:/custom/${fileName}`,
});

export function createAssetSources<Name extends string>(fileNames: Record<Name, string>): Record<Name, AssetSource> {
  return Object.fromEntries(
    Object.entries<string>(fileNames).map(([name, fileName]) => [name, getAssetSource(fileName)]),
  ) as Record<Name, AssetSource>;
}
