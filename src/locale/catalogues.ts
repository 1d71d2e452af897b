import { Localization } from '@platform';
import { wait } from '@/core';
import { getAvailableLocale } from './availableLocale';
import { en } from './catalogues/en';
import type { TranslationCatalogue } from './catalogues/types';

type CatalogueModule = Record<string, TranslationCatalogue>;

const files = import.meta.glob<CatalogueModule>(['./catalogues/*.ts', '!./catalogues/{en,types}.ts']);

/** The texts that this run needs, by catalogue id. */
export const catalogues: CatalogueModule = { en };

/** In ms. Whose language takes longer has English until the next start: texts that come later would stand among it. */
const longestWait = 5000;
let isEnglish = false;

/** The phone speaks as the app does. */
export function setPlatformLanguage() {
  const id = getAvailableLocale();
  Localization.setLanguage(catalogues[id] ? id.replace('_', '-') : 'en', catalogues[id]);
}

/** Some browsers never ask again for a file that didn't come, but for another address. The error names the first one. */
function loadAgain(error: Error, load: () => Promise<CatalogueModule>): Promise<CatalogueModule> {
  const address = /https?:\S+\.js$/.exec(error.message)?.[0];
  return address ? import(/* @vite-ignore */ `${address}?again`) : load();
}

/** Brings a catalogue, and says whether it has come. Its file may fail once. */
export async function loadCatalogue(id: string) {
  const load = files[`./catalogues/${id}.ts`];
  const module = await load?.()
    .catch((error: Error) => loadAgain(error, load))
    .catch(() => undefined);
  if (module?.[id] && !isEnglish) catalogues[id] = module[id];
  return !!catalogues[id];
}

// Whoever imports the texts waits here, so that they are there from the first lookup on.
await Promise.race([loadCatalogue(getAvailableLocale()).then(setPlatformLanguage), wait(longestWait)]);
isEnglish = !catalogues[getAvailableLocale()];
