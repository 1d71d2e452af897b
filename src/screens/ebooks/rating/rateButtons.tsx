/*
 * Provides two controls for rating a songbook: a button with an icon, and a row of stars that
 * shows the user's own rating. Both use the same hook, which either opens the sheet or asks the
 * user to sign in. Both also render their own rating sheet next to the control.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { reportDetailsEvent } from '@/modules/ebooks/details/ebookDetailsThunks';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, CommonTouchable, type NativeBottomSheetRef } from '@/ui';
import { DigitalEbookDetailsButton } from '../shared/DigitalEbookDetailsButton';
import { DigitalEbookRateSheet } from './DigitalEbookRateSheet';
import { Star, starValues } from './Star';

/** Returns a ref for the rating sheet, and a function that opens it. Guests have to sign in first, and tap again. */
function useRateSheet() {
  // The caller has to attach this ref to a sheet that it renders. While it is null, `present` is
  // skipped without an error.
  const sheetRef = useRef<NativeBottomSheetRef>(null);
  const [isAuthorized] = useValues([getIsAuthorized]);
  const { presentAuthModal } = useActions(authStoreChunk.actions);
  // The event is reported before the check, so taps by guests count too.
  function openSheet() {
    reportDetailsEvent(AnalyticsEvents.SONGBOOK_RATING_BUTTON_CLICK);
    if (isAuthorized) sheetRef.current?.present();
    else presentAuthModal(undefined);
  }
  // `as const` makes this a tuple; otherwise both destructured values would have the union of the
  // two types.
  return [sheetRef, openSheet] as const;
}

/**
 * The icon follows the rating state in the chunk, so selecting a star in the sheet doesn't change
 * it before the rating is sent.
 */
export function DigitalEbookToggleRatedButton() {
  const [isRated] = useValues([useDigitalEbookDetailsChunk().props.getIsRated]);
  const [sheetRef, openSheet] = useRateSheet();
  return (
    <>
      <DigitalEbookDetailsButton
        type="secondary"
        icon={isRated ? 'ic_star_filled' : 'ic_star'}
        label={translate('score_details_sheet.rate_button')}
        isOn={isRated}
        onPress={openSheet}
      />
      <DigitalEbookRateSheet ref={sheetRef} />
    </>
  );
}

/**
 * The row is a single button: whichever star is tapped, the sheet opens, and the tapped star isn't
 * passed on. A `userRating` of 4 highlights four stars; 0 highlights none, and the text below asks
 * for a rating.
 */
export function DigitalEbookStarsRatingView({ userRating }: { userRating: number }) {
  const [sheetRef, openSheet] = useRateSheet();
  return (
    <View style={styles.column}>
      <CommonTouchable aria-label={translate('ebooks.rate_book')} onPress={openSheet} style={styles.stars}>
        {starValues.map((value) => (
          <Star key={value} size={28} color={value <= userRating ? 'contentPrimary' : 'backgroundDisabled'} />
        ))}
      </CommonTouchable>
      <AppText
        font="f13w400vf"
        brandColor="contentSecondary"
        localized={userRating ? 'review.thanks_for_rating' : 'review.tap_to_rate'}
      />
      <DigitalEbookRateSheet ref={sheetRef} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', gap: 4, marginTop: 32 },
  stars: { flexDirection: 'row', gap: 2 },
});
