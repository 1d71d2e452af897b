/*
 * Shows the actions that apply to a score in a row that scrolls sideways. Each button checks the
 * score's flags, and some also check whether the score belongs to the user, and renders nothing if
 * its action doesn't apply. All but Delete share one wrapper that reports the analytics events,
 * runs the action and shows a spinner meanwhile. The actions themselves live in the store, the
 * export code or a listener for an app event.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { isSecondPress } from '@platform';
import { useSubmit } from '@/api';
import { platform } from '@/core';
import { translate, type TranslationKey } from '@/locale';
import { tryShowExperimentalRateScoreModal } from '@/modules/score/ratingPrompt';
import { isScoreInSongbook } from '@/modules/score/saved/songbookStoreChunk';
import { toggleScoreInSongbook } from '@/modules/score/saved/songbookThunks';
import { removeFromMyScores } from '@/modules/score/scoreActions';
import { shareScoreLink } from '@/modules/score/scoreExport';
import { isDeviceFile, type ScoreRecord } from '@/modules/score/scoreRecord';
import { addIntoSet } from '@/modules/sets/setEntries';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { appEventsEmitter } from '@/system';
import { type IconName, icons, images, layout, SecondaryButton } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { useIsOwnScore } from './useIsOwnScore';

interface Props {
  score: ScoreRecord;
}

/** Row of buttons for a score, such as Save and Share. Each one decides whether it's shown. */
export const ButtonsCarousel = ({ score }: Props) => (
  <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
    <ScoreDetailsDownloadButton score={score} />
    <ScoreDetailsSaveButton score={score} />
    <ScoreDetailsAddToSetButton score={score} />
    <ScoreDetailsShareButton score={score} />
    <ScoreDetailsRateButton score={score} />
    <ScoreDetailsDeleteButton score={score} />
  </ScrollView>
);

interface ActionProps {
  text: TranslationKey;
  icon: IconName;
  /**
   * Reported in this order on each press, before the action starts.
   */
  eventTitles: string[];
  /**
   * Set for buttons that show a state, such as Save. It's undefined for plain actions, which then
   * have no `aria-pressed`.
   */
  isOn?: boolean;
  /** If this returns a promise, the button shows a spinner until that settles. */
  onPress: () => unknown;
}

function ActionButton({ text, icon, eventTitles, isOn, onPress }: ActionProps) {
  // The events go out first, so a press is recorded even if the action fails. Awaiting the result
  // is what keeps `isBusy` true; without it, the spinner would end before the work does.
  const [handlePress, isBusy] = useSubmit(async () => {
    eventTitles.forEach((title) => reportScoreEvent(title));
    await onPress();
  });
  return (
    <SecondaryButton
      size="small"
      text={translate(text)}
      icon={icons()[icon]}
      loading={isBusy}
      aria-pressed={isOn}
      // A double tap on "Save" must not save the score and then offer to delete it.
      onPress={(event) => isSecondPress(event) || handlePress()}
    />
  );
}

/**
 * A PDF can be downloaded even if `isDownloadable` is false. The press only emits an event, and
 * the choice of formats is up to its listener.
 */
const ScoreDetailsDownloadButton = ({ score }: Props) =>
  (score.isPdf || score.isDownloadable) && (
    <ActionButton
      text="score_details_sheet.download_button"
      icon="downloadFileIcon"
      eventTitles={[AnalyticsEvents.SCORE_DOWNLOAD_BUTTON_CLICK]}
      onPress={() => appEventsEmitter.emit('presentScoreDownloadButtons')}
    />
  );

/**
 * The hooks come before the early return, because React needs them to run in the same order on
 * each render. An official score that isn't saved shows no button, but one that is already saved
 * does.
 */
function ScoreDetailsSaveButton({ score }: Props) {
  // The selector depends on the score, so `score` is listed as a dependency to keep the result in
  // step with the prop.
  const [isSaved] = useValues([isScoreInSongbook(score)], [score]);
  const { toggle } = useActions({ toggle: toggleScoreInSongbook });
  // Official scores can't be saved. A saved score can always be removed, even offline.
  if (!isSaved && (score.isOfficial || !score.isDownloadable)) return null;
  // The add event is sent for every press, and the remove event is added if the score was saved.
  // An add event alone therefore means a save, while the pair means a removal.
  const { SCORE_ADD_TO_LIBRARY_CLICK, SCORE_REMOVE_FROM_LIBRARY_CLICK } = AnalyticsEvents;
  return (
    <ActionButton
      text="score_details_sheet.save_button"
      icon={isSaved ? 'scoreSaved' : 'saveScore'}
      isOn={isSaved}
      eventTitles={
        isSaved ? [SCORE_ADD_TO_LIBRARY_CLICK, SCORE_REMOVE_FROM_LIBRARY_CLICK] : [SCORE_ADD_TO_LIBRARY_CLICK]
      }
      onPress={() => toggle(score, true)}
    />
  );
}

/**
 * Hidden for the user's own scores and for offline ones.
 */
function ScoreDetailsAddToSetButton({ score }: Props) {
  const isOwnScore = useIsOwnScore(score);
  const { add } = useActions({ add: addIntoSet });
  if (isOwnScore || score.isOffline) return null;
  return (
    <ActionButton
      text="score_action_sheet.set_add_button"
      icon="setsIcon"
      eventTitles={[AnalyticsEvents.SET_SCORE_ADD_TO_CLICK]}
      onPress={() => add(score)}
    />
  );
}

function ScoreDetailsShareButton({ score }: Props) {
  // The user's own scores can be shared, unlike rated or added to a set from here, so ownership
  // isn't checked.
  if (score.isOfficial || score.isOffline) return null;
  return (
    <ActionButton
      text="score_action_sheet.share_button"
      icon="shareIcon"
      eventTitles={[AnalyticsEvents.SCORE_SHARE_BUTTON_CLICK]}
      onPress={() => shareScoreLink(score)}
    />
  );
}

/**
 * Hidden for the user's own scores and for files from the device. A missing or zero `userRating`
 * gives the outlined star and an unpressed state; any other rating fills the star.
 */
function ScoreDetailsRateButton({ score }: Props) {
  const isOwnScore = useIsOwnScore(score);
  const { rate } = useActions({ rate: tryShowExperimentalRateScoreModal });
  if (isOwnScore || isDeviceFile(score)) return null;
  return (
    <ActionButton
      text="score_details_sheet.rate_button"
      icon={score.userRating ? 'rateStarFilled' : 'rateStar'}
      isOn={!!score.userRating}
      eventTitles={[AnalyticsEvents.SCORE_RATING_BUTTON_CLICK]}
      onPress={() => rate()}
    />
  );
}

/**
 * The counterpart of the rate and set buttons, as it's shown only for the user's own scores. It
 * calls `useSubmit` itself because `ActionButton` has no negative variant, and it reports no event
 * here.
 */
function ScoreDetailsDeleteButton({ score }: Props) {
  const isOwnScore = useIsOwnScore(score);
  const { remove } = useActions({ remove: removeFromMyScores });
  // `isBusy` lasts as long as the promise from `remove`, so the spinner covers the whole removal.
  const [handlePress, isBusy] = useSubmit(() => remove(score, true));
  if (!isOwnScore) return null;
  return (
    <SecondaryButton
      size="small"
      variant="negative"
      text={translate('score_action_sheet.delete_button')}
      icon={images.close}
      loading={isBusy}
      onPress={() => handlePress()}
    />
  );
}

/**
 * The padding is on the content and not on the scroll view, so the buttons can scroll right up to
 * the edges while the first one still starts in line with the margin.
 */
const styles = StyleSheet.create({
  row: { paddingTop: 12, paddingBottom: 4, paddingHorizontal: platform.isTablet ? layout.baseMarginFromEdges : 16 },
});
