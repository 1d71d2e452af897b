/*
 * Loads an open songbook, and handles the user's favorite, rating and share actions for it. The
 * thunks work on the details chunk that they're given and keep their progress flags in it. A
 * loaded book also goes to the front of the catalogue's recently viewed section. The heart changes
 * before the server has answered, while a rating is stored only once it's accepted.
 */
import { changeOptimistically, fetchUntilUpToDate, showErrorAndRethrow } from '@/api';
import { succeeds } from '@/core';
import { translate } from '@/locale';
import { shareWebLink } from '@/modules/links/shareWebLink';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { showAlertNotification } from '@/ui';
import { digitalEbooksStore } from '../catalogue/digitalEbooksStore';
import type { EbookDetails } from '../ebookRecord';
import { requestEbookDetails, sendEbookFavorite, sendEbookRating } from '../ebookServices';
import { getFailureMessage } from '../failures';
import { isScreenOpen } from '../screenChunk';
import type { DetailsChunk } from './detailsChunk';

export const reportDetailsEvent = (title: string) => reportEvent(title, { screen: Screen.ebookDetails });

const fetchDetails =
  ({ actions, props }: DetailsChunk): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const ebook = await fetchUntilUpToDate('songbook', () => requestEbookDetails(props.getEbookId(getState()))).catch(
      () => undefined,
    );
    // After a failure, the chunk keeps the book it had, which is null on the first load. Only the
    // loading state ends.
    if (ebook) {
      dispatch(actions.setDetails(ebook));
      dispatch(digitalEbooksStore.actions.updateRecentlyViewed(ebook));
    }
    dispatch(actions.setIsInitialLoading(false));
  };

const toggleFavorite =
  (chunk: DetailsChunk, shouldBeFavorite: boolean): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    // A guest's tap is handled after the sign-in. By then, the screen may be closed, or the book already a favorite.
    if (!isScreenOpen(chunk)) return;
    // These values are from before the change. `isFavorite` still holds the old state after the
    // request, which is how the message at the end is chosen.
    const { ebookId, isFavorite, isUpdatingFavorite } = chunk.getRoot(getState());
    // Ignores a tap while another is being sent, and one that asks for the state the book already
    // has.
    if (isUpdatingFavorite || isFavorite === shouldBeFavorite) return;

    dispatch(chunk.actions.setIsUpdatingFavorite(true));
    reportDetailsEvent(
      isFavorite ? AnalyticsEvents.SONGBOOK_UN_FAVORITE_CLICK : AnalyticsEvents.SONGBOOK_FAVORITE_CLICK,
    );
    const isAccepted = await changeOptimistically({
      key: `songbook heart ${ebookId}`,
      isOn: shouldBeFavorite,
      show: (isOn) => dispatch(chunk.actions.setIsFavorite(isOn)),
      send: (isOn) => sendEbookFavorite(ebookId, isOn),
      // Dispatches the whole thunk again, so a retry does nothing once the screen is closed.
      onRetry: () => dispatch(toggleFavorite(chunk, shouldBeFavorite)),
    });
    if (isAccepted)
      showAlertNotification({
        title: translate(isFavorite ? 'ebooks.removed_from_favorite' : 'ebooks.added_to_favorite'),
      });
    dispatch(chunk.actions.setIsUpdatingFavorite(false));
  };

/** Resolves to whether the rating was accepted. */
const rateBook =
  (rating: number, { actions, props }: DetailsChunk): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    dispatch(actions.setIsUpdatingRating(true));
    // The handler has to rethrow. If it only showed the error, the promise would resolve and the
    // rating would count as accepted.
    const isAccepted = await succeeds(sendEbookRating(props.getEbookId(getState()), rating).catch(showErrorAndRethrow));
    if (isAccepted) {
      showAlertNotification({ title: translate('ebooks.rate_success'), position: 'top' });
      dispatch(actions.updateUserRating(rating));
    }
    dispatch(actions.setIsUpdatingRating(false));
    return isAccepted;
  };

export async function shareEbook({ name, web_url }: EbookDetails) {
  reportDetailsEvent(AnalyticsEvents.SONGBOOK_SHARE_CLICK);
  try {
    await shareWebLink(name, web_url);
  } catch (failure) {
    // Closing the share sheet also ends in a failure, recognized by this exact message. It's a
    // normal choice, so it isn't reported.
    if (getFailureMessage(failure) !== 'User did not share') sendMessage('shareEbook', failure);
  }
}

export const ebookDetailsThunks = { fetchDetails, toggleFavorite, rateBook };
