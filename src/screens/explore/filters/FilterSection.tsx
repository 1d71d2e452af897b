/*
 * Provides the frame shared by the sections of the filter sheet, along with their common styles
 * and the animated arrow. The caller owns all state: whether the section is expanded, how many
 * filters are selected and what happens on a reset. A section without `accordion` has a plain
 * header and always shows its children.
 */
import { type PropsWithChildren, useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { translate } from '@/locale';
import { AppIcon, colors, TouchableElement } from '@/ui';

/** Props of every section in the filter sheet. */
export interface FilterBlockProps {
  /** Called after a filter has changed in the store. */
  onSelectFilter: () => void;
  /**
   * Dims the section but doesn't disable it, so filters can be changed while a search is running.
   */
  isLoading: boolean;
}

interface Props {
  title: string;
  isLoading: boolean;
  /** State of a section that can be collapsed. Without it, the section is always open. */
  accordion?: { isExpanded: boolean; onPress: () => void };
  /**
   * Any number above 0 shows both the badge and the button that clears the filters, so pass
   * `onResetPress` along with it.
   */
  selectedFiltersQuantity?: number;
  onResetPress?: () => void;
}

/**
 * Arrow that points down when collapsed and makes a half turn when expanded.
 */
export function Chevron({ expanded }: { expanded: boolean }) {
  // Starts at 0 even if the section is already expanded, so the arrow then turns once after
  // mounting.
  const angle = useSharedValue(0);
  useEffect(() => {
    // The speed is constant: after 150 of the 300 ms, an arrow that started at 0 has reached -90
    // degrees.
    angle.set(withTiming(expanded ? -180 : 0, { duration: 300, easing: Easing.linear }));
  }, [angle, expanded]);
  const rotationStyle = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }));
  return (
    <Animated.View style={[styles.chevron, rotationStyle]}>
      <AppIcon icon="chevronDownIcon" tint="text900" style={styles.chevronIcon} />
    </Animated.View>
  );
}

/** Section with a title, the number of selected filters and a button to clear them. */
export function FilterSection(props: PropsWithChildren<Props>) {
  const { title, isLoading, accordion, selectedFiltersQuantity: count = 0, onResetPress, children } = props;
  // Shared by both kinds of header, so the title and the badge look the same with and without an
  // accordion.
  const heading = (
    <>
      <Text style={filterStyles.title}>{title}</Text>
      {count > 0 && <Text style={styles.badge}>{count}</Text>}
    </>
  );
  // The clear button is a sibling of the header, laid over it, and not its child. Pressing it
  // therefore doesn't expand or collapse the section. Collapsed children are unmounted, so they
  // lose their local state.
  return (
    <View role="group" aria-label={title} style={isLoading && filterStyles.dimmed}>
      {accordion ? (
        <Pressable role="button" aria-expanded={accordion.isExpanded} onPress={accordion.onPress} style={styles.header}>
          {heading}
          <Chevron expanded={accordion.isExpanded} />
        </Pressable>
      ) : (
        <View style={styles.header}>{heading}</View>
      )}
      {count > 0 && (
        <TouchableElement onPress={onResetPress} style={[styles.clear, accordion && styles.beforeChevron]}>
          <Text style={styles.clearText}>{translate('filter_screen.clean')}</Text>
        </TouchableElement>
      )}
      {(!accordion || accordion.isExpanded) && <View style={accordion && styles.accordionBody}>{children}</View>}
    </View>
  );
}

/**
 * Also used by the filter rows and the instrument count, so a change here affects them too.
 */
export const filterStyles = StyleSheet.create({
  dimmed: { opacity: 0.7 },
  title: { fontSize: 16, lineHeight: 24, fontWeight: '500', color: colors.text900 },
  row: { flexDirection: 'row', alignItems: 'center', height: 44, paddingStart: 22, paddingEnd: 20 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: colors.text900 },
});

/**
 * The badge is 18 high (a line of 16 plus 1 above and below), which makes it a circle for a single
 * digit. The clear button is as high as the header, 44, to line up with it. Before a chevron, it
 * moves to 80 from the end: 20 of header padding, 24 for the chevron and a gap of 36.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', height: 44, paddingHorizontal: 20 },
  badge: {
    minWidth: 18,
    marginStart: 12,
    paddingVertical: 1,
    paddingHorizontal: 5,
    borderRadius: 9,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '500',
    textAlign: 'center',
    color: colors.white,
    backgroundColor: colors.link,
  },
  clear: { position: 'absolute', end: 20, justifyContent: 'center', height: 44 },
  beforeChevron: { end: 20 + 24 + 36 },
  clearText: { fontSize: 14, lineHeight: 20, color: colors.link },
  accordionBody: { backgroundColor: colors.bgInstruments },
  chevron: { alignItems: 'center', justifyContent: 'center', width: 24, height: 24, marginStart: 'auto' },
  chevronIcon: { width: 20, height: 20 },
});
