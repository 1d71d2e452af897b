/*
 * Shows the rating and reviews of one songbook, with a field for a new review. The screen creates
 * a store chunk for the songbook and shares it through a context, from which the list, its rows
 * and the field read it. Loading fills the chunk, and the list renders from it. The load status
 * decides what takes the place of the rows when there are none.
 */
import { type ReactElement, useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLoadStatus } from '@/api';
import { translate } from '@/locale';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import {
  createDigitalEbookReviewsChunkStore,
  DigitalEbookReviewsContext,
  useDigitalEbookReviewsChunk,
} from '@/modules/ebooks/reviews/reviewsChunk';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { useActions, useInjectDynamicStoreChunk, useValues } from '@/store';
import {
  AppText,
  EmptyList,
  layout,
  ListLoaderComponent,
  Loader,
  LoadingError,
  ScreenLayoutWrapperElement,
} from '@/ui';
import { DigitalEbookRatingView } from '../rating/DigitalEbookRatingView';
import { DigitalEbookReviewsListFooter } from './DigitalEbookReviewsListFooter';
import { DigitalEbookReviewsListItem } from './DigitalEbookReviewsListItem';

export function EbooksReviewsScreen() {
  const { ebookId = 0 } = useAppRoute<{ ebookId: number }>();
  useNavHeader(translate('ebooks.reviews'));
  // The key contains the id, so each songbook has its own chunk: 401 uses `ebook_reviews_401`. Two
  // open review screens therefore don't mix their lists.
  const { chunk } = useInjectDynamicStoreChunk(`ebook_reviews_${ebookId}`, (key) =>
    createDigitalEbookReviewsChunkStore(key, ebookId),
  );
  // Read from the chunk, unlike `isLoading` below, which belongs to this screen's own requests.
  // The first replaces the whole list with a loader, the second just the empty view.
  const [isInitialLoading] = useValues([chunk.props.getIsInitialLoading]);
  const { fetchReviews } = useActions(digitalEbooksThunk);
  const { load, isLoading, hasFailed } = useLoadStatus(() => fetchReviews(chunk));
  useEffect(load, [load]);
  // Reviews carry the user's own like state, so a guest's list has to be fetched again after
  // signing in.
  useOnSignIn(load);

  // Used when there are no reviews. A failed load must offer a retry here, because the text for an
  // empty list would wrongly say that nobody has written one.
  const emptyView = hasFailed ? <LoadingError onRetry={load} /> : <DigitalEbookReviewsListEmpty />;

  return (
    <DigitalEbookReviewsContext value={chunk}>
      <ScreenLayoutWrapperElement>
        {isInitialLoading ? (
          <Loader style={styles.loader} />
        ) : (
          <DigitalEbookReviewsList emptyView={isLoading ? <ListLoaderComponent /> : emptyView} />
        )}
      </ScreenLayoutWrapperElement>
    </DigitalEbookReviewsContext>
  );
}

/**
 * Lays out the scrolling content and keeps the review field below it. The rating and the field
 * don't depend on the rows, so they stay usable when the reviews fail to load.
 */
function DigitalEbookReviewsList({ emptyView }: { emptyView: ReactElement }) {
  // `totalCount` can exceed the number of loaded reviews. With 153 in total and 151 loaded, the
  // heading says 153 and the note about the latest reviews appears below the rows.
  const [{ reviews, totalCount }] = useValues([useDigitalEbookReviewsChunk().getRoot]);
  return (
    <>
      <ScrollView contentContainerStyle={styles.content}>
        <DigitalEbookRatingView />
        {totalCount > 0 && <DigitalEbookReviewsListHeader totalCount={totalCount} />}
        <View style={styles.rows}>
          {reviews.map((review) => (
            <DigitalEbookReviewsListItem key={review.id} review={review} />
          ))}
        </View>
        {!reviews.length && emptyView}
        {reviews.length > 0 && totalCount > reviews.length && (
          <AppText
            font="f15w400vf"
            brandColor="contentSecondary"
            localized="screen_comments.only_latest"
            textAlign="center"
            style={styles.end}
          />
        )}
      </ScrollView>
      <DigitalEbookReviewsListFooter />
    </>
  );
}

/**
 * The heading role covers both texts, so screen readers get the title and the count as one name.
 */
const DigitalEbookReviewsListHeader = ({ totalCount }: { totalCount: number }) => (
  <View role="heading" style={styles.header}>
    <AppText font="f15w450" localized="ebooks.reviews" />
    <AppText font="f15w450" brandColor="contentSecondary" rawText={totalCount} />
  </View>
);

const DigitalEbookReviewsListEmpty = () => (
  <EmptyList
    heading={translate('review.empty_list_title')}
    subscription={translate('review.empty_list_message')}
    style={styles.empty}
  />
);

const styles = StyleSheet.create({
  loader: { justifyContent: 'flex-start', paddingTop: 20 },
  content: { paddingTop: 20, paddingHorizontal: layout.baseMarginFromEdges },
  header: { flexDirection: 'row', gap: 4, marginTop: 32, marginBottom: 24 },
  rows: { gap: 16 },
  end: { marginVertical: 24 },
  empty: { marginTop: 100 },
});
