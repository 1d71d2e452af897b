import { type ReactNode, useCallback, useRef, useState } from 'react';
import { View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import type { TooltipBubble } from './TooltipBubble';

interface Props {
  text: TranslationKey;
  /** Renders the button. It should call `showTooltip` on a long press. */
  children: (showTooltip: () => void) => ReactNode;
}

export function TooltipWrapper({ text, children }: Props) {
  const [tooltip, setTooltip] = useState<{ Bubble: typeof TooltipBubble }>();
  const anchorRef = useRef<View>(null);
  const hideTooltip = useCallback(() => setTooltip(undefined), []);

  /** Loads the tooltip's code and shows it. If that fails, nothing appears, and the next long press tries again. */
  const showTooltip = () =>
    void import('./TooltipBubble').then(
      ({ TooltipBubble: Bubble }) => setTooltip({ Bubble }),
      () => {},
    );

  return (
    <View ref={anchorRef} collapsable={false}>
      {children(showTooltip)}
      {tooltip && <tooltip.Bubble anchor={anchorRef} text={translate(text)} onClose={hideTooltip} />}
    </View>
  );
}
