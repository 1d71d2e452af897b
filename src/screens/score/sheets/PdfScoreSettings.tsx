import { useSheetPresentable } from '@/system';
import { NativeBottomSheet } from '@/ui';
import { PageLayoutSection } from './viewSections';

/** How a PDF score is read. Opens on its app event. */
export function PdfScoreSettings() {
  const { isPresent, setPresent, sheetRef } = useSheetPresentable('presentScorePdfSettings');
  if (!isPresent) return null;
  return (
    <NativeBottomSheet ref={sheetRef} title="Settings" onDismiss={setPresent}>
      <PageLayoutSection />
    </NativeBottomSheet>
  );
}
