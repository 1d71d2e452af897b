/*
 * Draws a row of five stars, either to show a rating or to let the user give one. The component is
 * controlled: a tap only reports the number of the star through onRate, and the colors change once
 * the parent passes a new userRating.
 */
import { Image, type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { actionSheetStyles } from '@/modules/actionSheet/actionSheetStyles';
import { colors, images, styleConstants, TouchableElement } from '@/ui';

export const filledStarIcon = images.iconStarFilled;
export const outlinedStarIcon = images.iconStarOutline;

interface Props {
  /** Number of colored stars, from 1 to 5. If not set, all stars are outlined. */
  userRating?: number | null;
  /**
   * Gets a whole number from 1 to 5. Without it the stars can still be pressed, but nothing
   * happens.
   */
  onRate?: (rating: number) => void;
  /** Whether the stars are large and centered. */
  subtitled?: boolean;
  /** Whether the stars are small and can't be tapped. For lists. */
  isSmallStar?: boolean;
  filledColor?: string;
  customContainerStyle?: StyleProp<ViewStyle>;
  customStarStyle?: StyleProp<ImageStyle>;
}

export function Stars(props: Props) {
  const { userRating, onRate, subtitled, isSmallStar, filledColor = styleConstants.COLOR_LINK } = props;
  const rowStyle = subtitled ? styles.subtitledRow : styles.row;
  // The small size wins if both flags are set, though the row still takes its layout from
  // subtitled.
  const starStyle = isSmallStar
    ? actionSheetStyles.smallStar
    : subtitled
      ? actionSheetStyles.starSubtitled
      : actionSheetStyles.star;

  const renderStar = (star: number) => {
    // With a rating of 3, stars 1 to 3 get filledColor and 4 and 5 turn gray. With 3.5, star 4 is
    // gray too, as there are no half stars. Without a rating, or with 0, all are outlines in
    // filledColor.
    const tintColor = userRating && star > userRating ? colors.gray100 : filledColor;
    const starImage = (
      <Image
        source={userRating ? filledStarIcon : outlinedStarIcon}
        tintColor={tintColor}
        style={[starStyle, props.customStarStyle]}
      />
    );
    // Returns before the touchable wrapper, so onRate is never called for small stars.
    if (isSmallStar) return <View key={star}>{starImage}</View>;
    return (
      <TouchableElement
        key={star}
        accessibilityRole="button"
        accessibilityLabel={String(star)}
        onPress={() => onRate?.(star)}
      >
        {starImage}
      </TouchableElement>
    );
  };
  return <View style={[rowStyle, props.customContainerStyle]}>{[1, 2, 3, 4, 5].map(renderStar)}</View>;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', marginStart: 8 },
  subtitledRow: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 320,
    paddingHorizontal: 8,
    paddingVertical: 16,
  },
});
