/*
 * Renders a pressable row with a title, an optional subtitle and an optional count. It's built on
 * `CommonTouchable`, so a press vibrates briefly, and a row without `onPress` is dimmed to half
 * opacity.
 */
import { memo } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { images } from '../registries/images';
import { colors } from '../tokens/colors';

interface Props {
  title: string;
  subTitle?: string;
  onPress?: () => void;
  /** Number on the right of the row. Hidden if it's 0. */
  count?: number;
  isShowArrow?: boolean;
}

/** A row that opens a page. */
export const ListItem = memo(function ListItem({ title, subTitle, onPress, count, isShowArrow = false }: Props) {
  // `!!` matters for both optional values: a count of 0 would otherwise be rendered as a bare
  // number outside a `Text`, which React Native doesn't allow on its native platforms, and an
  // empty subtitle would be a bare string.
  return (
    <CommonTouchable onPress={onPress} style={styles.row}>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {!!subTitle && <Text style={styles.subTitle}>{subTitle}</Text>}
      </View>
      {!!count && <Text style={styles.count}>{count}</Text>}
      {platform.isIos && (
        <Image source={images.iosForwardIcon} resizeMode="contain" tintColor={colors.text900} style={styles.arrow} />
      )}
      {isShowArrow && (
        <Image
          source={images.iosForwardIcon}
          resizeMode="contain"
          tintColor={colors.text900}
          style={[styles.arrow, styles.arrowGap]}
        />
      )}
    </CommonTouchable>
  );
});

/**
 * `texts` takes the free width, so whatever follows it lines up on the right and long titles wrap
 * instead of pushing it out.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: colors.white,
    marginHorizontal: 10,
    marginBottom: 24,
  },
  texts: { flex: 1 },
  title: { color: colors.text900, fontSize: 14, lineHeight: 20, marginBottom: getResponsiveSizeExtended(4) },
  subTitle: { color: colors.gray500, fontSize: 12, lineHeight: 16 },
  count: { color: colors.grey400, fontSize: 14, lineHeight: 16 },
  arrow: { width: 15, height: 15 },
  arrowGap: { marginStart: getResponsiveSizeExtended(24) },
});
