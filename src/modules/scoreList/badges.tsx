import { StyleSheet, View } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, type BrandColorName, brandColors } from '@/ui';

interface BadgeProps {
  text: TranslationKey;
  color: string;
  background: BrandColorName;
}

const Badge = ({ text, color, background }: BadgeProps) => (
  <View style={[styles.badge, { backgroundColor: brandColors[background] }]}>
    <AppText font="f12w500vf" style={{ color }} localized={text} numberOfLines={1} />
  </View>
);

/** Text color of the badges "Official" and "Original". The brand's accent color is too light on their background. */
const READABLE_ACCENT = '#5A4BEB';

const ScoreBadge = ({ text }: { text: 'official' | 'original' }) => (
  <Badge text={text} color={READABLE_ACCENT} background="additionalDefaultSubdued" />
);

/**
 * Text and colors of each level of difficulty, by its number in the service. `labelType` is the type of the label next
 * to the title of an open score.
 */
export const levelBadges: Record<number, BadgeProps & { labelType: 'success' | 'info' | 'warning' }> = {
  1: {
    text: 'score_details_sheet.complexity.beginner',
    color: brandColors.additionalBeginnerDefault,
    background: 'additionalBeginnerSubdued',
    labelType: 'success',
  },
  2: {
    text: 'score_details_sheet.complexity.intermediate',
    color: brandColors.additionalIntermediateDefault,
    background: 'additionalIntermediateSubdued',
    labelType: 'info',
  },
  3: {
    text: 'score_details_sheet.complexity.advanced',
    color: brandColors.additionalAdvancedDefault,
    background: 'additionalAdvancedSubdued',
    labelType: 'warning',
  },
};

export function BadgeComplexity({ complexity }: { complexity: number }) {
  const badgeProps = levelBadges[complexity];
  return badgeProps ? <Badge {...badgeProps} /> : null;
}

export interface BadgeElementsProps {
  isOfficial?: boolean;
  original?: boolean;
  complexity?: number;
}

/** Badges in the lower corner of a preview. */
export const BadgeElements = ({ isOfficial, original, complexity = 0 }: BadgeElementsProps) => (
  <View style={styles.corner}>
    {!!(isOfficial || original) && (
      <View style={styles.line}>
        {!!isOfficial && <ScoreBadge text="official" />}
        {!!original && <ScoreBadge text="original" />}
      </View>
    )}
    <BadgeComplexity complexity={complexity} />
  </View>
);

const styles = StyleSheet.create({
  corner: { position: 'absolute', left: 8, right: 0, bottom: 8, alignItems: 'flex-start', gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, maxWidth: '100%' },
  badge: { justifyContent: 'center', maxWidth: '100%', height: 20, paddingHorizontal: 6, borderRadius: 1 },
});
