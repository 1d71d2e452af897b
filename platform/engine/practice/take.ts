/** Records and grades a take, in which the user plays along while the score itself is silent. */

import { fileSystem } from '../../storage/fileSystem';
import { engine } from '../engine';
import { simulatedOutcomes } from '../engineTestControls';
import { ScoreSession } from '../scoreSession';
import { getBeats } from '../sound/beats';
import { NoSoundError } from '../sound/noSound';
import { PlaybackStatus } from '../sound/player';
import { rememberTakeStart } from './backingTrack';
import { getAudioLatency } from './calibration';
import { Grader } from './grader';
import { Microphone } from './microphone';
import type { TakeToGrade } from './take.worker';

/** Seconds recorded before the first beat, in case the user starts early. */
const LEAD = 0.3;

interface Take {
  path: string;
  session: ScoreSession;
  /** Result that a test simulates. The microphone isn't used then. */
  outcome?: typeof simulatedOutcomes.take;
}

/** The latest take. The results of older ones are discarded. */
let newest: Take | undefined;
/** The take that is about to start. Nothing plays yet, so it can't be canceled by stopping playback. */
let opening: Take | undefined;
export const cancelTakeStart = () => void (opening = undefined);

/** Records a take until playback ends. A pause discards the take. Resolves when the count-in starts. */
export async function recordTake(path: string): Promise<void> {
  const { sound } = engine;
  const session = ScoreSession.current;
  const score = session?.score;
  if (!sound) throw new NoSoundError('files');
  if (!session || !score?.timeline.duration) throw new Error('There is no score to play.');
  const { player, context } = sound;
  player.pause();
  const take: Take = (newest = opening = { path, session, outcome: simulatedOutcomes.take });
  simulatedOutcomes.take = undefined;
  await sound.ready();
  const microphone = take.outcome ? undefined : await Microphone.open(context);
  if (opening !== take || session.score !== score) {
    microphone?.close();
    return;
  }
  opening = undefined;
  microphone?.onLost(() => {
    player.pause();
    session.tell('onZeqMicrophoneLost', {});
  });

  const grader = new Grader();
  session.practice.goToRange();
  player.play();
  session.showPosition();
  const { start, from, speed } = player.beginning!;
  const clicks = player.metronome ? getBeats(score.timeline, score.info.meters).map(({ sec }) => sec) : [];
  const forget = engine.statuses.add((status) => {
    if (status === PlaybackStatus.playing) return;
    forget();
    microphone?.close();
    // A phone call stops the audio clock and also takes over the microphone.
    if (context.state !== 'running') session.tell('onZeqMicrophoneLost', {});
    const end = context.currentTime;
    if (status !== PlaybackStatus.stopped || end <= start) return grader.close();
    const begin = start + getAudioLatency(context) - LEAD;
    const samples = microphone?.between(begin, end) ?? new Float32Array(Math.ceil((end - begin) * context.sampleRate));
    const recording = { samples, sampleRate: context.sampleRate, start: LEAD, from, speed };
    const notes = session
      .notesBetween(from, player.now())
      .map((note) => ({ ...note, isSung: score.info.parts[note.part]!.sung }));
    assess(take, grader, { recording, notes, clicks })
      .catch((error) => console.error('The take could not be graded.', error))
      .finally(() => grader.close());
  });
}

async function assess(take: Take, grader: Grader, recorded: TakeToGrade) {
  const { path, session, outcome } = take;
  const isDropped = () => take !== newest || session !== ScoreSession.current;
  grader.listenTo(recorded);
  const wav = await grader.wav;
  if (outcome) await new Promise((resolve) => setTimeout(resolve, outcome.after));
  if (isDropped()) return;
  rememberTakeStart(path, recorded.recording);
  await fileSystem.writeFile(path, wav);
  const { accuracy, rhythm, marks = [] } = outcome ?? (await grader.grade);
  if (isDropped()) return;
  await fileSystem.writeFile(path.replace(/\.wav$/, '.txt'), JSON.stringify(marks));
  if (isDropped()) return;
  session.practice.showMistakes(marks);
  session.tell('onZeqAssessmentDone', {
    data: JSON.stringify({ Accuracy: accuracy, Rhythm: rhythm }),
    recordPath: path,
  });
}
