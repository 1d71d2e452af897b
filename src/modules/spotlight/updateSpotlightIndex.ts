/*
 * Turns scores into entries of the iPhone's system search, and can empty that index again. Each
 * score is converted and indexed by its own call, under the domain that the caller chose. On other
 * platforms nothing happens, and failed index calls go to sendMessage instead of the caller.
 */
import type { SpotlightItem } from '@platform';
import { platform } from '@/core';
import { translate } from '@/locale';
import { formatInstruments } from '@/records/scoreTitles';
import type { VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import { images } from '@/ui';
import { SearchApi } from './SearchApi';

export const spotlightDomains = {
  OWNSCORES: 'own scores',
  FAVORITES: 'favorites',
  SONGBOOK: 'songbook',
  MAIN: 'main',
} as const;
type Domain = (typeof spotlightDomains)[keyof typeof spotlightDomains];
type Score = Pick<VLScore, 'id'> & Partial<VLScore>;

const joinNonEmpty = (texts: (string | null | undefined)[], separator: string) => texts.filter(Boolean).join(separator);

/**
 * Empty texts are left out together with their separators: 4 parts without instruments by Ada give
 * "4 parts", a line break and "Ada", while a single part by Ben gives just "Ben".
 */
function createSpotlightItem(score: Score, domain: Domain): SpotlightItem {
  const { id, title = '', partsCount = 0, instruments, authorName, previewImageUrl } = score;
  const partsText = partsCount > 1 ? `${partsCount} ${translate('spotlight.parts')}` : '';
  const partsAndInstruments = joinNonEmpty([partsText, formatInstruments(instruments)], ': ');
  return {
    uniqueIdentifier: String(id),
    title,
    domain,
    contentDescription: joinNonEmpty([partsAndInstruments, authorName], '\n'),
    thumbnail: previewImageUrl ? { uri: previewImageUrl } : images.nodeMd,
  };
}

async function indexScore(score: Score, domain: Domain) {
  // The item is built inside the try as well, so a score that can't be converted is reported and
  // doesn't stop the others.
  try {
    await SearchApi.indexSpotlightItem(createSpotlightItem(score, domain));
  } catch (error) {
    sendMessage('updateSpotlightIndex', error);
  }
}

/** Adds scores to the iPhone's system search, in the background. */
export function updateSpotlightIndex(scores: Score[], domain: Domain = spotlightDomains.MAIN) {
  if (platform.isIos) scores.forEach((score) => void indexScore(score, domain));
}

export async function resetSpotlightIndex() {
  if (platform.isIos)
    await SearchApi.deleteAllSpotlightItems().catch((error) => sendMessage('resetSpotlightIndex', error));
}
