/** Records and grades a take, in which the user plays along while the score itself is silent. */

import { fileSystem } from '../../storage/fileSystem';
import { engine } from '../engine';
import { simulatedResults } from '../engineTestControls';
import { ScoreSession } from '../scoreSession';
import { getBeats } from '../sound/beats';
import { NoSoundError } from '../sound/noSound';
import { PlaybackStatus } from '../sound/player';
import type { Sound } from '../sound/sound';
import type { Segment } from '../sound/timeline';
import { rememberTakeTiming } from './backingTrack';
import { getAudioLatency } from './calibration';
import type { ExpectedNote } from './expectedChords';
import { Grader } from './grader';
import { Microphone } from './microphone';
import { Practice } from './practice';
import type { TakeToGrade } from './take.worker';

/** Seconds recorded before the first beat, in case the user starts early. */
const LEAD_TIME = 0.3;
/** Notes that begin less than this many seconds before the end of a take, and still sound then, aren't graded. */
const MIN_PLAYED_TIME = 0.3;

interface Take {
  path: string;
  session: ScoreSession;
  /** Set once the score has loaded. */
  score?: ScoreSession['score'];
  /** Result that a test simulates. The microphone isn't used then. */
  simulatedResult?: typeof simulatedResults.take;
}

/** The latest take. The results of older ones are discarded. */
let latestTake: Take | undefined;
/** Whether another take has started, or the view has closed. */
const isOutdated = (take: Take) => take !== latestTake || take.session !== ScoreSession.current;
/** The take that is about to start. Nothing plays yet, so it can't be canceled by stopping playback. */
let startingTake: Take | undefined;
/** Whether a take is about to start. Once its score has closed or reloaded, it no longer starts. */
export const isTakeStarting = () =>
  !!startingTake && (!startingTake.score || startingTake.score === startingTake.session.score);
export const cancelTakeStart = () => void (startingTake = undefined);

/** Records a take until playback ends. A pause discards the take. Resolves when the count-in starts. */
export async function recordTake(path: string): Promise<void> {
  const { sound } = engine;
  const session = ScoreSession.current;
  if (!sound) throw new NoSoundError('files');
  if (!session) throw new Error('There is no view with a score.');
  sound.player.pause();
  const take: Take = (latestTake = startingTake = { path, session, simulatedResult: simulatedResults.take });
  simulatedResults.take = undefined;
  // The previous take may have been graded after the app called `hideZeqMistakes`.
  session.practice.showMistakes([]);
  try {
    await startTake(take, sound);
  } finally {
    if (startingTake === take) startingTake = undefined;
  }
}

async function startTake(take: Take, sound: Sound): Promise<void> {
  const { path, session } = take;
  const { player, context } = sound;
  // After a change of the part, the score may still be loading. If that fails, the app cancels the take.
  if (!(await session.waitForPage())) return;
  const score = (take.score = session.score!);
  if (!score.timeline.duration) throw new Error('There is no score to play.');
  await sound.waitUntilReady();
  const microphone = take.simulatedResult ? undefined : await Microphone.open(context);
  if (startingTake !== take || session.score !== score) {
    microphone?.close();
    return;
  }
  startingTake = undefined;
  microphone?.onLost(() => {
    player.pause();
    session.emit('onZeqMicrophoneLost', {});
  });

  const grader = new Grader();
  session.practice.goToRange();
  player.play();
  session.showPosition();
  const clickTimes = player.metronomeVolume ? getBeats(score.timeline, score.info.meters).map(({ sec }) => sec) : [];
  let segment: Segment | undefined;
  const removeListener = engine.statusListeners.add((status) => {
    session.practice.isRecording = status === PlaybackStatus.playing;
    // During the count-in, the user could still change the speed and the position.
    if (status === PlaybackStatus.playing) return void (segment = player.currentSegment);
    removeListener();
    microphone?.close();
    // A phone call stops the audio clock and also takes over the microphone.
    if (context.state !== 'running') session.emit('onZeqMicrophoneLost', {});
    if (status !== PlaybackStatus.stopped || !segment) {
      // Let the next take start where the interrupted one did.
      if (segment) session.seek(segment.fromSec);
      return grader.close();
    }
    const { start, fromSec, speed } = segment;
    const toSec = player.getPosition();
    rememberTakeTiming(path, { fromSec, toSec, speed });
    const end = context.currentTime;
    const recordingStart = start + getAudioLatency(context) - LEAD_TIME;
    const samples =
      microphone?.extractSamples(recordingStart, end) ??
      new Float32Array(Math.ceil((end - recordingStart) * context.sampleRate));
    const recording = { samples, sampleRate: context.sampleRate, start: LEAD_TIME, fromSec, speed };
    const notes = getNotesToGrade(score, session.visibleParts, fromSec, toSec);
    assessTake(take, grader, { recording, notes, clickTimes })
      .catch((error: unknown) => {
        console.error('The take could not be graded.', error);
        if (!isOutdated(take)) session.emit('onZeqAssessmentFailed', { error });
      })
      .finally(() => grader.close());
  });
}

/** Returns the notes of the visible parts that start between two times, in seconds. */
function getNotesToGrade(
  { timeline, info }: NonNullable<ScoreSession['score']>,
  visibleParts: number[],
  from: number,
  to: number,
): ExpectedNote[] {
  return timeline.notes
    .filter(({ part }) => !visibleParts.length || visibleParts.includes(part))
    .filter(({ sec, end }) => sec > from - 1e-3 && Math.min(end, sec + MIN_PLAYED_TIME) < to + 1e-3)
    .map((note) => ({ ...note, isSung: info.parts[note.part]!.isSung }));
}

async function assessTake(take: Take, grader: Grader, takeToGrade: TakeToGrade) {
  const { path, session, simulatedResult } = take;
  // Even in a silent room, a microphone records some noise, unless it's muted. Firefox doesn't report muted microphones.
  const isMuted = !simulatedResult && !takeToGrade.recording.samples.some(Boolean);
  if (isMuted) return session.emit('onZeqMicrophoneLost', {});
  grader.start(takeToGrade);
  const wav = await grader.wav;
  if (simulatedResult) await new Promise((resolve) => setTimeout(resolve, simulatedResult.after));
  if (isOutdated(take)) return;
  await fileSystem.writeFile(path, wav);
  const { accuracy, rhythm, marks = [] } = simulatedResult ?? (await grader.grade);
  if (isOutdated(take)) return;
  await fileSystem.writeFile(path.replace(/\.wav$/, '.txt'), JSON.stringify(marks));
  if (isOutdated(take)) return;
  Practice.gradedPart = { index: session.visibleParts[0], marks };
  session.practice.showMistakes(marks);
  session.emit('onZeqAssessmentDone', {
    data: JSON.stringify({ Accuracy: accuracy, Rhythm: rhythm }),
    recordPath: path,
  });
}
