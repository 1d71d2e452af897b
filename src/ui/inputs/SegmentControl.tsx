/*
 * Renders a row of text tabs with a divider below it. The parent owns the active index: a press
 * reports the new index through `onChange`, and the underline moves once the parent passes it
 * back. The style of the titles also depends on an experiment.
 */
import { memo } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { generateVariations, designExperimentId, platform, useCheckingExperiment, useWindowDimensions } from '@/core';
import { TouchableElement } from '../buttons/TouchableElement';
import { colors } from '../tokens/colors';

interface Props {
  /**
   * The titles double as React keys, so they must differ from each other.
   */
  segments: readonly string[];
  activeIndex: number;
  onChange: (index: number) => void;
}

/**
 * Created once for the module, so that all renders share the same variations.
 */
const titleStyleVariations = generateVariations<TextStyle>({ textTransform: 'capitalize' }, [{}]);

/** Text tabs that switch the content of a screen. */
export const SegmentControl = memo(function SegmentControl({ segments, activeIndex, onChange }: Props) {
  const titleStyle = useCheckingExperiment(designExperimentId, titleStyleVariations);
  const { width } = useWindowDimensions();
  // On a phone, two tabs sit together in the center, while three are spread from edge to edge. On
  // a tablet, tabs are centered whatever their number.
  const isCentered = platform.isTablet || segments.length < 3;

  return (
    <View>
      <View role="tablist" style={[styles.row, isCentered && styles.centered]}>
        {segments.map((title, index) => {
          // The active tab ignores presses, so `onChange` isn't called for the content already
          // shown. If `activeIndex` matches no tab, there is no underline and each tab reacts.
          const isActive = index === activeIndex;
          return (
            <TouchableElement
              key={title}
              role="tab"
              aria-selected={isActive}
              onPress={() => isActive || onChange(index)}
              style={styles.segment}
            >
              <Text numberOfLines={1} style={[styles.title, titleStyle, isActive && styles.activeTitle]}>
                {title}
              </Text>
              {isActive && <View style={styles.underline} />}
            </TouchableElement>
          );
        })}
      </View>
      <View style={[styles.divider, { width: width - 30 }]} />
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 10 },
  centered: { justifyContent: 'center' },
  segment: { flexShrink: 1, paddingVertical: 10 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: colors.gray500 },
  activeTitle: { color: colors.text900 },
  underline: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 2,
    borderRadius: 1,
    backgroundColor: colors.blue600,
  },
  divider: { alignSelf: 'center', height: 1, backgroundColor: colors.gray200 },
});
