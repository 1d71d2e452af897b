import { Localization } from '@platform';
import { getAvailableLocale } from './availableLocale';
import { en } from './catalogues/en';
import type { TranslationCatalogue } from './catalogues/types';

type CatalogueModule = Record<string, TranslationCatalogue>;

const files = import.meta.glob<CatalogueModule>(['./catalogues/*.ts', '!./catalogues/{en,types}.ts']);

/** The texts that this run needs, by catalogue id. */
export const catalogues: CatalogueModule = { en };

/** Brings a catalogue. Without it its texts are English. */
export async function loadCatalogue(id: string) {
  const module = await files[`./catalogues/${id}.ts`]?.().catch(() => undefined);
  if (module?.[id]) catalogues[id] = module[id];
}

/** The phone speaks as the app does. */
export function tellLanguage() {
  const id = getAvailableLocale();
  Localization.setLanguage(catalogues[id] ? id.replace('_', '-') : 'en', catalogues[id]);
}

// Whoever imports the texts waits here, so that they are there from the first lookup on.
await loadCatalogue(getAvailableLocale());
tellLanguage();
