import { type Experiment, platform } from '@/core';
import { store } from '@/store';
import { getRegionalCatalogue, offerRegionalCatalogues } from './availableLocale';
import { loadCatalogue, tellLanguage } from './catalogues';

const experimentId = platform.isIos ? 5245 : 5248;

function isOn() {
  // Nobody has opened the app yet when it was started by a push: then there are no chunks.
  const modules = store.getState()['modules'] as { ab?: { experiments: Experiment[] } } | undefined;
  return !!modules?.ab?.experiments.some(({ id, variation }) => id === experimentId && variation === 2);
}

async function joinExperiment() {
  const regional = isOn() && getRegionalCatalogue();
  if (!regional || !(await loadCatalogue(regional))) return;
  offerRegionalCatalogues();
  tellLanguage();
}

/** Looks once, two seconds after the start: by then the experiments are known. */
export const startLocaleExperiment = () => void setTimeout(() => void joinExperiment(), 2000);
