/*
 * Lists the parts of the current score, one mixer row each, in a sheet that opens on an app event.
 * The outer component just sets up the frame; the tab inside reads the parts from the store and
 * leaves all changes to the rows.
 */
import { memo } from 'react';
import { ScrollView } from 'react-native';
import { translate } from '@/locale';
import { getCurrentScoreParts } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { NativeBottomSheetNativeID, useAppSafeArea } from '@/ui';
import { MixerSettingPartItem } from './MixerSettingPartItem';
import { ScoreScreenSheet } from './ScoreScreenSheet';

/** Sheet to change the volume of each part, hide it or play it solo. */
export const MixerSettingsSheet = memo(function MixerSettingsSheet() {
  // The sheet comes back after another screen has covered it, but not if the user closed it first.
  return (
    <ScoreScreenSheet
      openEvent="presentScoreMixer"
      title={translate('screens_titles.mixer_screen')}
      shouldReopen
      content={MixerSettingsTab}
    />
  );
});

const MixerSettingsTab = memo(function MixerSettingsTab() {
  // The rows are keyed by part ID, so the IDs have to be unique within a score.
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
