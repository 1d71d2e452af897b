/*
 * Lets the user choose which part to play, with a list in a card on iOS and the native picker
 * otherwise. Both variants take the same props and report the index of the chosen part to
 * `selectPart`. They differ in when they do so: the native picker on each change, the list only on
 * confirmation.
 */
import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { autogradeStoreChunk, getParts } from '@/modules/autograde/autogradeStoreChunk';
import { selectPart } from '@/modules/autograde/takeThunks';
import { useValues } from '@/store';
import { AppText, brandColors, CommonTouchable, Picker, TertiaryButton } from '@/ui';
import { BottomCardModal, type PanelProps } from './BottomCardModal';

/**
 * Each `value` is an item's index as a string. `onConfirm` gets the index as a number.
 */
interface PickerDialogProps extends PanelProps {
  items: { label: string; value: string }[];
  selectedValue: string;
  onConfirm: (index: number) => void;
}

export function AutogradePartSelectionModal(panelProps: PanelProps) {
  const [parts, activePartIndex] = useValues([getParts, autogradeStoreChunk.props.getActivePart]);
  // The index serves as the value because names needn't be unique. Two parts called "Violin"
  // become "0" and "1", and can still be told apart. The items must keep the order of `parts`,
  // since `selectPart` receives a position in this list.
  const items = parts.map(({ partName }, index) => ({ label: partName, value: String(index) }));
  const PickerDialog = platform.isIos ? PickerDialogIOS : PickerDialogAndroid;
  return <PickerDialog {...panelProps} items={items} selectedValue={String(activePartIndex)} onConfirm={selectPart} />;
}

/** Native picker, which is opened by calling `focus` and closed by calling `blur`. A choice applies immediately. */
function PickerDialogAndroid({ visible, onClose, onConfirm, ...pickerProps }: PickerDialogProps) {
  const pickerRef = useRef<ComponentRef<typeof Picker>>(null);
  // Turns changes of `visible` into calls on the picker. In the other direction, `onBlur` calls
  // `onClose`, so that the parent's state follows when the user dismisses the picker.
  useEffect(() => (visible ? pickerRef.current?.focus() : pickerRef.current?.blur()), [visible]);
  return (
    <Picker
      ref={pickerRef}
      {...pickerProps}
      enabled={pickerProps.items.length > 0}
      onValueChange={(_, index) => onConfirm(index)}
      onBlur={onClose}
    />
  );
}

const title = 'Select your main instrument';

/** List in a card. A choice applies after "Done" or the back button. A tap outside discards it. */
function PickerDialogIOS({ visible, onClose, onConfirm, items, selectedValue }: PickerDialogProps) {
  // Stays undefined until the user taps an item, and until then the active part is checked. With
  // part "0" active, a tap on "2" moves the check mark, but the store keeps part 0 until the
  // choice is confirmed.
  const [pendingValue, setPendingValue] = useState<string>();
  const checkedValue = pendingValue ?? selectedValue;

  // The component stays mounted while hidden, so a discarded choice has to be cleared here.
  // Otherwise it would still be checked when the card opens again.
  function close() {
    setPendingValue(undefined);
    onClose();
  }
  // Without a tap, this confirms the active part again.
  function confirmSelection() {
    onConfirm(items.findIndex(({ value }) => value === checkedValue));
    close();
  }

  return (
    <BottomCardModal visible={visible} label={title} onClose={close} onBack={confirmSelection} style={styles.card}>
      <View style={styles.header}>
        <View style={styles.side} />
        <AppText font="f14w400vf" brandColor="contentSecondary" textAlign="center" rawText={title} />
        <TertiaryButton text="Done" onPress={confirmSelection} style={styles.side} />
      </View>
      <ScrollView role="radiogroup" style={styles.list}>
        {items.map(({ label, value }) => (
          <CommonTouchable
            key={value}
            role="radio"
            aria-checked={value === checkedValue}
            onPress={() => setPendingValue(value)}
            style={[styles.item, value === checkedValue && styles.checked]}
          >
            <AppText font="f17w400vf" textAlign="center" rawText={label} />
          </CommonTouchable>
        ))}
      </ScrollView>
    </BottomCardModal>
  );
}

const styles = StyleSheet.create({
  card: { width: 400, padding: 8, borderRadius: 2 },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  side: { width: 56 },
  list: { maxHeight: 180 },
  item: { paddingVertical: 10, borderRadius: 8 },
  checked: { backgroundColor: brandColors.backgroundInactive },
});
