/*
 * Shows the details of the score held in the store, from its title and counters down to the
 * comment and favorite buttons, or nothing if there is no score. ScoreCard passes the same score
 * to small components that each draw one section, and leaves out the sections whose data is
 * missing. Presses go through store actions that receive the whole score. Only the description
 * keeps local state here, while rating and commenting run through useRatingForm.
 */
import { useState, type ReactNode } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { getFavoriteScoresState } from '@/legacy/favoriteScores';
import { getActionSheetModalScore } from '@/legacy/settings';
import { translate } from '@/locale';
import { actionSheetStyles as sheetStyles } from '@/modules/actionSheet/actionSheetStyles';
import {
  openArtistScreen,
  openCommentsScreen,
  openProfileScreen,
  openSongScreen,
  toggleFavorite,
} from '@/modules/actionSheet/scoreSheetThunks';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { legacyUtils } from '@/records/legacyUtils';
import { getLicenseTitle, getPrivacyTitle, formatRating } from '@/records/scoreTitles';
import type { VLScore } from '@/records/VLScore';
import { useActions, useValues } from '@/store';
import { icons, layout, layoutHelpers, TouchableElement } from '@/ui';
import { type Fact, getMusicFacts } from '../score/sheets/scoreFacts';
import { Button } from './Button';
import { SavingComment } from './SavingComment';
import { Stars } from './Stars';
import { useRatingForm } from './useRatingForm';

/**
 * Called without its object from here on, so it must not depend on "this".
 */
const { formatNumber } = legacyUtils;

/** A score's details and actions in the app-wide sheet. No screen opens it today. */
export function ScoreSheetContent() {
  const [score] = useValues([getActionSheetModalScore]);
  return score && <ScoreCard score={score} />;
}

/**
 * Separate from ScoreSheetContent so that everything below can rely on a score. BasedOn and
 * Description bring their own closing separator, so leaving one out doesn't put two separators in
 * a row.
 */
function ScoreCard({ score }: { score: VLScore }) {
  const { openProfile } = useActions({ openProfile: openProfileScreen });
  return (
    <>
      <View style={sheetStyles.infoTitleContainer}>
        <Text role="heading" numberOfLines={2} style={sheetStyles.infoTitle}>
          {score.title}
        </Text>
      </View>
      <Counters score={score} />
      <TouchableElement onPress={() => openProfile(score)} style={sheetStyles.infoUserContainer}>
        {!!score.authorImage && <Image source={{ uri: score.authorImage }} style={sheetStyles.infoUserImage} />}
        <Text style={sheetStyles.infoUserName}>{score.authorName}</Text>
      </TouchableElement>
      <Separator />
      <Rating score={score} />
      <Separator />
      {!!score.songName && !!score.artistName && <BasedOn score={score} />}
      {!!score.description && <Description text={score.description} />}
      <Block title={translate('score_action_sheet.info')}>
        {getInfoLines(score).map(({ title, value }) => (
          <View key={title} style={sheetStyles.infoMeta}>
            <Text style={sheetStyles.infoMetaTitle}>{title}</Text>
            <Text style={sheetStyles.infoMetaValue}>{value}</Text>
          </View>
        ))}
      </Block>
      <Separator />
      <Buttons score={score} />
    </>
  );
}

/**
 * Builds the rows of the info block in display order, with the music facts between the creation
 * date and the privacy. Values may be empty at this stage, since they are filtered afterwards.
 */
function getInfoLines(score: VLScore) {
  const facts: Fact[] = [
    ['score_action_sheet.created', score.dateCreated ? legacyUtils.formatTimestamp(score.dateCreated) : null],
    ...getMusicFacts(score),
    ['score_action_sheet.privacy', getPrivacyTitle(score.privacy)],
    ['score_action_sheet.license', getLicenseTitle(score.license)],
  ];
  // The filter has to come before String(), which would turn null into the visible text "null". It
  // also drops 0 and empty strings. ScoreCard uses the translated title as the React key, so two
  // facts must not share a title.
  return facts
    .filter(([, value]) => value)
    .map(([title, value]) => ({ title: translate(title), value: String(value) }));
}

const Separator = () => <View style={styles.separator} />;

/**
 * Common frame of the titled sections. The title has the heading role, so screen readers can
 * announce it as one.
 */
const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={sheetStyles.infoContainer}>
    <Text role="heading" style={[sheetStyles.infoHeaderTitle, styles.blockTitle]}>
      {title}
    </Text>
    {children}
  </View>
);

const TextButton = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <TouchableElement onPress={onPress} style={sheetStyles.textButton}>
    <Text style={sheetStyles.textButtonTitle}>{text}</Text>
  </TouchableElement>
);

/**
 * Draws the four counters in a fixed order. The index can serve as the key because the list never
 * changes its length or order.
 */
function Counters({ score }: { score: VLScore }) {
  const { eyeIcon, outlinedStarIcon, favoriteIcon, commentIcon } = icons();
  // A count that is 0 or missing stops at the && and is shown as "-". The average depends on
  // ratingCount and not on its own value, so a score without ratings gets "-" even if its rating
  // field holds a number.
  const counters = [
    { icon: eyeIcon, text: score.hits && formatNumber(score.hits) },
    { icon: outlinedStarIcon, text: score.ratingCount && formatRating(score.rating) },
    { icon: favoriteIcon, text: score.favoriteCount && formatNumber(score.favoriteCount) },
    { icon: commentIcon, text: score.commentsCount && formatNumber(score.commentsCount) },
  ];
  return (
    <View style={sheetStyles.infoCounterContainer}>
      {counters.map(({ icon, text }, index) => (
        <View key={index} style={sheetStyles.infoCounter}>
          <Image source={icon} style={sheetStyles.infoCounterIcon} />
          <Text style={sheetStyles.infoCounterTitle}>{text || '-'}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * Passes formProps on unchanged, so the comment form follows the hook for high and low ratings
 * alike. RateCard, in contrast, hides the form from 3 stars up.
 */
function Rating({ score }: { score: VLScore }) {
  const { shownRating, onRate, formProps } = useRatingForm(score);
  return (
    <View style={sheetStyles.infoContainer}>
      <View style={[sheetStyles.infoHeader, styles.ratingHeader]}>
        <Text numberOfLines={1} style={[sheetStyles.infoHeaderTitle, styles.ratingTitle]}>
          {translate('score_action_sheet.please_rate')}
        </Text>
        <Stars userRating={shownRating} onRate={(rating) => void onRate(rating)} />
      </View>
      <SavingComment {...formProps} />
    </View>
  );
}

/**
 * Must only be rendered with both names set, as ScoreCard checks. The non-null assertions below
 * depend on that, and capitalizing a missing song name could fail.
 */
function BasedOn({ score }: { score: VLScore }) {
  const { openSong, openArtist } = useActions({ openSong: openSongScreen, openArtist: openArtistScreen });
  return (
    <>
      <Block title={translate('artists.based_on')}>
        <TextButton text={layoutHelpers.capitalizeFirstLetter(score.songName!)} onPress={() => openSong(score)} />
        <View style={sheetStyles.artistContainer}>
          <Text style={sheetStyles.artistTitle}>{translate('artists.by')} </Text>
          <TextButton text={score.artistName!} onPress={() => openArtist(score)} />
        </View>
      </Block>
      <Separator />
    </>
  );
}

/** Height in px up to which the whole description is shown at once. */
const collapsedHeight = 60;

/**
 * Starts out cut and measures the text after layout. A text 59 px high is opened at once and gets
 * no button, while one of 60 px or more stays cut until the user presses "read more".
 */
function Description({ text }: { text: string }) {
  // Nothing sets this back to true, so an opened description stays open as long as the component
  // is mounted, even if another text is passed in.
  const [isDescriptionCut, setIsDescriptionCut] = useState(true);
  return (
    <>
      <Block title={translate('score_action_sheet.description')}>
        <View style={isDescriptionCut && sheetStyles.infoMetaCut}>
          <Text
            onLayout={({ nativeEvent }) => nativeEvent.layout.height < collapsedHeight && setIsDescriptionCut(false)}
            style={sheetStyles.infoBody}
          >
            {text}
          </Text>
        </View>
        {isDescriptionCut && (
          <TextButton text={translate('score_action_sheet.read_more')} onPress={() => setIsDescriptionCut(false)} />
        )}
      </Block>
      <Separator />
    </>
  );
}

/**
 * Draws the button that opens the comments and the one that adds or removes the favorite. The icon
 * and the title of the second both depend on isFavorite, so they change together.
 */
function Buttons({ score }: { score: VLScore }) {
  // Either flag puts the favorite button in its loading state, so it covers loading the favorites
  // as well as changing them.
  const [{ isLoading, isUpdating }] = useValues([getFavoriteScoresState]);
  const { openComments, toggle } = useActions({ openComments: openCommentsScreen, toggle: toggleFavorite });
  // This call gets only the score and no state. The subscription to the favorites state above is
  // what renders the component again after a change, so keep it even if the flags are no longer
  // needed.
  const isFavorite = favoritesThunks.isInFavorites(score);
  const { commentIcon, addFavoriteIcon, removeFavoriteIcon } = icons();
  // Begins with a space because it is joined directly to the translated title. With no comments it
  // is empty, so the button doesn't show a zero in parentheses.
  const countLabel = score.commentsCount ? ` (${formatNumber(score.commentsCount)})` : '';
  return (
    <>
      <View style={sheetStyles.infoButtonContainer}>
        <Button
          title={translate('score_action_sheet.view_comments') + countLabel}
          icon={commentIcon}
          iconStyle={sheetStyles.infoViewCommentsIcon}
          titleStyle={sheetStyles.infoSubmitButtonTitle}
          onPress={() => openComments(score)}
          style={[sheetStyles.infoViewCommentsButton, styles.commentsButton]}
        />
      </View>
      <Button
        title={translate(isFavorite ? 'score.remove_favorite_title' : 'score.make_favorite_title')}
        icon={isFavorite ? removeFavoriteIcon : addFavoriteIcon}
        iconStyle={sheetStyles.infoFavoriteIcon}
        titleStyle={sheetStyles.infoFavoriteButtonTitle}
        isLoading={isLoading || isUpdating}
        isFavorited={isFavorite}
        onPress={() => toggle(score)}
        style={[sheetStyles.infoViewFavoriteButton, styles.favoriteButton]}
      />
    </>
  );
}

/**
 * The shared separator style is flattened first because a style may also be a nested array or a
 * registered reference, and spreading one of those wouldn't copy its properties.
 */
const styles = StyleSheet.create({
  separator: { ...StyleSheet.flatten(sheetStyles.separator), marginHorizontal: 12 },
  blockTitle: { marginBottom: 4 },
  ratingHeader: { alignItems: 'center' },
  // Small, because the five stars leave little space.
  ratingTitle: { flexShrink: 1, fontSize: 14 },
  commentsButton: { height: 44, borderRadius: layout.buttonRadius },
  favoriteButton: { marginHorizontal: 16 },
});
