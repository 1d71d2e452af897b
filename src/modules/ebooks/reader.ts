import type { IsWanted } from '@/api';
import { translate } from '@/locale';
import { createExtendedStoreChunk, store } from '@/store';
import { showAlertNotification } from '@/ui';
import { ebookContentService } from './ebookServices';
import { getFailureMessage, reportFailureEvent } from './failures';

/** State of the open reader. All readers share this chunk, so each one clears it when it closes. */
export const ebookWebViewScreenStoreChunk = createExtendedStoreChunk('ebookWebView')({
  owner: 'screen',
  initialState: { ebookUrl: '' },
});

/** Loads the URL of a book for the reader. Resolves to whether that worked. */
export async function loadEbookUrl(id: number, isWanted: IsWanted) {
  try {
    const { url } = await ebookContentService({ id });
    if (isWanted()) store.dispatch(ebookWebViewScreenStoreChunk.actions.setEbookUrl(url));
    return true;
  } catch (failure) {
    const text = getFailureMessage(failure) || translate('new_search.not_found');
    if (isWanted()) showAlertNotification({ text, expiresIn: 5000 });
    await reportFailureEvent('getCurrentEbookThunkError', failure);
    return false;
  }
}
