/*
 * Tests practice mode and its introduction through the rendered screens, with the real store and
 * navigation. The engine's view is replaced by one whose props can be read and whose events the
 * tests emit, while `play` and `calibrateZeq` are spies that resolve without doing anything. A
 * test therefore plays the engine's part itself: it opens a screen, advances the faked timeouts
 * past a delay, and emits what the engine would report. Results are checked in the DOM, the store,
 * the current route and the recorded device calls.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { NoSoundError } from '@platform';
import { emitKeyRelease } from '@platform/device/hardwareKeys';
import { setPermission } from '@platform/device/permissions';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { engine as sound } from '@platform/engine/engine';
import { pressBack } from '@platform/reactNative/backHandler';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { autoGradeOnboardingScreenStoreChunk } from '@/modules/autograde/onboardingStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { playbackStatus, rzn } from '@/modules/score/rzn';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { putFile, getReportedTitles, resetApp } from '@/modules/startedApp.test.setup';
import { createStoreChunkManager, getStoreValue, store } from '@/store';
import { NewAlertNotifications } from '@/ui';
import { engine } from '../score/engineView.test.setup';
import AutogradeScreen from './AutogradeScreen';
import AutoGradeOnboardingScreen from './onboarding/AutoGradeOnboardingScreen';

// Replaces the view but keeps the real `rzn` object, which the spies below need. The replacement
// is imported inside the factory, because `vi.mock` is hoisted above the imports. It comes from
// the same module as `engine`, so events emitted there reach the rendered view.
vi.mock('@/modules/score/rzn', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  RZNView: (await import('../score/engineView.test.setup')).RZNView,
}));

/**
 * The chunks are injected up front, because tests dispatch to them before the screen that uses
 * them is open.
 */
const { injectChunk } = createStoreChunkManager(store);
injectChunk({ storeChunk: autogradeStoreChunk, treeKey: 'screens' });
injectChunk({ storeChunk: autoGradeOnboardingScreenStoreChunk, treeKey: 'screens' });

const { actions, props } = autogradeStoreChunk;
/**
 * Path that a take is expected to pass to `play`. The detailed results are read from a file beside
 * it, with the extension `.txt`.
 */
const recordingPath = '/device/caches/practice_mode_session.wav';
const play = vi.spyOn(rzn.sdk, 'play');
const calibrateZeq = vi.spyOn(rzn.sdk, 'calibrateZeq');

/**
 * Even with 0 ms, this lets pending promises settle and React apply the updates.
 */
const advanceTime = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));
/** Finds a button by its label or text. Animations don't run in tests, so `findByRole` ignores views that slide in. */
const getButton = (name: string) => screen.queryByLabelText(name, { selector: 'button' }) ?? screen.getByText(name);
/**
 * The comma expression clicks first and then returns the promise, so awaiting it also waits for
 * the updates that the click caused.
 */
const pressButton = async (name: string) => (fireEvent.click(getButton(name)), advanceTime());
const getRouteName = () => NavigationService.getEventSource().routeName;
const getCalls = (api: string) => getDeviceCalls().filter((call) => call.api === api);
/**
 * The mocked `play` reports no status, so a take stays in its preparation until a test emits this.
 */
const startPlaying = () => act(() => sound.statusListeners.emit(playbackStatus.playing));
const emitGrade = async (Accuracy: number, Rhythm: number) => {
  // The engine sends the grade as a JSON string with capitalized keys, and the store keeps it as
  // `accuracy` and `rhythm`.
  engine.emit('onZeqAssessmentDone', { data: JSON.stringify({ Accuracy, Rhythm }), recordPath: recordingPath });
  await advanceTime();
};

/**
 * Goes through the score screen first, so that leaving the opened screen has a known destination.
 */
function openScreen(name: typeof Screen.autogradeScreen | typeof Screen.autoGradeOnboardingScreen) {
  act(() => NavigationService.navigate(Screen.score));
  act(() => NavigationService.navigate(name, { uri: '/device/tmp/1.vlpz', score: { id: 1, title: 'Sketch' } }));
}

async function openPracticeMode(calibrationStatus: 'initial' | 'calibrating' | 'completed' = 'completed') {
  // Must precede the opening, because the soundcheck decides at mount whether it can be skipped.
  // With the default `completed`, it doesn't cover the controls.
  store.dispatch(actions.setCalibrationStatus(calibrationStatus));
  openScreen(Screen.autogradeScreen);
  // The engine's view isn't rendered right away, so an `onLoaded` event without this wait would
  // come too early.
  await advanceTime(5000);
  // The second part has no name, so the part menu lists it as "Part #2".
  const parts = [{ partName: 'Violin' }, { partName: '' }];
  engine.emit('onLoaded', { status: 0, meta: { duration: 24, parts } });
}

beforeEach(async () => {
  await resetApp();
  // Comes after the reset, so that device calls made by the reset don't count in a test.
  clearDeviceCalls();
  setPermission('microphone', 'granted');
  // `mockReset` also drops one-time results that an earlier test queued but didn't use up.
  play.mockReset().mockResolvedValue();
  calibrateZeq.mockReset().mockResolvedValue();
  // Other timer functions stay real. The fake ones must be in place before the screens render and
  // schedule anything.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  renderScreens(
    [
      { name: Screen.browseMain, component: () => null },
      { name: Screen.score, component: () => null },
      { name: Screen.autoGradeOnboardingScreen, component: AutoGradeOnboardingScreen },
      { name: Screen.autogradeScreen, component: AutogradeScreen },
    ],
    <NewAlertNotifications />,
  );
});
afterEach(() => void vi.useRealTimers());

test('a take is counted in, recorded and graded, and can be played back until the next one starts', async () => {
  await openPracticeMode();
  await pressButton('Record');
  expect(engine.getProps()).toMatchObject({ playableParts: [], isCountIn: true, isEnabledMetronomeFile: true });
  // The take waits 1000 ms after the tap before it calls `play`.
  await advanceTime(1000);
  expect(play.mock.calls).toEqual([[1, recordingPath]]);
  startPlaying();
  expect(screen.queryByRole('button', { name: 'Crop' })).toBeNull();
  await pressButton('Stop recording');
  // The results wait for the grade: stopping alone doesn't show them.
  expect(screen.queryByText('Song Complete')).toBeNull();

  // The file has to exist before the grade is emitted, because the grade is what makes the app
  // read it.
  await putFile(
    recordingPath.replace('.wav', '.txt'),
    '[{"startMiliSec":3,"durationSec":1,"mistakes":["PITCH_WRONG"]}]',
  );
  await emitGrade(81, 88);
  // The shown grade is the mean of both values: (81 + 88) / 2 = 84.5, rounded to 85.
  await vi.waitFor(() => expect(screen.getByTestId('practice-grade').textContent).toBe('85%'));
  expect(screen.getByLabelText('2 of 3 stars')).toBeTruthy();
  // The pattern matches 81% and 88% but not the total of 85%, so the list holds just the two
  // labels and their values, in display order.
  const texts = screen.getAllByText(/^(Pitch|rhythm|8[18]%)$/).map(({ textContent }) => textContent);
  expect(texts).toEqual(['Pitch', '81%', 'rhythm', '88%']);
  expect(getStoreValue(props.getDetailedResults)).toEqual([{ start: 3, duration: 1, mistakes: ['PITCH_WRONG'] }]);
  await pressButton('Review & Try Again');
  expect(engine.getProps().backingTrack).toEqual({ enabled: true, data: [{ trackIndex: 0, uri: recordingPath }] });
  expect(getReportedTitles().filter((title) => title === 'Practice Mode Complete')).toHaveLength(1);

  // A new take must silence the old recording, or the microphone would pick it up.
  await pressButton('Record');
  expect(engine.getProps().backingTrack).toMatchObject({ enabled: false });
});

test('a tap on the timeline that ends after the count-in doesn’t move the take', async () => {
  await openPracticeMode();
  await pressButton('Record');
  await advanceTime(1000);
  const timeline = screen.getByTestId('practice-timeline');
  // Only the touch fields given here are filled in, hence the cast.
  const changedTouches = [{ identifier: 0, target: timeline, pageX: 50 }] as never;
  const tap = (duringTap = () => {}) => {
    fireEvent.touchStart(timeline, { touches: changedTouches, changedTouches });
    duringTap();
    fireEvent.touchEnd(timeline, { changedTouches });
  };
  // The delay is over but playback hasn't begun, so this tap still seeks. It proves that the
  // simulated touches work, which gives the unchanged count after the second tap its meaning.
  tap();
  expect(getCalls('RznModule.setCurrentSecond')).toHaveLength(1);
  // Playback begins between touch start and touch end. The count stays at 1, so the check has to
  // happen when the finger lifts, not when it lands.
  tap(startPlaying);
  expect(getCalls('RznModule.setCurrentSecond')).toHaveLength(1);
});

test('a handle that is still being dragged when the take begins doesn’t move the take', async () => {
  await openPracticeMode();
  await pressButton('Crop');
  await pressButton('Record');
  await advanceTime(1000);
  const handle = screen.getByRole('slider', { name: 'Start of the range' });
  const getTouches = (pageX: number) => ({ changedTouches: [{ identifier: 0, target: handle, pageX }] as never });
  // The drag is left without a touch end. When playback starts, the handle disappears under the
  // finger, and the pending move must reach neither the position nor the range.
  fireEvent.touchStart(handle, getTouches(50));
  fireEvent.touchMove(handle, getTouches(150));
  startPlaying();
  expect(screen.queryByRole('slider', { name: 'Start of the range' })).toBeNull();
  expect([...getCalls('RznModule.setCurrentSecond'), ...getCalls('RznModule.setRangeSelectionFromSec')]).toEqual([]);
});

test('a second tap on Record restarts the delay before the take, and a late grade is ignored', async () => {
  await openPracticeMode();
  await pressButton('Record');
  await advanceTime(600);
  await pressButton('Record');
  // The first take was replaced before it began, so no take is waiting for this grade. The results
  // must stay null.
  await emitGrade(100, 100);
  await advanceTime(600);
  // 1200 ms have passed since the first tap, but only 600 since the second. Had the first delay
  // survived, `play` would have been called by now. The next 400 ms complete the second delay.
  expect(play).not.toHaveBeenCalled();
  await advanceTime(400);
  startPlaying();
  expect([play.mock.calls.length, getStoreValue(props.getResults)]).toEqual([1, null]);
  expect(getButton('Stop recording')).toBeTruthy();
});

// Without an event, `play` itself rejects, so the take fails before it begins. With an event, the
// take is already recording when the engine reports the problem.
test.each<[problem: string, message: string, event?: Parameters<typeof engine.emit>]>([
  ['the microphone is missing', 'No signal from the microphone'],
  ['the microphone is lost', 'No signal from the microphone', ['onZeqMicrophoneLost', {}]],
  ['the grading fails', 'Something went wrong', ['onZeqAssessmentFailed', { error: new Error('No worker') }]],
])('if %s, the take ends and a toast says why', async (_, message, event) => {
  await openPracticeMode();
  if (!event) play.mockRejectedValueOnce(new Error('Requested device not found'));
  await pressButton('Record');
  await advanceTime(1000);
  if (event) {
    startPlaying();
    engine.emit(...event);
  }
  expect(screen.getByText(message)).toBeTruthy();
  // The view must be back in its idle setup: the part is audible again and the count-in is off.
  expect(engine.getProps()).toMatchObject({ playableParts: [0], isCountIn: false });
  expect(getButton('Record')).toBeTruthy();
});

// Both operations use the engine's sounds. A `NoSoundError` has to be told apart from other
// rejections, which are reported as a missing microphone signal.
test.each([
  ['Record', 'completed', play],
  ['Start Calibration', 'initial', calibrateZeq],
] as const)(
  'if "%s" can’t load sounds, an alert mentions the connection',
  async (name, calibrationStatus, operation) => {
    await openPracticeMode(calibrationStatus);
    operation.mockRejectedValueOnce(new NoSoundError('files'));
    await pressButton(name);
    // Covers the delay before a take, at whose end `play` rejects.
    await advanceTime(1000);
    expect(screen.getByText('Please check your internet connection')).toBeTruthy();
    expect(screen.queryByText('No signal from the microphone')).toBeNull();
    await pressButton('Ok');
    // After the alert is closed, the same button is there for another attempt.
    expect(getButton(name)).toBeTruthy();
  },
);

test.each(['begins', 'fails'])('a soundcheck that %s after practice mode closes is ignored', async (outcome) => {
  // Holds the promise's settling function, so that the test chooses when the first calibration
  // begins or fails. The executor runs synchronously, so the function is set before it is used.
  let settleCalibration = () => {};
  const calibration = new Promise<void>((resolve, reject) => {
    settleCalibration = outcome === 'begins' ? resolve : () => reject(new NoSoundError('files'));
  });
  calibrateZeq.mockReturnValueOnce(calibration);
  await openPracticeMode('initial');
  await pressButton('Start Calibration');
  act(pressBack);
  await advanceTime(5000);
  await openPracticeMode('initial');
  // The start call of the closed visit settles while a second visit is open. It must neither move
  // the new visit's status on from `initial` nor show an alert there.
  settleCalibration();
  await advanceTime(1000);
  expect(getStoreValue(props.getCalibrationStatus)).toBe('initial');
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('pressing back twice during a take returns to the score, cancels the take and keeps the calibration', async () => {
  await openPracticeMode();
  await pressButton('Record');
  act(pressBack);
  // Long enough for `play` to be called if the first press hadn't cancelled the take.
  await advanceTime(1000);
  act(pressBack);
  await advanceTime(5000);
  expect([getRouteName(), play.mock.calls]).toEqual([Screen.score, []]);
  // Closing resets the loading flag and the take, but a completed calibration stays, so the next
  // visit needs no soundcheck.
  expect(getStoreValue(autogradeStoreChunk.getRoot)).toMatchObject({
    isLoaded: false,
    state: 0,
    calibrationStatus: 'completed',
  });
});

test('the viewer mode is "practice" only while practice mode is the top screen', async () => {
  const getMode = () => getStoreValue(scoreStoreChunk.props.getViewerMode);
  await openPracticeMode();
  const modes = [getMode()];
  // Practice mode stays in the stack below this screen, so the mode has to follow the focus, not
  // mounting and unmounting.
  act(() => NavigationService.navigate(Screen.browseMain));
  modes.push(getMode());
  act(() => void NavigationService.goBack());
  modes.push(getMode());
  act(() => void NavigationService.goBack());
  expect([...modes, getMode()]).toEqual(['practice', 'classic', 'practice', 'classic']);
});

test('practice mode returns to its position after another score was open and played', async () => {
  await openPracticeMode();
  act(() => sound.positionListeners.emit(12));
  act(() => NavigationService.navigate(Screen.score));
  // Both screens share one engine. This position belongs to the other score and must not overwrite
  // the 12 of practice mode.
  act(() => sound.positionListeners.emit(5));
  act(() => void NavigationService.goBack());
  engine.emit('onLoaded', { status: 0, meta: { duration: 24 } });
  // A single seek is expected: at the first load the position was still 0, which needs none.
  expect(getCalls('RznModule.setCurrentSecond').map(({ args }) => args[0])).toEqual([12]);
});

test('practice mode shows no results of another one below it, which keeps its score, part and speed', async () => {
  await openPracticeMode();
  store.dispatch(actions.setActivePart(1));
  store.dispatch(actions.setPlaybackSpeed(0.5));
  store.dispatch(actions.setResults({ accuracy: 81, rhythm: 88 }));
  store.dispatch(actions.setState(AutogradeState.Reviewing));
  // The fields that belong to one visit. They are read from the store, because two practice
  // screens share the same chunk.
  function getVisit() {
    const { score, activePart, playbackSpeed, results } = getStoreValue(autogradeStoreChunk.getRoot);
    return [score, activePart, playbackSpeed, results];
  }

  act(() => NavigationService.navigate(Screen.score));
  act(() => NavigationService.navigate(Screen.autogradeScreen, { uri: '/device/tmp/2.vlpz', score: { id: 2 } }));
  // The second visit starts with its own score and the defaults: first part, full speed, no
  // results.
  expect(getVisit()).toEqual([{ id: 2 }, 0, 1, null]);
  act(() => void NavigationService.goBack());
  act(() => void NavigationService.goBack());
  // After two steps back, the first visit has its score, part and speed again. Its results are
  // dropped, although they were set before it was covered.
  expect(getVisit()).toEqual([{ id: 1, title: 'Sketch' }, 1, 0.5, null]);
});

test('a take doesn’t start while the user has to sign in again', async () => {
  await openPracticeMode();
  await pressButton('Record');
  // The session ends within the 1000 ms before the take, so the pending start has to be cancelled
  // or checked again.
  act(() => void store.dispatch(authStoreChunk.actions.endSession()));
  await advanceTime(1000);
  expect(play).not.toHaveBeenCalled();
  act(() => void store.dispatch(authStoreChunk.actions.resetAuth()));
  expect(getButton('Record')).toBeTruthy();
});

test('if another screen opens while practice mode is closing, practice mode closes once the user returns', async () => {
  await openPracticeMode();
  act(pressBack);
  // Closing takes a while, and another screen gets on top meanwhile. Going back at the end of the
  // delay regardless would remove that screen instead of practice mode.
  act(() => NavigationService.navigate(Screen.browseMain));
  await advanceTime(5000);
  expect(getRouteName()).toBe(Screen.browseMain);
  act(() => void NavigationService.goBack());
  // The close that was held back finishes after the return, without another press.
  await advanceTime(1500);
  expect(getRouteName()).toBe(Screen.score);
});

test('closing the speed panel moves the focus back to its button, and the back button only closes the panel, unless another screen covers it', async () => {
  await openPracticeMode();
  await pressButton('Speed 1.0x');
  // `hidden: true` is needed because views that slide in count as hidden in tests. The last match
  // is the panel's own button, not that of the screen.
  fireEvent.click(screen.getAllByRole('button', { name: 'Close', hidden: true }).at(-1)!);
  // `closest` accepts the focus on the button itself or on an element around it.
  expect(getButton('Speed 1.0x').closest(':focus')).toBeTruthy();
  await pressButton('Speed 1.0x');
  act(() => NavigationService.navigate(Screen.browseMain));
  // The panel is still open below the other screen, and its back handler must not react there.
  act(pressBack);
  expect(screen.getByLabelText('Speed')).toBeTruthy();
  act(() => void NavigationService.goBack());
  act(pressBack);
  expect(screen.queryByLabelText('Speed')).toBeNull();
  // The press was used up by the panel, so practice mode hasn't begun to close.
  expect(getStoreValue(props.getGracefullyClosingScreen)).toBe(false);
});

test('the speed panel closes when playback starts', async () => {
  await openPracticeMode();
  await pressButton('Speed 1.0x');
  // Playback is reported by the engine here, without a tap on a button, so the panel has to react
  // to the status.
  startPlaying();
  expect(screen.queryByLabelText('Speed')).toBeNull();
});

test('the back button closes the results, but not practice mode, and the grade is kept', async () => {
  await openPracticeMode();
  // The second round checks that results which were closed once open again for the next take, with
  // the new grade.
  for (const grade of [81, 82]) {
    await pressButton('Record');
    await advanceTime(1000);
    startPlaying();
    await pressButton('Stop recording');
    await emitGrade(grade, grade);
    await vi.waitFor(() => expect(screen.getByTestId('practice-grade').textContent).toBe(`${grade}%`));
    act(pressBack);
    expect(screen.queryByTestId('practice-grade')).toBeNull();
    expect(getStoreValue(props.getGracefullyClosingScreen)).toBe(false);
    // Closing the results hides them but leaves the grade in the store.
    expect(getStoreValue(props.getResults)).toEqual({ accuracy: grade, rhythm: grade });
  }
});

test('closing practice mode right after it opens neither rotates the display nor uses the engine', async () => {
  openScreen(Screen.autogradeScreen);
  // Less than the 5000 ms that `openPracticeMode` waits, so the screen closes while it is still
  // opening. The longer wait after it would reveal a delayed step that wasn't cancelled.
  await advanceTime(1000);
  act(pressBack);
  await advanceTime(6000);
  expect([getRouteName(), getCalls('Orientation.lockToLandscape'), engine.getProps()]).toEqual([
    Screen.score,
    [],
    undefined,
  ]);
});

test('if the score can’t be loaded, an error is shown and the screen closes', async () => {
  openScreen(Screen.autogradeScreen);
  await advanceTime(5000);
  // A status other than 0 takes the failure path: a notification appears and the screen is asked
  // to close.
  engine.emit('onLoaded', { status: -1 });
  expect(screen.getByText('Please try again later')).toBeTruthy();
  await advanceTime(1500);
  expect(getRouteName()).toBe(Screen.score);
});

test('the score reloads when the user chooses another part, but not when they tap "Crop"', async () => {
  await openPracticeMode();
  const { source } = engine.getProps();
  await pressButton('Crop');
  // Compares identity, not content, because an equal but new object would also reload the score.
  expect(engine.getProps().source).toBe(source);
  await pressButton('Violin');
  fireEvent.click(screen.getByRole('option', { name: 'Part #2' }));
  expect(engine.getProps().source).toMatchObject({ configuration: { visibleParts: [1] } });
});

test.each(['Start', 'End'])(
  'tapping the handle "%s of the range" keeps the selected bars, even if the finger moves a little',
  async (side) => {
    await openPracticeMode();
    await pressButton('Crop');
    // Gives the handles a selection from second 3 to second 9, as the engine would report it.
    engine.emit('onRangeSelectionRegionChanged', { startMeasureIdx: 1, endMeasureIdx: 2, startSec: 3, endSec: 9 });
    const handle = screen.getByRole('slider', { name: `${side} of the range` });
    const getTouches = (pageX: number) => ({ changedTouches: [{ identifier: 0, target: handle, pageX }] as never });
    fireEvent.touchStart(handle, getTouches(50));
    // A move of 3 pixels, from 50 to 47, still counts as a tap.
    fireEvent.touchMove(handle, getTouches(47));
    fireEvent.touchEnd(handle, getTouches(47));
    // Both handles send the whole range. The start goes out as 3.1, slightly inside the first
    // selected bar, and the end stays at 9.
    expect(getCalls('RznModule.setRangeSelectionFromSec').map(({ args }) => args)).toEqual([[3.1, 9]]);
  },
);

test('the chosen note size is kept for other parts and later visits, even after a narrow window has limited it', async () => {
  await openPracticeMode();
  engine.emit('onNoteSizeChanged', { noteSize: 17 });
  await pressButton('Violin');
  fireEvent.click(screen.getByRole('option', { name: 'Part #2' }));
  const expectedSource = { configuration: { noteSize: 17 } };
  expect(engine.getProps().source).toMatchObject(expectedSource);
  // Closes practice mode completely, so that the size has to survive the end of the visit.
  act(pressBack);
  await advanceTime(5000);
  await openPracticeMode();
  expect(engine.getProps().source).toMatchObject(expectedSource);

  // A narrow window limits the note size.
  engine.emit('onLoaded', { status: 0, meta: { parts: [{}, {}], maxNoteSize: 12 } });
  // This size equals the reported maximum, so it is a result of the limit and not a choice. The 17
  // must stay stored.
  engine.emit('onNoteSizeChanged', { noteSize: 12 });
  // The parts of the latest `onLoaded` event have no names, so the first one is now called "Part
  // #1".
  await pressButton('Part #1');
  fireEvent.click(screen.getByRole('option', { name: 'Part #2' }));
  expect(engine.getProps().source).toMatchObject(expectedSource);
});

test('without a microphone, the introduction says so instead of showing a permission error', async () => {
  setPermission('microphone', null);
  // Requests fail and the device list is empty, which is how a missing microphone differs from a
  // denied permission.
  const mediaDevices = { getUserMedia: () => Promise.reject(new Error('Not found')), enumerateDevices: async () => [] };
  // oxlint-disable-next-line no-restricted-globals -- `vi.unstubAllGlobals` would also remove the stubs of all tests
  const originalNavigator = navigator;
  vi.stubGlobal('navigator', { mediaDevices });
  // Registered before the first expectation, so the original object returns even if the test
  // fails.
  onTestFinished(() => void vi.stubGlobal('navigator', originalNavigator));
  openScreen(Screen.autoGradeOnboardingScreen);
  await advanceTime(1500);
  await pressButton('Sounds good');
  expect(screen.getByText('No signal from the microphone')).toBeTruthy();
  expect(screen.queryByText('Permissions Error')).toBeNull();
});

test('an interrupted calibration can be restarted, and its result may arrive before the start call resolves', async () => {
  // The stored status is left over from a calibration that was cut off. If opening the screen kept
  // it, the start button would stay disabled.
  await openPracticeMode('calibrating');
  // The result is emitted inside the start call. Code that sets `calibrating` after awaiting the
  // call would overwrite `completed`.
  calibrateZeq.mockImplementation(async () => engine.emit('onZeqCalibrationDone', { latency: 40 }));
  await pressButton('Start Calibration');
  expect(getStoreValue(props.getCalibrationStatus)).toBe('completed');
  expect(getCalls('RznModule.setZeqLatency')).toMatchObject([{ args: [40] }]);
});

test('the introduction resumes at the step where the user left it, and is skipped once it is completed', async () => {
  setPermission('microphone', 'prompt', 'denied');
  openScreen(Screen.autoGradeOnboardingScreen);
  await advanceTime(1500);
  await pressButton('Sounds good');
  await vi.waitFor(() => screen.getByText('Permissions Error'));
  // Back leads from the error to the microphone step, not out of the introduction.
  act(pressBack);
  expect(screen.getByText('Microphone access')).toBeTruthy();
  act(() => void NavigationService.goBack());

  setPermission('microphone', 'granted');
  openScreen(Screen.autoGradeOnboardingScreen);
  await advanceTime(1500);
  await pressButton('Continue');
  act(() => void NavigationService.goBack());
  openScreen(Screen.autoGradeOnboardingScreen);
  await advanceTime(1500);
  // The microphone step was completed in the visit before, so this one begins at the second step.
  expect(screen.getByText('Step 2 / 4')).toBeTruthy();
  await pressButton('Continue');
  const continueButton = getButton('Continue');
  // Both clicks happen before React renders again, so they reach the same button. Practice mode
  // must still open once: a single step back leads to the score.
  act(() => [1, 2].forEach(() => continueButton.click()));
  await advanceTime();
  expect(getRouteName()).toBe(Screen.autogradeScreen);
  act(() => void NavigationService.goBack());
  expect(getRouteName()).toBe(Screen.score);

  openScreen(Screen.autoGradeOnboardingScreen);
  // No time is advanced here, so the completed introduction has to redirect at once.
  expect(getRouteName()).toBe(Screen.autogradeScreen);
});

test('a pedal turns pages in practice mode, but its play key doesn’t start the score on the screen below', async () => {
  const { setPedalSettingsCustom } = scoreStoreChunk.actions;
  // Binds one key to turning pages, which practice mode allows, and one to playback, which it
  // doesn't.
  store.dispatch(setPedalSettingsCustom({ activeKey: 'nextPage', activeCode: '93' }));
  store.dispatch(setPedalSettingsCustom({ activeKey: 'playPause', activeCode: '62' }));
  await openPracticeMode();
  emitKeyRelease('PageDown');
  emitKeyRelease(' ');
  expect(getCalls('RznModule.setNextPage')).toHaveLength(1);
  // The score screen is still mounted below, so its own pedal handling must stay inactive while it
  // is covered.
  expect(getStoreValue(scoreStoreChunk.props.getIsPlaying)).toBe(false);
});
