import { useSheetPresentable } from '@/system';
import { NativeBottomSheet } from '@/ui';
import { PageLayoutSection } from './viewSections';

/** Settings of a PDF score, which only has a page layout to choose. */
export function PdfScoreSettings() {
  const { isPresent, setPresent, sheetRef } = useSheetPresentable('presentScorePdfSettings');
  if (!isPresent) return null;
  return (
    <NativeBottomSheet ref={sheetRef} title="Settings" onDismiss={setPresent}>
      <PageLayoutSection />
    </NativeBottomSheet>
  );
}
