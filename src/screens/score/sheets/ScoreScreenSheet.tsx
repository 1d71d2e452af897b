import type { ComponentProps, ComponentType } from 'react';
import { useSheetPresentable } from '@/system';
import { NativeBottomSheet } from '@/ui';
import { useUnFocusSheet } from './useUnFocusSheet';

interface Props extends Pick<
  ComponentProps<typeof NativeBottomSheet>,
  'title' | 'titleAlign' | 'label' | 'hideHandle'
> {
  /** App event that opens the sheet. */
  openEvent: Parameters<typeof useSheetPresentable>[0];
  content: ComponentType<{ onHide: () => void }>;
  /** Whether to open the sheet again when the user returns from another screen. */
  shouldReopen?: boolean;
}

/** The frame of each sheet on the score screen. Closes the sheet when another screen opens. */
export function ScoreScreenSheet({ openEvent, content: Content, shouldReopen = false, ...sheetProps }: Props) {
  const { isPresent, setPresent, sheetRef } = useSheetPresentable(openEvent);
  useUnFocusSheet(sheetRef, setPresent, shouldReopen);
  if (!isPresent) return null;
  return (
    <NativeBottomSheet ref={sheetRef} onDismiss={setPresent} {...sheetProps}>
      <Content onHide={() => sheetRef.current?.dismiss()} />
    </NativeBottomSheet>
  );
}
