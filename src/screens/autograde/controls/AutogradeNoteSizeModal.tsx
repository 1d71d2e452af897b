/*
 * Lets the user make the notes smaller or larger in steps of one, or return to the default size.
 * The card has no state of its own. A press computes the new size from the values last read from
 * the store, so the next press builds on it only after the store has been updated.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { autogradeStoreChunk, defaultNoteSize } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AppText, BottomSheetHeader, brandColors, icons, PrimaryButton } from '@/ui';
import { BottomCardModal, type PanelProps } from './BottomCardModal';

const title = 'Staff and Measure size';

/**
 * The styles come after the spread props, so a caller can't override them.
 */
const Pill = (props: ComponentProps<typeof PrimaryButton>) => (
  <PrimaryButton
    {...props}
    style={styles.pill}
    pressedStyle={styles.pressed}
    textStyle={styles.text}
    iconStyle={styles.icon}
  />
);

/** The buttons send a new size to the engine, which then reports it to the store. */
export function AutogradeNoteSizeModal(panelProps: PanelProps) {
  const [{ min, max, current: selectedSize }] = useValues([autogradeStoreChunk.props.getNoteSizeState]);
  // The stored size can be above the current maximum. With a size of 9 and a maximum of 7, this
  // gives 7, so "Reduce" sends 6. Without the limit it would send 8, which is still too large.
  const shownSize = Math.min(selectedSize, max);
  // Doesn't check the limits itself. "Reduce" and "Enlarge" do so before they call it, and do
  // nothing at the limit.
  const setSize = (size: number) => void rzn.sdk.setNoteSize(size);
  return (
    <BottomCardModal {...panelProps} label={title} style={styles.card}>
      <BottomSheetHeader title={title} />
      <AppText
        font="f14w400vf"
        brandColor="contentSecondary"
        textAlign="center"
        rawText="Your chosen size will be saved automatically."
      />
      <View style={styles.row}>
        <View style={styles.half}>
          <Pill text="Reduce" icon={icons().minusMd} onPress={() => shownSize > min && setSize(shownSize - 1)} />
        </View>
        <View style={styles.half}>
          <Pill text="Enlarge" icon={icons().plusMd} onPress={() => shownSize < max && setSize(shownSize + 1)} />
        </View>
      </View>
      <Pill text="Set default size" onPress={() => setSize(defaultNoteSize)} />
    </BottomCardModal>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 16, paddingBottom: 16, borderRadius: 16 },
  row: { flexDirection: 'row', gap: 8, marginTop: 16, marginBottom: 8 },
  half: { flexShrink: 1, width: 164 },
  pill: { borderRadius: 22, backgroundColor: brandColors.backgroundInactive },
  pressed: { opacity: 0.8, backgroundColor: brandColors.backgroundInactive },
  text: { color: brandColors.contentPrimary },
  icon: { tintColor: brandColors.contentPrimary },
});
