/*
 * Draws the actions of a songbook: reading on a row of its own, then favorite, rating and sharing
 * side by side. Reading and sharing use the songbook from the props. The favorite button reads its
 * state from the chunk instead, so it follows updates made there.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { reportDetailsEvent, shareEbook } from '@/modules/ebooks/details/ebookDetailsThunks';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { DigitalEbookToggleRatedButton } from '../rating/rateButtons';
import { DigitalEbookDetailsButton } from '../shared/DigitalEbookDetailsButton';
import type { EbookProps } from './detailsTexts';

export function DigitalEbookDetailsButtons({ ebook }: EbookProps) {
  const { navigate } = useAppNavigation();
  // Reports the click first, then opens the reader with the songbook's ID.
  function openReader() {
    reportDetailsEvent(AnalyticsEvents.SONGBOOK_READ_CLICK);
    navigate(Screen.ebookWebView, { ebookId: ebook.id });
  }

  return (
    <View style={styles.rows}>
      <DigitalEbookDetailsButton title="ebooks.read" onPress={openReader} />
      <View style={styles.row}>
        <DigitalEbookToggleFavoriteButton />
        <DigitalEbookToggleRatedButton />
        <DigitalEbookShareButton ebook={ebook} />
      </View>
    </View>
  );
}

/**
 * The tap fixes the value to send. For a guest who sees an empty heart, `!isFavorite` is true, and
 * `toggle(chunk, true)` runs after the sign-in. It therefore still asks to add the songbook, even
 * if the state has changed in the meantime.
 */
function DigitalEbookToggleFavoriteButton() {
  const chunk = useDigitalEbookDetailsChunk();
  const [isFavorite, isUpdating] = useValues([chunk.props.getIsFavorite, chunk.props.getIsUpdatingFavorite]);
  const actions = useActions({ toggle: digitalEbooksThunk.toggleFavorite });
  return (
    <DigitalEbookDetailsButton
      type="secondary"
      title="score_details_sheet.favorite_button"
      icon={isFavorite ? 'ic_favorite_filled' : 'ic_favorite'}
      isOn={isFavorite}
      isLoading={isUpdating}
      onPress={() => runWhenSignedIn(() => void actions.toggle(chunk, !isFavorite))}
      style={styles.favorite}
    />
  );
}

/**
 * Shows only an icon, so it needs the label for screen readers.
 */
const DigitalEbookShareButton = ({ ebook }: EbookProps) => (
  <DigitalEbookDetailsButton
    type="secondary"
    icon="ic_share"
    label={translate('score_action_sheet.share_button')}
    onPress={() => void shareEbook(ebook)}
  />
);

/**
 * Only the favorite button has `flex: 1`, so it takes the width that the other two leave.
 */
const styles = StyleSheet.create({
  rows: { gap: 8 },
  row: { flexDirection: 'row', gap: 4 },
  favorite: { flex: 1 },
});
