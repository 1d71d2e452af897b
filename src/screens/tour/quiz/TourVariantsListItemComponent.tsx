/*
 * Draws one row of a quiz page's answer list and sends a press on it to the quiz store. The row
 * holds no selection state: the press dispatches an action, and the new state comes back through
 * isSelected. The design flag switches between separate cards with a fading border and flat rows
 * with dividing lines, and also decides which checkmark is drawn. While a page opens, the first
 * rows slide in one after the other.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withSpring, withTiming } from 'react-native-reanimated';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import type { TQuizAnswer } from '@/modules/quiz/quizTypes';
import { useActions } from '@/store';
import {
  AnimationCheckbox,
  AppText,
  brandColors,
  brandFonts,
  colors,
  CommonTouchable,
  RadioButtonCheckmark,
  replacerText,
} from '@/ui';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { CheckItem } from './CheckItem';

interface Props {
  item: TQuizAnswer;
  /** Position in the list or, if the list has sections, in the section. */
  index: number;
  isLastItem: boolean;
  isSelected: boolean;
  isMultiSelect: boolean;
  isNewDesign: boolean;
  /** Whether the page is opening. In that case, the first rows slide in. */
  isOpening: boolean;
}

/**
 * Inclusive, so indexes 0 to 10 slide in, which is eleven rows. With sections, the count starts
 * again in each one.
 */
const lastAnimatedIndex = 10;

function useSlideInStyle(index: number, isOpening: boolean) {
  // The start offset is read on the first render only, so a later change of isOpening doesn't move
  // a row that is already mounted.
  const offset = useSharedValue(isOpening && index <= lastAnimatedIndex ? scaleSize(450) : 0);
  useEffect(() => {
    // Each row starts 50 ms after the one before it: index 0 after 100 ms, index 10 after 600 ms.
    // Rows that start at 0 run the same spring without moving.
    offset.set(withDelay(index * 50 + 100, withSpring(0, { stiffness: 84, damping: 12, mass: 1 })));
  }, [index, offset]);
  return useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
}

/** An answer that the user can select. */
export const TourVariantsListItemComponent = memo(function TourVariantsListItemComponent(props: Props) {
  const { item, index, isLastItem, isSelected, isMultiSelect, isNewDesign, isOpening } = props;
  // The action gets the answer's value, or its title if the value is empty, together with
  // isMultiSelect.
  const { selectAnswer } = useActions({ selectAnswer: quizStoreChunk.actions.setTourQuizDataFlatItem });
  const slideInStyle = useSlideInStyle(index, isOpening);

  return (
    <View style={[tourStyles.column, styles.track]}>
      <Animated.View style={slideInStyle}>
        <CommonTouchable
          role={isMultiSelect ? 'checkbox' : 'radio'}
          aria-checked={isSelected}
          activeOpacity={0.85}
          onPress={() => selectAnswer({ answerId: item.id, title: item.value || item.title, isMultiSelect })}
          style={[styles.row, isNewDesign ? [styles.ruled, isLastItem && styles.lastRow] : styles.card]}
        >
          {!isNewDesign && <CardBorder isShown={isSelected} />}
          <AppText rawText={replacerText({ text: item.title.replace('[line]', '\n') })} style={styles.label} />
          <Mark {...props} />
        </CommonTouchable>
      </Animated.View>
    </View>
  );
});

/**
 * The new design has its own marks for single and multiple choice, while the old one uses the same
 * CheckItem for both.
 */
function Mark({ isSelected, isMultiSelect, isNewDesign }: Props) {
  if (!isNewDesign) return <CheckItem isChecked={isSelected} />;
  if (!isMultiSelect) return <RadioButtonCheckmark selected={isSelected} isNewDesign />;
  return <AnimationCheckbox checked={isSelected} checkBoxStyle={styles.tick} style={styles.checkbox} />;
}

/**
 * Stays mounted while hidden, so that the border can fade out as well as in. Rendering it only for
 * selected rows would make it vanish at once.
 */
function CardBorder({ isShown }: { isShown: boolean }) {
  const fadeStyle = useAnimatedStyle(() => ({ opacity: withTiming(isShown ? 1 : 0, { duration: 300 }) }));
  return <Animated.View style={[styles.border, fadeStyle]} />;
}

const radius = 12;

/**
 * The track clips the row while it is still shifted sideways. In the new design each row draws its
 * top line, and the last one adds a bottom line to close the list.
 */
const styles = StyleSheet.create({
  track: { overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: scaleSize(56),
    paddingVertical: scaleSize(10),
    outlineOffset: -2,
  },
  ruled: { paddingEnd: 4, borderTopWidth: 1, borderColor: brandColors.strokeDefault },
  lastRow: { borderBottomWidth: 1 },
  card: { marginBottom: 8, paddingHorizontal: scaleSize(16), borderRadius: radius, backgroundColor: colors.white100 },
  border: { ...StyleSheet.absoluteFill, borderRadius: radius, borderWidth: 2, borderColor: colors.green500 },
  label: {
    flexShrink: 1,
    maxWidth: '90%',
    color: colors.text900,
    fontFamily: brandFonts.regular,
    fontSize: scaleSize(18),
  },
  checkbox: { marginEnd: 0, borderColor: colors.text400 },
  tick: { borderColor: brandColors.backgroundInverse, backgroundColor: brandColors.backgroundInverse },
});
