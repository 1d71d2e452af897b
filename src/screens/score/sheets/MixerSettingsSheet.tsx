import { memo } from 'react';
import { ScrollView } from 'react-native';
import { translate } from '@/locale';
import { getCurrentScoreParts } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { useSheetPresentable } from '@/system';
import { NativeBottomSheet, NativeBottomSheetNativeID, useAppSafeArea } from '@/ui';
import { MixerSettingPartItem } from './MixerSettingPartItem';
import { useUnFocusSheet } from './useUnFocusSheet';

/** Sheet to change the volume of each part, hide it or play it solo. */
export const MixerSettingsSheet = memo(function MixerSettingsSheet() {
  const { isPresent, setPresent, sheetRef } = useSheetPresentable('presentScoreMixer');
  useUnFocusSheet(sheetRef, setPresent);
  if (!isPresent) return null;
  return (
    <NativeBottomSheet ref={sheetRef} title={translate('screens_titles.mixer_screen')} onDismiss={setPresent}>
      <MixerSettingsTab />
    </NativeBottomSheet>
  );
});

const MixerSettingsTab = memo(function MixerSettingsTab() {
  const [parts] = useValues([getCurrentScoreParts]);
  const { bottom } = useAppSafeArea({ bottom: 32 });
  return (
    <ScrollView
      id={`${NativeBottomSheetNativeID}_mixer`}
      contentContainerStyle={{ paddingTop: 12, paddingBottom: bottom }}
    >
      {parts.map((part) => (
        <MixerSettingPartItem key={part.id} item={part} />
      ))}
    </ScrollView>
  );
});
