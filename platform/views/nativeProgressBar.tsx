/*
 * Turns the time since mounting into a percentage, which sets the width of the gradient, the text
 * below and the value for screen readers. It tracks no real work, and `onFinish` is called when
 * the time is up.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { getDeviceText } from '../texts';
import { LinearGradient } from './linearGradient';

interface NativeProgressBarProps {
  style?: StyleProp<ViewStyle>;
  colorGradient1: string;
  colorGradient2: string;
  height: number;
  textColor: string;
  width: number;
  onFinish?: () => void;
}

/**
 * In ms. The timer ticks every hundredth of it, so every 50 ms.
 */
const duration = 5000;

/** A progress bar that fills by itself, with the percentage below. */
export function NativeProgressBar({
  style,
  colorGradient1,
  colorGradient2,
  height,
  textColor,
  width,
  onFinish,
}: NativeProgressBarProps) {
  const [percent, setPercent] = useState(0);
  // Lets the effect, which runs only on mount, call the latest `onFinish`.
  const handleFinish = useEffectEvent(() => onFinish?.());

  useEffect(() => {
    const startTime = performance.now();
    const timer = setInterval(() => {
      // Uses the elapsed time instead of counting ticks, so late ticks don't slow the bar: 1234 ms
      // gives 24, and 6000 ms is capped at 100.
      const newPercent = Math.min(100, Math.floor(((performance.now() - startTime) / duration) * 100));
      setPercent(newPercent);
      if (newPercent < 100) return;
      clearInterval(timer);
      handleFinish();
    }, duration / 100);
    // Unmounting early stops the timer, so `onFinish` isn't called then.
    return () => clearInterval(timer);
  }, []);

  return (
    <View style={[{ width }, style]}>
      <View
        role="progressbar"
        aria-label={getDeviceText('device.progress')}
        aria-valuenow={percent}
        style={[styles.track, { height, borderRadius: height / 2 }]}
      >
        <LinearGradient
          colors={[colorGradient1, colorGradient2]}
          to="right"
          style={{ width: `${percent}%`, height, borderRadius: height / 2 }}
        />
      </View>
      <Text style={[styles.percent, { color: textColor }]}>{percent}%</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  track: { overflow: 'hidden', backgroundColor: '#EBEFF3' },
  percent: { marginTop: 12, fontSize: 16, fontWeight: '500', textAlign: 'center' },
});
