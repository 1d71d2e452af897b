/*
 * Loads pages of songbooks into the store and reports the filter used when the screen is left.
 * Results, selection and loading flag all live in ebooksStoreChunk, so the caller passes no more
 * than a page number.
 */
import { quizEbooksService } from '@/modules/ebooks/ebookServices';
import { reportFailureEvent } from '@/modules/ebooks/failures';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type Thunk } from '@/store';
import { ebooksStoreChunk } from './ebooksStoreChunk';

const { actions, props } = ebooksStoreChunk;

/** Actions of the older search for songbooks, in which only one filter can be selected. */
export const ebooksThunksActions = {
  getEbooksThunk:
    ({ page = 1 } = {}): Thunk<Promise<void>> =>
    async (dispatch, getState) => {
      // Read once before the request, so the results are stored with the filter they were
      // requested with, even if the user selects another one meanwhile.
      const selectedFilters = props.getSelectedFilters(getState());
      dispatch(actions.setIsLoadingEbooks(true));
      try {
        // Spreading null adds nothing, so without a selection only the page is sent.
        const { ebooks, filters } = await quizEbooksService({ page, ...selectedFilters });
        dispatch(actions.setEbooksFields({ ebooks, filters, page, selectedFilters }));
      } catch (failure) {
        await reportFailureEvent('getEbooksThunkError', failure);
      }
      dispatch(actions.setIsLoadingEbooks(false));
    },

  sendUnmountAnalytics: (): Thunk => () => {
    const value = getStoreValue(props.getFilterNameAnalytics);
    if (value) reportEvent(AnalyticsEvents.SONGBOOKS_CATALOG_FILTER, { value });
  },
};
