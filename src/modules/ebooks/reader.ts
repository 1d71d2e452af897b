import type { IsCurrent } from '@/api';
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
export async function loadEbookUrl(id: number, isCurrent: IsCurrent) {
  try {
    const { url } = await ebookContentService({ id });
    if (isCurrent()) store.dispatch(ebookWebViewScreenStoreChunk.actions.setEbookUrl(url));
    return true;
  } catch (failure) {
    const text = getFailureMessage(failure) || translate('new_search.not_found');
    if (isCurrent()) showAlertNotification({ text, expiresIn: 5000 });
    await reportFailureEvent('getCurrentEbookThunkError', failure);
    return false;
  }
}
