/*
 * Renders a row of ten round buttons that behave like a radio group. The selected number is kept
 * here, and each tap also passes the new value to the parent.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { colors, TouchableElement } from '@/ui';

interface Props {
  /** Called with the chosen number, or with undefined if the user deselects it. */
  onChangeScore: (score?: number) => void;
}

/**
 * Starts at 1, so a chosen score is always truthy and a parent can test for a choice with `score
 * ?`.
 */
const scale = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

/** Scale from 1 to 10. A second tap on a number deselects it. */
export function NetPromoterScore({ onChangeScore }: Props) {
  const [selectedScore, setSelectedScore] = useState<number>();

  function handlePress(score: number) {
    // With nothing selected, a tap on 7 gives 7. Another tap on 7 gives undefined, while a tap on
    // 8 gives 8.
    const newScore = score === selectedScore ? undefined : score;
    setSelectedScore(newScore);
    onChangeScore(newScore);
  }

  return (
    <View role="radiogroup" style={styles.scale}>
      {scale.map((score) => (
        <NetPromoterScoreItem
          key={score}
          text={String(score)}
          isActive={score === selectedScore}
          onPress={() => handlePress(score)}
        />
      ))}
    </View>
  );
}

interface ItemProps {
  text: string;
  isActive: boolean;
  onPress: () => void;
}

const NetPromoterScoreItem = ({ text, isActive, onPress }: ItemProps) => (
  <TouchableElement
    accessibilityRole="radio"
    aria-checked={isActive}
    onPress={onPress}
    style={[styles.item, isActive && styles.activeItem]}
  >
    <Text style={[styles.text, isActive && styles.activeText]}>{text}</Text>
  </TouchableElement>
);

/**
 * The radius is half of the size, which makes the items circles. `flexShrink` lets them get
 * narrower when ten of them don't fit in the row.
 */
const styles = StyleSheet.create({
  scale: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: 4,
    paddingVertical: 6,
    borderRadius: 30,
    backgroundColor: colors.link,
  },
  item: {
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 1,
    width: 30,
    height: 30,
    borderRadius: 15,
    backgroundColor: colors.link,
  },
  activeItem: { backgroundColor: colors.white },
  text: { color: colors.blue100, fontSize: 14, fontWeight: '500' },
  activeText: { color: colors.deepBlue, fontSize: 17 },
});
