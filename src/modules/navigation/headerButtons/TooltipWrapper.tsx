import { lazy, type ReactNode, Suspense, useCallback, useRef, useState } from 'react';
import { View } from 'react-native';
import { strings, type TranslationKey } from '@/locale';

const TooltipBubble = lazy(async () => ({ default: (await import('./TooltipBubble')).TooltipBubble }));

interface Props {
  text: TranslationKey;
  /** Draws the button, which shows the tooltip at a long press. */
  children: (showTooltip: () => void) => ReactNode;
}

/** Tells what a button does. */
export function TooltipWrapper({ text, children }: Props) {
  const [isVisible, setIsVisible] = useState(false);
  const anchor = useRef<View>(null);
  const hide = useCallback(() => setIsVisible(false), []);
  return (
    <View ref={anchor} collapsable={false}>
      {children(() => setIsVisible(true))}
      <Suspense>{isVisible && <TooltipBubble anchor={anchor} text={strings(text)} onClose={hide} />}</Suspense>
    </View>
  );
}
