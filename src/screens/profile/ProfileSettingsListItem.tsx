/*
 * Provides the row and the section heading that settings lists are built from. A row has its texts
 * on the left and one element on the right: a spinner while loading, otherwise the given children
 * or an arrow.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { brandColors, colors, CommonTouchable, IconForwardElement } from '@/ui';

interface Props {
  title: string;
  /** Green text after the title. */
  cornerTitle?: string;
  text?: string;
  onPress?: () => void;
  /**
   * The spinner replaces custom children too, not just the arrow.
   */
  isLoading?: boolean;
  testID?: string;
  /** Shown on the right instead of an arrow. */
  children?: ReactNode;
}

/**
 * One shared element serves as the default. It applies when children is undefined, so passing null
 * gives a row with nothing on the right.
 */
const arrow = <IconForwardElement tintColor={colors.text900} />;

/**
 * The !! checks turn an empty string into false, since React Native doesn't accept bare text
 * inside a View.
 */
export const ProfileSettingsListItem = ({
  title,
  cornerTitle,
  text,
  isLoading,
  children = arrow,
  ...rowProps
}: Props) => (
  <CommonTouchable {...rowProps} activeOpacity={1} style={styles.row}>
    <View style={styles.texts}>
      <Text style={styles.title}>
        {title}
        {!!cornerTitle && <Text style={styles.corner}>{` ${cornerTitle}`}</Text>}
      </Text>
      {!!text && <Text style={styles.text}>{text}</Text>}
    </View>
    {isLoading ? <ActivityIndicator size="small" /> : children}
  </CommonTouchable>
);

export const ProfileSectionTitle = ({ title }: { title: string }) => (
  <Text role="heading" style={styles.section}>
    {title}
  </Text>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: 10, marginBottom: 24 },
  texts: { flex: 1, paddingEnd: 12 },
  title: { marginBottom: 4, color: colors.text900, fontSize: 14, lineHeight: 20 },
  corner: { color: brandColors.statusSuccess },
  text: { color: colors.gray500, fontSize: 12, lineHeight: 16 },
  section: {
    marginStart: 10,
    marginBottom: 16,
    color: colors.text900,
    fontSize: 20,
    fontWeight: '600',
    lineHeight: 28,
  },
});
