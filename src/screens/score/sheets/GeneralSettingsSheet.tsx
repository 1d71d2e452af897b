/*
 * Stacks the settings sections of a score in one scrolling sheet, with dividers between them. The
 * tab takes no notice of onHide and passes the sections no props, so a section has to get its own
 * state and can be moved or removed without touching its neighbours. The sheet asks to be reopened
 * when the user returns from another screen.
 */
import { ScrollView } from 'react-native';
import { Divider, NativeBottomSheetNativeID, useAppSafeArea } from '@/ui';
import { HQSoundSection } from './HQSoundSection';
import { ScoreScreenSheet } from './ScoreScreenSheet';
import { TranspositionSection } from './TranspositionSection';
import { KeyboardSection, LandscapeViewSection, PageLayoutSection } from './viewSections';

/** Sheet with the settings of an interactive score: layout, sound, key and piano keys. */
export const GeneralSettingsSheet = () => (
  <ScoreScreenSheet
    openEvent="presentScoreGeneralSettings"
    title="Settings"
    shouldReopen
    content={GeneralSettingsTab}
  />
);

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
