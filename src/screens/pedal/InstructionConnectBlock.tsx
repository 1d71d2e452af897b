/*
 * Shows a title and five numbered instructions.
 */
import { StyleSheet, View } from 'react-native';
import { device } from '@/core';
import { translate } from '@/locale';
import { AppText } from '@/ui';
import { Heading } from './Heading';

/**
 * `as const` limits a step to 1 to 5, so the translation key built from it has five possible
 * values.
 */
const steps = [1, 2, 3, 4, 5] as const;

/**
 * The placeholder is a plain string, so its brackets match literally and only its first occurrence
 * is replaced.
 */
const getInstruction = (step: (typeof steps)[number]) =>
  translate(`bluetooth_pedal.instruction_${step}`).replace('[n]osName[n]', device.systemName);

export const InstructionConnectBlock = () => (
  <View style={styles.block}>
    <Heading text="bluetooth_pedal.instruction_title" />
    {steps.map((step) => (
      <AppText key={step} rawText={`${step}. ${getInstruction(step)}`} oldColor="text900" style={styles.step} />
    ))}
  </View>
);

const styles = StyleSheet.create({ block: { gap: 12, marginTop: 24 }, step: { fontSize: 16, lineHeight: 22 } });
