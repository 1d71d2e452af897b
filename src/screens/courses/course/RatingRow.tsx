import { Image, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AppText, colors, images, layout, TouchableElement } from '@/ui';

export const RatingRow = ({ rating, onRate }: { rating: number; onRate: (stars: number) => void }) => (
  <View role="radiogroup" aria-label={translate('courses.rate_course')} style={styles.row}>
    <AppText localized="courses.rate_course" oldFont="f14w500" oldColor="text900" style={styles.title} />
    <View style={styles.stars}>
      {[1, 2, 3, 4, 5].map((stars) => (
        <TouchableElement
          key={stars}
          accessibilityRole="radio"
          aria-label={String(stars)}
          aria-checked={stars === rating}
          hitSlop={4}
          onPress={() => onRate(stars)}
        >
          <Image
            source={stars <= rating ? images.iconStarFilled : images.iconStarOutline}
            tintColor={colors.link}
            style={styles.star}
          />
        </TouchableElement>
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: layout.baseMarginFromEdges,
    paddingVertical: 20,
  },
  title: { flex: 1, flexBasis: 120 },
  stars: { flexDirection: 'row', gap: 8 },
  star: { width: 24, height: 24 },
});
