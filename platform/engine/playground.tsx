/**
 * A page with only the engine, for trying out scores. To open it, run `npm run dev` and go to
 * /platform/engine/playground.html. Browser tests and benchmarks control it through `window.playground`.
 */

import { type ChangeEvent, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { pauseOtherSounds } from '../device/audioSession';
import { fileSystem } from '../storage/fileSystem';
import '../testHooks';
import { openPdf } from '../views/pdfDocument';
import { engine } from './engine';
import { RznModule } from './module';
import { RazonaView, type RazonaViewProps } from './RazonaView';
import { QUARTET_INSTRUMENTS, createSampleScoreXml } from './score/sampleScore';
import { packScoreFile } from './score/scoreFile';
import { unpackNotes } from './sound/packedNotes';
import { Player } from './sound/player';
import { Synth } from './sound/synth';

const samples = {
  study: { bars: 65 },
  short: { title: 'Short', bars: 4, tempo: 240 },
  long: { title: 'Long', bars: 300, parts: QUARTET_INSTRUMENTS },
  longest: { title: 'Longest', bars: 1500, parts: QUARTET_INSTRUMENTS, hasSlurs: true },
};
const createSampleFile = (name: keyof typeof samples) => packScoreFile(createSampleScoreXml(samples[name]));

const events: { name: string; payload: unknown; at: number }[] = [];
const recordEvent = (name: string, payload: unknown) => void events.push({ name, payload, at: performance.now() });

const handlers: Record<string, (event: { nativeEvent: unknown }) => void> = {};
for (const name of [
  'onLoaded',
  'onChangePage',
  'onNoteSizeChanged',
  'onLoopRegionChanged',
  'onGestureSingleTap',
  'onGestureLongTap',
  'onZoomStart',
  'onZoomEnd',
  'onSwipeLeft',
  'onSwipeRight',
  'onTouchStart',
  'onTouchEnd',
  'onExportPdf',
  'onSoundFontLoadFailed',
  'onZeqAssessmentDone',
  'onZeqAssessmentFailed',
  'onZeqMicrophoneLost',
  'onZeqCalibrationDone',
  'onRangeSelectionRegionChanged',
  'onRangeSelectionEnabledChanged',
]) {
  handlers[name] = ({ nativeEvent }) => recordEvent(name, nativeEvent);
}
for (const name of ['EventOnPlaybackStatusChanged', 'EventOnPlaybackPositionChanged', 'EventOnPlayingNotesInfo']) {
  RznModule.addListener(name, (payload) => recordEvent(name, payload));
}

let setProps: (props: RazonaViewProps | null) => void = () => {};

const playground = {
  events,
  engine,
  module: RznModule,
  Player,
  Synth,
  pauseOtherSounds,
  unpackNotes,
  createSampleFile,
  /** Lets tests read the PDF files that the engine exports. */
  openPdf,

  async open(file: Uint8Array<ArrayBuffer>, configuration: object = {}) {
    const uri = `${fileSystem.paths.temporaryDirectory}/playground.vlpz`;
    await fileSystem.writeFile(uri, file);
    playground.set({ source: { uri, format: 'VELLORA_ANY', configuration } });
  },
  /** Changes some of the view's props and renders at once. null removes the view. */
  set: (props: RazonaViewProps | null) => flushSync(() => setProps(props)),
};

type Controls = typeof playground;
declare global {
  // oxlint-disable-next-line no-var
  var playground: Controls;
}

function Playground() {
  const [props, setState] = useState<RazonaViewProps | null>({});
  useLayoutEffect(() => {
    setProps = (newProps) => setState((previousProps) => newProps && { ...previousProps, ...newProps });
  }, []);

  async function openFile({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0];
    if (file) await playground.open(new Uint8Array(await file.arrayBuffer()));
  }

  return (
    <main>
      <header>
        <input type="file" accept=".vlpz,.mxl,.musicxml,.xml" onChange={(event) => void openFile(event)} />
        <button onClick={() => setProps({ play: { status: !props?.play?.status } })}>Play or pause</button>
        <select defaultValue={2} onChange={({ target }) => setProps({ scrollMode: Number(target.value) })}>
          <option value={0}>One line</option>
          <option value={1}>One below the other</option>
          <option value={2}>Pages</option>
        </select>
        <label>
          Loop <input type="checkbox" onChange={({ target }) => setProps({ isEnabledLoop: target.checked })} />
        </label>
        <label>
          Tempo{' '}
          <input
            type="range"
            min={0.1}
            max={2}
            step={0.05}
            defaultValue={1}
            onChange={({ target }) => setProps({ playbackSpeed: Number(target.value) })}
          />
        </label>
      </header>
      <section>{props && <RazonaView {...handlers} {...props} />}</section>
    </main>
  );
}

Object.assign(globalThis, { playground });
createRoot(document.getElementById('root')!).render(<Playground />);
void playground.open(createSampleFile('study'));
