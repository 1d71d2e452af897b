import { type ReactNode, useCallback, useRef, useState } from 'react';
import { View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import type { TooltipBubble } from './TooltipBubble';

interface Props {
  text: TranslationKey;
  /** Draws the button, which shows the tooltip at a long press. */
  children: (showTooltip: () => void) => ReactNode;
}

/** Tells what a button does. */
export function TooltipWrapper({ text, children }: Props) {
  const [shown, setShown] = useState<{ Bubble: typeof TooltipBubble }>();
  const anchor = useRef<View>(null);
  const hide = useCallback(() => setShown(undefined), []);

  /** Its code comes with the first one. Without a connection there is none, and the next press tries again. */
  const show = () =>
    void import('./TooltipBubble').then(
      ({ TooltipBubble: Bubble }) => setShown({ Bubble }),
      () => {},
    );

  return (
    <View ref={anchor} collapsable={false}>
      {children(show)}
      {shown && <shown.Bubble anchor={anchor} text={translate(text)} onClose={hide} />}
    </View>
  );
}
