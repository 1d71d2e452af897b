/*
 * Provides the bottom sheet in which a user rates a songbook. The rating being chosen is local
 * state of the form, while the saved rating and the updating flag come from the songbook's details
 * chunk. Tapping a star changes the selection, the button sends it, and the sheet hides if the
 * thunk reports success.
 */
import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSubmit } from '@/api';
import { translate } from '@/locale';
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { reportDetailsEvent } from '@/modules/ebooks/details/ebookDetailsThunks';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import {
  AppText,
  CommonTouchable,
  NativeBottomSheet,
  type NativeBottomSheetRef,
  useAppSafeArea,
  useFittedSheetContext,
} from '@/ui';
import { DigitalEbookDetailsButton } from '../shared/DigitalEbookDetailsButton';
import { Star, starValues } from './Star';

/**
 * The form is a component of its own because it reads the sheet's context, which has to come from
 * a parent.
 */
export const DigitalEbookRateSheet = ({ ref }: { ref: Ref<NativeBottomSheetRef> }) => (
  <NativeBottomSheet ref={ref} title={translate('ebooks.rate_book_title')}>
    <RateForm />
  </NativeBottomSheet>
);

/** Form for rating a songbook. Each time the sheet opens, it starts with the user's last saved rating. */
function RateForm() {
  const chunk = useDigitalEbookDetailsChunk();
  const [rating, isUpdating] = useValues([chunk.props.getRating, chunk.props.getIsUpdatingRating]);
  // 0 means that no star is chosen, and keeps the button disabled. The initial value is read on
  // mount, so a rating that arrives later doesn't replace the selection.
  const [selectedRating, setSelectedRating] = useState(rating?.user_rating ?? 0);
  const { rateBook } = useActions(digitalEbooksThunk);
  const sheet = useFittedSheetContext();
  const { bottom } = useAppSafeArea({ bottom: 16 });

  // The event is reported before the request, so failed attempts count too. If `rateBook` returns
  // a falsy value, the sheet stays open with the selection kept.
  const [sendRating] = useSubmit(async () => {
    reportDetailsEvent(AnalyticsEvents.SONGBOOK_RATING_CLICK);
    if (await rateBook(selectedRating, chunk)) sheet?.hide();
  });

  // The color marks the stars up to the selection, but `aria-checked` just the chosen one: for 3,
  // the first three are highlighted and the third is checked.
  return (
    <View style={[styles.form, { paddingBottom: bottom }]}>
      <AppText
        font="f15w400vf"
        brandColor="contentSecondary"
        textAlign="center"
        localized="ebooks.rate_book_description"
      />
      <View role="radiogroup" aria-label={translate('ebooks.rate_book_title')} style={styles.stars}>
        {starValues.map((value) => (
          <CommonTouchable
            key={value}
            role="radio"
            aria-label={String(value)}
            aria-checked={value === selectedRating}
            onPress={() => setSelectedRating(value)}
          >
            <Star size={32} color={value <= selectedRating ? 'contentPrimary' : 'contentTertiary'} />
          </CommonTouchable>
        ))}
      </View>
      <DigitalEbookDetailsButton
        title="ebooks.rate_book"
        disabled={!selectedRating}
        isLoading={isUpdating}
        onPress={sendRating}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { justifyContent: 'space-between', minHeight: 200, paddingHorizontal: 20 },
  stars: { flexDirection: 'row', justifyContent: 'center', gap: 8, marginVertical: 20 },
});
