import { ScrollView } from 'react-native';
import { useSheetPresentable } from '@/system';
import { Divider, NativeBottomSheet, NativeBottomSheetNativeID, useAppSafeArea } from '@/ui';
import { HQSoundSection } from './HQSoundSection';
import { TranspositionSection } from './TranspositionSection';
import { useUnFocusSheet } from './useUnFocusSheet';
import { KeyboardSection, LandscapeViewSection, PageLayoutSection } from './viewSections';

/** Sheet with the settings of an interactive score: layout, sound, key and piano keys. */
export function GeneralSettingsSheet() {
  const { isPresent, setPresent, sheetRef } = useSheetPresentable('presentScoreGeneralSettings');
  useUnFocusSheet(sheetRef, setPresent);
  if (!isPresent) return null;
  return (
    <NativeBottomSheet ref={sheetRef} title="Settings" onDismiss={setPresent}>
      <GeneralSettingsTab />
    </NativeBottomSheet>
  );
}

function GeneralSettingsTab() {
  const { bottom } = useAppSafeArea({ bottom: 32 });
  return (
    <ScrollView id={NativeBottomSheetNativeID} contentContainerStyle={{ paddingBottom: bottom }}>
      <PageLayoutSection />
      <Divider />
      <LandscapeViewSection />
      <Divider />
      <HQSoundSection />
      <Divider />
      <TranspositionSection />
      <Divider />
      <KeyboardSection />
    </ScrollView>
  );
}
