import { type RefObject, useState } from 'react';
import type { View } from 'react-native';
import { useIsFocused } from '@react-navigation/native';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions, useValues } from '@/store';
import { PopoverPlacement, Tooltip } from '@/ui';

const { getOnboarded, getPracticeModeTooltipShown } = scoreStoreChunk.props;

/** Points out practice mode once, after the user has seen the tips for the score screen. */
export function PracticeModeTooltip({ anchor }: { anchor: RefObject<View | null> }) {
  const [isOnboarded, wasShown] = useValues([getOnboarded, getPracticeModeTooltipShown]);
  const { setPracticeModeTooltipShown } = useActions(scoreStoreChunk.actions);
  const isTooltipDue = isOnboarded && !wasShown;
  const isFocused = useIsFocused();
  // Keep the first value. If the user finishes the tips on this screen, the tooltip waits for the next score.
  const [isOpen] = useState(isTooltipDue);
  const close = () => void setPracticeModeTooltipShown(true);
  // Hide the tooltip if another screen opens, for example by a link. It would cover that screen.
  if (!isTooltipDue || !isFocused) return null;
  return (
    <Tooltip
      visible={isOpen}
      anchor={anchor}
      placement={PopoverPlacement.LEFT}
      badgeText="New"
      title="Practice mode"
      body="Tap here to get smart feedback on your practice session."
      onClose={close}
      onRequestClose={close}
    />
  );
}
