/*
 * Turns a songbook's details into a strip of captioned facts. `getInfoItems` decides which facts
 * appear and in which order, and the component draws them with a thin line between neighbours. A
 * fact can have a large value, a small subtitle or both.
 */
import { Fragment } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { formatDate, translate, type TranslationKey } from '@/locale';
import type { EbookDetails } from '@/modules/ebooks/ebookRecord';
import { AppText, brandColors, layout } from '@/ui';
import { type EbookProps, emptyTextPlaceholder } from './detailsTexts';

interface InfoItem {
  /**
   * Also serves as the React key, so no two items may share a caption.
   */
  caption: TranslationKey;
  value?: string | number;
  subtitle?: string;
}

function getInfoItems(ebook: EbookDetails) {
  const { release_date: date, length, publisher, artist_or_composer: composer } = ebook;
  // A missing date, length, publisher name or composer puts `false` in the list, and a length of 0
  // counts as missing. Instruments and topics keep their caption even when the list is empty, and
  // the ISBN falls back to a dash.
  const items: (InfoItem | false)[] = [
    !!date && {
      caption: 'ebooks.info.released',
      value: formatDate(date, 'YYYY'),
      subtitle: formatDate(date, 'DD MMMM'),
    },
    !!length && { caption: 'ebooks.info.length', value: length, subtitle: translate('ebooks.pages') },
    { caption: 'courses.instrument', value: ebook.instruments.join(', ') },
    { caption: 'ebooks.topics', value: ebook.topics.join(', ') },
    !!publisher?.name && { caption: 'ebooks.info.publisher', subtitle: publisher.name },
    { caption: 'ebooks.isbn', subtitle: ebook.isbn10 || emptyTextPlaceholder },
    !!composer && { caption: 'ebooks.info.composers', subtitle: composer },
  ];
  // Drops the `false` entries and keeps the order. If all four optional facts are missing, three
  // items remain, with two lines between them.
  return items.filter((item) => !!item);
}

/** Horizontal list of facts about a songbook. It can be focused, so that the arrow keys scroll it. */
export const DigitalEbookDetailsInformation = ({ ebook }: EbookProps) => (
  <ScrollView
    horizontal
    tabIndex={0}
    role="group"
    aria-label={translate('ebooks.product_details')}
    showsHorizontalScrollIndicator={false}
    contentContainerStyle={[styles.strip, platform.isTablet && styles.centered]}
  >
    {getInfoItems(ebook).map(({ caption, value, subtitle }, index) => (
      <Fragment key={caption}>
        {index > 0 && <View style={styles.rule} />}
        <View style={styles.item}>
          <AppText font="f11w450vf" brandColor="contentSecondary" textTransform="uppercase" localized={caption} />
          {!!value && <AppText font="f17w450vf" rawText={value} />}
          {!!subtitle && <AppText font="f11w400vf" rawText={subtitle} />}
        </View>
      </Fragment>
    ))}
  </ScrollView>
);

/**
 * `flexGrow` stretches a short strip to the full width so that it can be centred, and a longer one
 * still scrolls. The rule has no height of its own, because the row stretches it.
 */
const styles = StyleSheet.create({
  strip: { gap: 28, paddingHorizontal: layout.baseMarginFromEdges },
  centered: { flexGrow: 1, justifyContent: 'center' },
  item: { alignItems: 'center', gap: 4 },
  rule: { width: StyleSheet.hairlineWidth, backgroundColor: brandColors.strokeDefault },
});
