import { type Experiment, platform } from '@/core';
import { store } from '@/store';
import { getRegionalCatalogueId, enableRegionalCatalogues } from './availableLocale';
import { loadCatalogue, setPlatformLanguage } from './catalogues';

/** Tries regional catalogues, such as Brazilian Portuguese. */
export const translationExperiment = platform.isIos ? 5245 : 5248;

function isOn() {
  // Nobody has opened the app yet when it was started by a push: then there are no chunks.
  const modules = store.getState()['modules'] as { ab?: { experiments: Experiment[] } } | undefined;
  return !!modules?.ab?.experiments.some(({ id, variation }) => id === translationExperiment && variation === 2);
}

async function joinExperiment() {
  const regional = isOn() && getRegionalCatalogueId();
  if (!regional || !(await loadCatalogue(regional))) return;
  enableRegionalCatalogues();
  setPlatformLanguage();
}

/** Looks once, two seconds after the start: by then the experiments are known. */
export const startLocaleExperiment = () => void setTimeout(() => void joinExperiment(), 2000);
