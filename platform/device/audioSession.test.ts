import { expect, onTestFinished, test, vi } from 'vitest';
import { pauseOtherSounds, startAudioSession } from './audioSession';

test('starting a sound pauses the previous one, unless it’s the same sound', () => {
  const [score, lesson] = [{ pause: vi.fn() }, { pause: vi.fn() }];
  for (const sounding of [score, lesson, lesson]) pauseOtherSounds(sounding);
  expect([score, lesson].map(({ pause }) => pause.mock.calls.length)).toEqual([1, 0]);
});

test('on an iPhone, the audio session type matches what is playing or recording, and is reset afterwards', () => {
  const audioSession = { type: 'ambient' };
  vi.stubGlobal('navigator', { audioSession });
  onTestFinished(() => void vi.unstubAllGlobals());
  const heard = [];
  const endPractice = startAudioSession('play-and-record');
  heard.push(audioSession.type);
  const endPlaying = startAudioSession('playback');
  heard.push(audioSession.type);
  endPractice();
  heard.push(audioSession.type);
  endPlaying();
  expect([...heard, audioSession.type]).toEqual(['play-and-record', 'play-and-record', 'playback', 'ambient']);
});
