/*
 * Offers the current score for download as PDF, MIDI or MP3. While the sheet is present,
 * ScoreScreenSheet renders the content and gives it onHide. A press on a format reports the click,
 * starts the matching export thunk and dismisses the sheet without waiting for the export.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { exportToMIDI, exportToMP3, exportToPDF } from '@/modules/score/scoreExport';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions } from '@/store';
import { AppText, BottomSheetHeader, PrimaryButton, SecondaryButton, useAppSafeArea } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { ScoreScreenSheet } from './ScoreScreenSheet';

/** Sheet to download the score as a PDF, MIDI or MP3 file. */
export const DownloadScoreSheet = () => (
  <ScoreScreenSheet openEvent="presentScoreDownloadButtons" hideHandle content={DownloadModalComponent} />
);

/**
 * The keys serve three ends: they type the handler's argument, name the bound actions and are
 * reported as the export type.
 */
const exportThunks = { pdf: exportToPDF, midi: exportToMIDI, mp3: exportToMP3 };

function DownloadModalComponent({ onHide }: { onHide: () => void }) {
  const score = useCurrentScore();
  const actions = useActions(exportThunks);
  const { bottom } = useAppSafeArea({ bottom: 16 });
  // The content is mounted anew when the sheet opens, so this reports once per opening and not on
  // later renders.
  useEffect(() => reportScoreEvent(AnalyticsEvents.SCORE_DOWNLOAD_SHOW), []);

  const createDownloadHandler = (fileType: keyof typeof exportThunks) => () => {
    // Without a score a press does nothing at all: no report, no export, and the sheet stays open.
    if (!score) return;
    // The arrays are parallel: for "pdf", index 0 reads export_type = pdf and index 1 reads
    // placement = score.
    reportScoreEvent(AnalyticsEvents.SCORE_DOWNLOAD_CLICK, {
      'params.key': ['export_type', 'placement'],
      'params.str_value': [fileType, 'score'],
      'params.value': [0, 0],
    });
    void actions[fileType](score);
    onHide();
  };

  // The MIDI button is left out only for a PDF score, so it also shows while the score is null.
  // MP3 is offered on Android alone.
  return (
    <>
      <BottomSheetHeader title="Download" />
      <AppText
        rawText="The file will be downloaded to your device in the selected format."
        oldColor="gray500"
        style={platform.isTablet ? styles.centeredText : styles.text}
      />
      <View style={[styles.buttons, { paddingBottom: bottom }]}>
        <PrimaryButton text="PDF" onPress={createDownloadHandler('pdf')} style={styles.button} />
        {!score?.isPdf && <SecondaryButton text="MIDI" onPress={createDownloadHandler('midi')} style={styles.button} />}
        {platform.isAndroid && (
          <SecondaryButton text="MP3" onPress={createDownloadHandler('mp3')} style={styles.button} />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  text: { paddingHorizontal: 16 },
  centeredText: { padding: 16, textAlign: 'center' },
  buttons: { paddingHorizontal: 16, paddingTop: 16 },
  button: { marginHorizontal: 0, marginVertical: 4 },
});
