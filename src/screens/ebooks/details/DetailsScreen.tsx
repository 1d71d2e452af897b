/*
 * Loads a songbook's details into the chunk from the context and lays them out as one scrolling
 * page. `DetailsScreen` decides between loader, page and closing, and `DetailsPage` picks the top
 * part by the window's width. The sections below the top are the same in both layouts. Most parts
 * get the songbook as a prop, but the similar songbooks, the favorite button and the rating button
 * take their data from the chunk.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { reportDetailsEvent } from '@/modules/ebooks/details/ebookDetailsThunks';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { brandColors, layout, Loader, ScreenLayoutWrapperElement, useAppSafeArea, useHasColumns } from '@/ui';
import { CloseScreenOnFocus } from '../shared/CloseScreenOnFocus';
import { DigitalEbookCoverView } from '../shared/DigitalEbookCoverView';
import {
  DigitalEbookDetailsDescription,
  DigitalEbookDetailsIncludes,
  DigitalEbookDetailsTitleSubtitle,
  type EbookProps,
} from './detailsTexts';
import { DigitalEbookDetailsButtons } from './DigitalEbookDetailsButtons';
import { DigitalEbookDetailsInformation } from './DigitalEbookDetailsInformation';
import { DigitalEbookDetailsLastReview } from './DigitalEbookDetailsLastReview';
import { DigitalEbooksDetailsSimilarView } from './DigitalEbooksDetailsSimilarView';

/** Details of a songbook. They reload on every focus, because a new review or rating may have changed them. */
export function DetailsScreen() {
  useNavHeader('');
  const chunk = useDigitalEbookDetailsChunk();
  const [ebook, isInitialLoading] = useValues([chunk.props.getEbook, chunk.props.getIsInitialLoading]);
  const { fetchDetails } = useActions(digitalEbooksThunk);
  // The empty dependency list reports one view per mount, so coming back from the reviews doesn't
  // count as another.
  useEffect(() => reportDetailsEvent(AnalyticsEvents.SONGBOOK_VIEW), []);
  useOnFocus(() => void fetchDetails(chunk), [fetchDetails, chunk]);
  // Details can depend on the user, such as whether the songbook is a favorite, so signing in
  // while the screen is open loads them again.
  useOnSignIn(() => void fetchDetails(chunk));

  // Closes only if loading has ended without a songbook. If a reload fails while the chunk still
  // holds one, the page stays. During the first load there is no songbook yet, so the loader
  // shows.
  if (!isInitialLoading && !ebook) return <CloseScreenOnFocus />;
  return <ScreenLayoutWrapperElement>{ebook ? <DetailsPage ebook={ebook} /> : <Loader />}</ScreenLayoutWrapperElement>;
}

function DetailsPage({ ebook }: EbookProps) {
  // Holds a component, not an element. Crossing the width limit mounts the other top part anew,
  // while the sections below keep their state, such as an expanded list of chapters.
  const Top = useHasColumns() ? DigitalEbookTabletDetailsScreen : DigitalEbooksDetailsScreen;
  const { bottom } = useAppSafeArea({ bottom: 16 });
  return (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingTop: 8, paddingBottom: bottom }}>
      <Top ebook={ebook} />
      <DigitalEbookDetailsSeparator />
      <DigitalEbookDetailsIncludes ebook={ebook} />
      <DigitalEbookDetailsSeparator />
      <DigitalEbookDetailsInformation ebook={ebook} />
      <DigitalEbookDetailsSeparator />
      <DigitalEbookDetailsLastReview ebook={ebook} />
      <DigitalEbookDetailsSeparator />
      <DigitalEbooksDetailsSimilarView />
    </ScrollView>
  );
}

/** Top part of the page in a narrow window. */
const DigitalEbooksDetailsScreen = ({ ebook }: EbookProps) => (
  <View style={styles.phoneHead}>
    <DigitalEbookCoverView uri={ebook.image_cover_url} style={styles.cover} />
    <View style={styles.block}>
      <DigitalEbookDetailsTitleSubtitle ebook={ebook} textAlign="center" />
      <DigitalEbookDetailsButtons ebook={ebook} />
    </View>
    <DigitalEbookDetailsDescription ebook={ebook} />
  </View>
);

/** Top part of the page in a wide window. If the window is low, the cover is smaller. */
function DigitalEbookTabletDetailsScreen({ ebook }: EbookProps) {
  // Half the height limits the cover's width. At a height of 800 the limit is 400, so the cover
  // keeps its 271. At 400 it shrinks to 200, and the aspect ratio makes it about 286 high.
  const { height } = useWindowDimensions();
  return (
    <View style={styles.tabletHead}>
      <DigitalEbookCoverView uri={ebook.image_cover_url} style={[styles.cover, { maxWidth: height / 2 }]} />
      <View style={[styles.block, styles.rest]}>
        <DigitalEbookDetailsTitleSubtitle ebook={ebook} textAlign="left" />
        <View style={styles.rest}>
          <DigitalEbookDetailsDescription ebook={ebook} />
        </View>
        <DigitalEbookDetailsButtons ebook={ebook} />
      </View>
    </View>
  );
}

/**
 * Stands between sections and brings its own vertical margins, so the sections need none for the
 * gap.
 */
const DigitalEbookDetailsSeparator = () => <View style={styles.separator} />;

const marginHorizontal = layout.baseMarginFromEdges;
/**
 * `cover` sets no height: it follows from the width, 388 at the full 271. In the wide layout,
 * `rest` lets the text column take the space beside the cover and wrap instead of overflowing. On
 * the description it takes up spare height, which pushes the buttons to the bottom.
 */
const styles = StyleSheet.create({
  phoneHead: { gap: 28, marginHorizontal },
  tabletHead: { flexDirection: 'row', gap: 28, marginHorizontal },
  cover: { alignSelf: 'center', width: 271, maxWidth: '100%', aspectRatio: 271 / 388 },
  block: { gap: 16 },
  rest: { flexGrow: 1, flexShrink: 1 },
  separator: {
    height: StyleSheet.hairlineWidth,
    marginHorizontal,
    marginVertical: 20,
    backgroundColor: brandColors.strokeDefault,
  },
});
