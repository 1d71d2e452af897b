import { type Experiment, platform } from '@/core';
import { store } from '@/store';
import { getAvailableRegionalLocale, enableRegionalTranslations } from './availableLocale';
import { loadTranslations, setPlatformLanguage } from './catalogues';

/** Id of the experiment with regional catalogues, such as Brazilian Portuguese. */
export const translationExperimentId = platform.isIos ? 5245 : 5248;

function isInExperiment() {
  // There are no chunks yet if a push notification has started the app in the background.
  const modules = store.getState()['modules'] as { ab?: { experiments: Experiment[] } } | undefined;
  return !!modules?.ab?.experiments.some(({ id, variation }) => id === translationExperimentId && variation === 2);
}

async function joinExperiment() {
  const regionalLocale = isInExperiment() && getAvailableRegionalLocale();
  if (!regionalLocale || !(await loadTranslations(regionalLocale))) return;
  enableRegionalTranslations();
  setPlatformLanguage();
}

/** Applies the experiment two seconds after the start, when the user's variation should be known. */
export const startLocaleExperiment = () => void setTimeout(() => void joinExperiment(), 2000);
