/*
 * Shows one bottom sheet for the whole app, whose status, kind, items and score are read from the
 * store. `ActionSheetModal` itself outlives a closed sheet and runs the effects that follow the
 * score, while `ActionSheet` is mounted only as long as the status is true. The kind picks a
 * component from `contents`, and once that is laid out its height goes back up through `onHeight`
 * to size the sheet. The sheet and its content share one `close`, which clears the status and so
 * unmounts both.
 */
import { useEffect, useState, type ComponentType } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { changeMidiMp3Loading, getScoreInfoState } from '@/legacy/scoreInfo';
import {
  type ActionSheetType,
  ActionSheetTypes,
  changeActionSheetModalStatus,
  getActionSheetModalItems,
  getActionSheetModalScore,
  getActionSheetModalStatus,
  getActionSheetModalType,
} from '@/legacy/settings';
import { translate, type TranslationKey } from '@/locale';
import { ActionSheetItems } from '@/modules/actionSheet/ActionSheetItems';
import { getSheetEventContext } from '@/modules/actionSheet/scoreSheetThunks';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { loadCurrentUserScores } from '@/modules/uploads/userScoresThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState, store, useValues } from '@/store';
import { BottomSheetComponent, BottomSheetScrollView, useAppSafeArea } from '@/ui';

interface SheetContentProps {
  onClose: () => void;
}

/** Content of each kind of sheet. To add a kind, add its component here. */
const contents: Record<ActionSheetType, ComponentType<SheetContentProps>> = {
  [ActionSheetTypes.COURSES]: createLazyComponent(
    async () => (await import('@/screens/courses/sheets/CoursesFilters')).CoursesFilters,
  ),
  [ActionSheetTypes.COURSES_FEEDBACK]: createLazyComponent(
    async () => (await import('@/screens/courses/sheets/CoursesFeedback')).CoursesFeedback,
  ),
  [ActionSheetTypes.MATERIALS]: createLazyComponent(
    async () => (await import('@/screens/courses/sheets/DownloadMaterials')).DownloadMaterials,
  ),
  [ActionSheetTypes.FILTERS]: createLazyComponent(
    async () => (await import('@/screens/explore/filters/ScreenFilterNew')).ScreenFilterNew,
  ),
  [ActionSheetTypes.ARTIST]: createLazyComponent(
    async () => (await import('@/screens/artist/infoSheets')).ArtistInfoContainer,
  ),
  [ActionSheetTypes.COMPOSITION]: createLazyComponent(
    async () => (await import('@/screens/artist/infoSheets')).CompositionInfoContainer,
  ),
  [ActionSheetTypes.ITEMS]: ActionSheetItems,
  [ActionSheetTypes.SCORE]: createLazyComponent(
    async () => (await import('@/screens/waiting/ScoreSheetContent')).ScoreSheetContent,
  ),
  [ActionSheetTypes.RATE]: createLazyComponent(
    async () => (await import('@/screens/waiting/RateSheetContent')).RateSheetContent,
  ),
  [ActionSheetTypes.EBOOKS]: createLazyComponent(
    async () => (await import('@/screens/waiting/EbooksFilterContainer')).EbooksFilterContainer,
  ),
};

/** Labels of the sheets for screen readers. A sheet without a label is called "More actions". */
const labels: Partial<Record<ActionSheetType, TranslationKey>> = {
  [ActionSheetTypes.ITEMS]: 'sorting.title',
  [ActionSheetTypes.RATE]: 'score_action_sheet.please_rate',
  [ActionSheetTypes.FILTERS]: 'ebook.filter_quick',
  [ActionSheetTypes.ARTIST]: 'artists.artist_info',
  [ActionSheetTypes.COMPOSITION]: 'artists.composition_info',
  [ActionSheetTypes.EBOOKS]: 'ebook.filter_quick',
  [ActionSheetTypes.COURSES]: 'ebook.filter_quick',
  [ActionSheetTypes.COURSES_FEEDBACK]: 'courses.send_feedback',
  [ActionSheetTypes.MATERIALS]: 'courses.materials',
};

/** Sheets whose content has a scrolling list of its own. */
const selfScrollingTypes = new Set<ActionSheetType>([ActionSheetTypes.FILTERS, ActionSheetTypes.COURSES]);

/** Returns the label for screen readers. If a list starts with a text, that's its title. Sort options have none. */
function getLabel(state: RootState) {
  const type = getActionSheetModalType(state);
  // Items are read only for the ITEMS kind, so a list left in the store can't name another sheet.
  // An empty or missing list gives undefined here, and the label then comes from `labels`, just as
  // for a list that starts with an object.
  const firstItem = type === ActionSheetTypes.ITEMS && getActionSheetModalItems(state)?.[0];
  return typeof firstItem === 'string' ? firstItem : translate(labels[type] ?? 'actions.more');
}

/**
 * Works on the store directly instead of through a hook, so its identity never changes between
 * renders. The loading flag is cleared too, as it's separate from the status and would otherwise
 * stay set after the sheet is gone.
 */
function close() {
  store.dispatch(changeActionSheetModalStatus(false));
  store.dispatch(changeMidiMp3Loading(false));
}
const getIsLoading = (state: RootState) => getScoreInfoState(state).isMidiMp3Loading;

/**
 * Reports the first score that the sheet shows. Later ones aren't reported, because the store keeps the last score and
 * `hasScore` stays true.
 */
function reportFirstScore() {
  // A guest's id is compared like any other. For the user's own score two events go out, first the
  // one for own scores and then the general one, so the general event counts own scores as well.
  const isOwnScore = getStoreValue(getActionSheetModalScore)?.authorId === getStoreValue(getUserId);
  if (isOwnScore) reportEvent(AnalyticsEvents.RATING_MY_SCORE_SHOW, getSheetEventContext());
  reportEvent(AnalyticsEvents.RATING_SCORE_SHOW, getSheetEventContext());
}
/**
 * Reduced to a boolean on purpose of the effect below: when one score replaces another the value
 * stays true, and the effect doesn't run again.
 */
const getHasScore = (state: RootState) => !!getActionSheetModalScore(state);

/**
 * Undefined for the other kinds of sheet, even if a score is still in the store, so that opening a
 * filter list doesn't load an author's scores.
 */
const getShownAuthorId = (state: RootState) =>
  getActionSheetModalType(state) === ActionSheetTypes.SCORE ? getActionSheetModalScore(state)?.authorId : undefined;

/** The app-wide sheet, which any feature can fill and open through the store. */
export function ActionSheetModal() {
  // These are selected here and not in `ActionSheet`, because that one is unmounted at each
  // closing. Its effects would start afresh with every opening and report the score again.
  const [isShown, hasScore, authorId] = useValues([getActionSheetModalStatus, getHasScore, getShownAuthorId]);
  // Preload the scores of the author, whose profile is one tap away.
  useEffect(() => {
    // Runs again only when the id changes: a second score by the same author in a row loads
    // nothing more.
    if (authorId) loadCurrentUserScores(authorId);
  }, [authorId]);
  useEffect(() => {
    if (hasScore) reportFirstScore();
  }, [hasScore]);
  return isShown ? <ActionSheet /> : null;
}

function ActionSheet() {
  const [isLoading, label] = useValues([getIsLoading, getLabel]);
  // A first guess until `onLayout` delivers the real height: in a window 800 high the sheet starts
  // at 640. As the state goes away with the sheet, each opening starts from this guess.
  const [contentHeight, setContentHeight] = useState(() => 0.8 * Dimensions.get('window').height);
  // Clears a loading flag that was set before the sheet opened. `void` makes the effect return
  // undefined, since React would take any other result for a cleanup function.
  useEffect(() => void store.dispatch(changeMidiMp3Loading(false)), []);

  return (
    <BottomSheetComponent label={label} containerHeight={contentHeight} isLoading={isLoading} onClose={close}>
      <SheetContent onClose={close} onHeight={setContentHeight} />
    </BottomSheetComponent>
  );
}

function SheetContent({ onClose, onHeight }: SheetContentProps & { onHeight: (height: number) => void }) {
  const [type] = useValues([getActionSheetModalType]);
  const { bottom } = useAppSafeArea();
  const Content = contents[type];

  // The outer scrolling is off for content with its own list, so the two don't compete for the
  // same drag. The bottom padding follows the safe area but is at least 8: an inset of 34 gives
  // 34, an inset of 0 gives 8. It lies outside the measured `View`, so it isn't part of the
  // reported height.
  return (
    <BottomSheetScrollView
      scrollEnabled={!selfScrollingTypes.has(type)}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: Math.max(8, bottom) }}
    >
      <View onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)} style={styles.content}>
        <Content onClose={onClose} />
      </View>
    </BottomSheetScrollView>
  );
}

/**
 * This padding is inside the measured `View` and counts towards the height: content of 300 reports
 * 336.
 */
const styles = StyleSheet.create({ content: { paddingBottom: 36 } });
