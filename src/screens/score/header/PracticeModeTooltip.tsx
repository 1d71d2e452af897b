import { type RefObject, useState } from 'react';
import type { View } from 'react-native';
import { useIsFocused } from '@react-navigation/native';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions, useValues } from '@/store';
import { PopoverPlacement, Tooltip } from '@/ui';

const { getOnboarded, getPracticeModeTooltipShown } = scoreStoreChunk.props;

/** Points once at the practice mode, after the tips of the score screen. */
export function PracticeModeTooltip({ anchor }: { anchor: RefObject<View | null> }) {
  const [isOnboarded, wasShown] = useValues([getOnboarded, getPracticeModeTooltipShown]);
  const { setPracticeModeTooltipShown } = useActions(scoreStoreChunk.actions);
  const isDue = isOnboarded && !wasShown;
  const isInFront = useIsFocused();
  // Not right behind the last tip: with the next score.
  const [isOpen] = useState(isDue);
  const close = () => void setPracticeModeTooltipShown(true);
  // A link may open another screen meanwhile, which the tip would lie over.
  if (!isDue || !isInFront) return null;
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
