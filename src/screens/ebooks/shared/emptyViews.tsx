import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, layout } from '@/ui';

interface Props {
  title: TranslationKey;
  subtitle: TranslationKey;
  style?: StyleProp<ViewStyle>;
}

export const DigitalEbooksEmptyView = ({ title, subtitle, style = styles.page }: Props) => (
  <View style={[styles.lines, style]}>
    <AppText role="heading" font="f15w450" textAlign="center" localized={title} />
    <AppText font="f15w400vf" brandColor="contentSecondary" textAlign="center" localized={subtitle} />
  </View>
);

export const DigitalEbookSearchEmptyResult = () => (
  <DigitalEbooksEmptyView title="ebook.filter_empty_title" subtitle="ebook.filter_empty_subtitle" />
);

const styles = StyleSheet.create({
  lines: { gap: 8 },
  page: { flex: 1, justifyContent: 'center', paddingHorizontal: layout.baseMarginFromEdges },
});
