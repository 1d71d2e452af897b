import { Localization } from '@platform';
import { wait } from '@/core';
import { getAvailableLocale } from './availableLocale';
import { en } from './catalogues/en';
import type { TranslationCatalogue } from './catalogues/types';

type CatalogueModule = Record<string, TranslationCatalogue>;

const catalogueLoaders = import.meta.glob<CatalogueModule>(['./catalogues/*.ts', '!./catalogues/{en,types}.ts']);

/** The loaded catalogues by id. */
export const loadedTranslations: CatalogueModule = { en };

/**
 * Maximum time in ms to load a language. After that, the app stays in English until the next start, so that it doesn't
 * mix two languages.
 */
const loadTimeout = 5000;
let usesEnglishFallback = false;

/** Sets the language of the phone's own texts to that of the app. */
export function setPlatformLanguage() {
  const id = getAvailableLocale();
  Localization.setLanguage(loadedTranslations[id] ? id.replace('_', '-') : 'en', loadedTranslations[id]);
}

/** Retries a failed import, if possible with another URL, because some browsers don't request the same one again. */
function retryImport(error: Error, load: () => Promise<CatalogueModule>): Promise<CatalogueModule> {
  const url = /https?:\S+\.js$/.exec(error.message)?.[0];
  return url ? import(/* @vite-ignore */ `${url}?again`) : load();
}

/** Loads a catalogue, with one retry. Resolves to whether it's available. */
export async function loadTranslations(id: string) {
  const load = catalogueLoaders[`./catalogues/${id}.ts`];
  const module = await load?.()
    .catch((error: Error) => retryImport(error, load))
    .catch(() => undefined);
  if (module?.[id] && !usesEnglishFallback) loadedTranslations[id] = module[id];
  return !!loadedTranslations[id];
}

// Modules that import this one wait here, so that the texts are available from the first lookup.
await Promise.race([loadTranslations(getAvailableLocale()).then(setPlatformLanguage), wait(loadTimeout)]);
usesEnglishFallback = !loadedTranslations[getAvailableLocale()];
