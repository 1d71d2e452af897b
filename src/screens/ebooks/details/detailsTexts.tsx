/*
 * Holds the text blocks of the details page, along with the props type and the placeholder that
 * its other sections share. The blocks format what they are given and load nothing. The list of
 * chapters is the only one with state, which records whether it is expanded.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import type { TranslationKey } from '@/locale';
import type { EbookDetails } from '@/modules/ebooks/ebookRecord';
import { AppText, AssetIcon, brandColors, brandFontsStyles, CommonTouchable, layout, TruncatedText } from '@/ui';

/** Text to show below a caption if the songbook has none. */
export const emptyTextPlaceholder = '—';

export interface EbookProps {
  ebook: EbookDetails;
}

/**
 * Without an artist or composer, only the name is drawn, so no empty line remains.
 */
export const DigitalEbookDetailsTitleSubtitle = ({
  ebook,
  textAlign,
}: EbookProps & { textAlign: 'left' | 'center' }) => (
  <View style={styles.title}>
    <AppText role="heading" font="f17w450vf" textAlign={textAlign} rawText={ebook.name} />
    {!!ebook.artist_or_composer && (
      <AppText
        font="f15w400vf"
        brandColor="contentSecondary"
        textAlign={textAlign}
        rawText={ebook.artist_or_composer}
      />
    )}
  </View>
);

export function DigitalEbookDetailsDescription({ ebook }: EbookProps) {
  // A rating of 0 counts as none. With 4.5 and two instruments the line reads "4.5 · Piano ·
  // Violin" after a star. Without a rating it is "Piano · Violin" and the star is gone.
  const averageRating = ebook.rating.rating_calculated;
  return (
    <View style={styles.lines}>
      <View style={styles.tags}>
        {!!averageRating && <AssetIcon type="ic_star_filled" width={16} height={16} style={styles.star} />}
        <AppText
          font="f15w400vf"
          rawText={[...(averageRating ? [averageRating] : []), ...ebook.instruments].join(' · ')}
        />
      </View>
      {!!ebook.description && <AppText font="f15w400vf" rawText={ebook.description} />}
    </View>
  );
}

/**
 * Missing and empty chapters both show the dash, since joining an empty list gives an empty
 * string.
 */
export function DigitalEbookDetailsIncludes({ ebook }: EbookProps) {
  // Nothing sets this back to false, so the text stays expanded until the component unmounts.
  const [isExpanded, setIsExpanded] = useState(false);
  // The text's width is the window's minus both side margins. With margins of 16, a window of 390
  // leaves 358. It must match the `inset` style, or the text would be cut for the wrong width.
  const { width } = useWindowDimensions();
  return (
    <View style={[styles.lines, styles.inset]}>
      <AppText role="heading" font="f15w450" localized="ebooks.includes" />
      <TruncatedText
        text={ebook.chapters?.join(', ') || emptyTextPlaceholder}
        textStyle={styles.chapters}
        width={width - 2 * layout.baseMarginFromEdges}
        numberOfLines={isExpanded ? 1000 : 3}
        badge={
          <CommonTouchable onPress={() => setIsExpanded(true)}>
            <AppText font="f15w400vf" brandColor="additionalDefault" localized="view.all" />
          </CommonTouchable>
        }
      />
    </View>
  );
}

/** Heading of a section that links to another screen. Without `onPress`, the content below it is the link. */
export function HeadingWithChevron({ title, onPress }: { title: TranslationKey; onPress?: () => void }) {
  // A plain `View` keeps the heading from acting as a button when the content below it is the
  // link. The chevron shows in both cases.
  const Row = onPress ? CommonTouchable : View;
  return (
    <View role="heading">
      <Row onPress={onPress} style={[styles.heading, styles.inset]}>
        <AppText font="f15w450" localized={title} />
        <AssetIcon type="ic_chevron_right" />
      </Row>
    </View>
  );
}

/**
 * `inset` is kept apart from `lines`, because the description uses `lines` inside a parent that
 * already has side margins.
 */
const styles = StyleSheet.create({
  title: { gap: 4 },
  lines: { gap: 8 },
  tags: { flexDirection: 'row', gap: 4 },
  star: { marginTop: 1 },
  inset: { marginHorizontal: layout.baseMarginFromEdges },
  chapters: { ...brandFontsStyles.f15w400vf, color: brandColors.contentPrimary },
  heading: { flexDirection: 'row', alignItems: 'center', marginBottom: 16 },
});
