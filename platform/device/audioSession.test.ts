import { expect, onTestFinished, test, vi } from 'vitest';
import { pauseOtherSounds, startAudioSession } from './audioSession';

test('starting a sound pauses the previous one, unless it’s the same sound', () => {
  const [score, lesson] = [{ pause: vi.fn() }, { pause: vi.fn() }];
  for (const player of [score, lesson, lesson]) pauseOtherSounds(player);
  expect([score, lesson].map(({ pause }) => pause.mock.calls.length)).toEqual([1, 0]);
});

test('on an iPhone, the audio session type matches what is playing or recording, and is reset afterwards', () => {
  const audioSession = { type: 'ambient' };
  vi.stubGlobal('navigator', { audioSession });
  onTestFinished(() => void vi.unstubAllGlobals());
  const sessionTypes = [];
  const endPractice = startAudioSession('play-and-record');
  sessionTypes.push(audioSession.type);
  const endPlaying = startAudioSession('playback');
  sessionTypes.push(audioSession.type);
  endPractice();
  sessionTypes.push(audioSession.type);
  endPlaying();
  expect([...sessionTypes, audioSession.type]).toEqual(['play-and-record', 'play-and-record', 'playback', 'ambient']);
});
