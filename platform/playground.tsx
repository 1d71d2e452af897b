/**
 * A page with the phone's dialogs and video player, without the app. Browser tests use it, and you can try it by hand:
 * run `npm run dev` and open /platform/playground.html. The page lists the results of the dialogs.
 */

import { useRef, useState } from 'react';
import { ScrollView, Text, TextInput } from 'react-native';
import { createRoot } from 'react-dom/client';
import { GeneralModule } from './device/generalModule';
import { BaseAlert } from './dialogs/alerts';
import { BottomSheetAlert } from './dialogs/bottomSheetAlert';
import { Share } from './dialogs/share';
import { SheetView, type SheetViewHandle } from './dialogs/sheetView';
import { GoogleSignin } from './partners/signIn';
import { setFileChosenHandler } from './storage/filePicker';
import './testHooks';
import { Video, type VideoHandle } from './views/video';

const buttons = [
  { id: 'delete', text: 'Delete', style: 'destructive' as const },
  { id: 'cancel', text: 'Cancel', style: 'cancel' as const },
];

const openAlert = (onResult: (text: string) => void) =>
  BaseAlert.alertWithArgs(
    { type: 'default', title: 'Delete the score?', message: 'It is gone for good.', buttons },
    onResult,
  );

const dialogs: Record<string, (onResult: (text: string) => void) => unknown> = {
  Alert: openAlert,
  'Sheet alert': (onResult) =>
    BottomSheetAlert.show({ title: { text: 'Comment' }, buttons }, (index) => onResult(String(index))),
  Share: (onResult) =>
    Share.open({ title: 'Etude', message: 'Look at this', url: 'data:text/plain,notes', filename: 'etude.txt' }).then(
      () => onResult('shared'),
      (error: Error) => onResult(error.message),
    ),
  'Sign in': (onResult) =>
    GoogleSignin.signIn().then(
      ({ user }) => onResult(user.email ?? user.id),
      (error: Error) => onResult(error.message),
    ),
  'Pick a file': (onResult) => {
    setFileChosenHandler((_kind, { filePath }) => onResult(String(filePath)));
    return GeneralModule.openFileManager();
  },
};

/** A lesson video of two minutes. */
const stream = { uri: '/files/courses/301010/index.m3u8' };

function VideoPlayground({ addResult }: { addResult: (result: string) => void }) {
  const [quality, setQuality] = useState(720);
  const videoRef = useRef<VideoHandle>(null);
  return (
    <>
      <Video
        ref={videoRef}
        source={stream}
        selectedVideoTrack={{ type: 'resolution', value: quality }}
        style={{ width: 320, height: 180 }}
        onReadyForDisplay={() => addResult('ready')}
        onSeek={({ currentTime }) => addResult(`at ${Math.round(currentTime)}`)}
        onEnd={() => addResult('end')}
      />
      {[0, 70, 999].map((second) => (
        <button key={second} type="button" onClick={() => videoRef.current?.seek(second)}>
          To {second}
        </button>
      ))}
      <button type="button" onClick={() => setQuality(360)}>
        Coarse
      </button>
    </>
  );
}

function Playground() {
  const [results, setResults] = useState<string[]>([]);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const [hasVideo, setHasVideo] = useState(false);
  const sheetRef = useRef<SheetViewHandle>(null);
  const addResult = (result: string) => setResults((previous) => [...previous, result]);

  return (
    <main>
      {Object.entries(dialogs).map(([name, openDialog]) => (
        <button key={name} type="button" onClick={() => void openDialog(addResult)}>
          {name}
        </button>
      ))}
      <button type="button" onClick={() => setSheetOpen(true)}>
        Sheet
      </button>
      <button type="button" onClick={() => setHasVideo(true)}>
        Video
      </button>
      {hasVideo && <VideoPlayground addResult={addResult} />}
      <ol aria-label="Answers">
        {results.map((result, index) => (
          <li key={index}>{result}</li>
        ))}
      </ol>
      {isSheetOpen && (
        <SheetView
          ref={sheetRef}
          fittedSheetParams={{ topLeftRightCornerRadius: 16, maxWidth: 560, maxHeight: 500 }}
          onSheetDismiss={() => {
            setSheetOpen(false);
            addResult('sheet closed');
          }}
        >
          <Text id="BottomSheetHeader-title" style={{ padding: 20, textAlign: 'center' }}>
            Instruments
          </Text>
          <TextInput placeholder="Search" style={{ padding: 12 }} />
          <button type="button" onClick={() => openAlert(addResult)}>
            Reset
          </button>
          <button type="button" onClick={() => sheetRef.current?.dismiss()}>
            Done
          </button>
          <ScrollView testID="list">
            {Array.from({ length: 60 }, (_, index) => (
              <Text key={index} style={{ padding: 12 }}>
                Instrument {index + 1}
              </Text>
            ))}
          </ScrollView>
        </SheetView>
      )}
    </main>
  );
}

const root = document.getElementById('root');
if (root) createRoot(root).render(<Playground />);
