/*
 * Tests the score screen within the app: openApp starts it, push and goBack move between scores,
 * and the engine object stands in for the viewer, with its events sent by hand. A typical test
 * pushes a score, waits until the engine has received its file, emits a load and then checks the
 * engine's props, the store or the reported titles. Loading doesn't finish by itself, so a test
 * that leaves out emitLoaded keeps the score in its loading state, and several tests rely on that.
 * The app is reset before each test, because the store and the files are shared.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { getDeviceCalls } from '@platform/deviceHooks';
import { engine as sound } from '@platform/engine/engine';
import { setAppState } from '@platform/reactNative/appState';
import { getRecentlyScores } from '@/legacy/commonScores';
import { replyComment, resetComments } from '@/modules/comments/commentThunks';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { addIntoFavorites } from '@/modules/score/favoriteActions';
import { rzn } from '@/modules/score/rzn';
import { songbookService } from '@/modules/score/saved/songbookService';
import { getSavedScore } from '@/modules/score/saved/songbookStoreChunk';
import { getCurrentScoreMeta, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import {
  guestCacheFolder,
  documentsFolder,
  listFiles,
  setConnected,
  setNextFileResponse,
  putFile,
  getReportedTitles,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { switchUser, getStoreValue, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { callTestControl, createAccessToken, send } from '../../../service/testClient';
import { engine } from './engineView.test.setup';
import { openApp } from './score.test.setup';

// Vitest moves this call above the imports, so the factory has to import the replacement itself.
// Only RZNView is replaced, and the other exports stay real.
vi.mock('@/modules/score/rzn', async (importOriginal) => {
  const { RZNView } = await import('./engineView.test.setup');
  return { ...(await importOriginal<object>()), RZNView };
});

const { getCurrentScore, getIsFullScreen, getIsPlaying, getIsSuccessLoading, getOpenScoreCount } =
  scoreStoreChunk.props;
const {
  setCurrentTempo,
  setIsFullScreen,
  setIsLoopEnabled,
  setIsPlaying,
  setIsSuccessLoading,
  setIsVerticalScroll,
  setOnboarded,
  setPracticeModeTooltipShown,
} = scoreStoreChunk.actions;
const getReadCount = () => getReportedTitles().filter((title) => title === 'Score: read').length;

beforeEach(async () => {
  await resetApp();
  // Prepares enough responses for tests that open the same score several times.
  await setNextFileResponse(1001, { times: 9, body: 'notes' });
  await setNextFileResponse(1002, { times: 9, body: 'notes' });
});

// Alerts aren't part of a screen, so they would stay open for the next test.
afterEach(() => screen.queryAllByRole<HTMLDialogElement>('alertdialog').forEach((alert) => alert.close()));

test('a score opened on top of another takes over the engine, and going back restores the first one', async () => {
  const app = openApp();
  app.push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  store.dispatch(setCurrentTempo(0.5));
  store.dispatch(setIsVerticalScroll(true));
  store.dispatch(setIsLoopEnabled(true));
  store.dispatch(setIsFullScreen(true));
  store.dispatch(setIsPlaying(true));

  app.push({ id: 1002 });
  await engine.waitForFile(/1002-/);
  // These flags describe the score on top, so the new one must not inherit them from the score
  // that was playing in full screen.
  expect([getIsPlaying, getIsSuccessLoading, getIsFullScreen].map(getStoreValue)).toEqual([false, false, false]);
  engine.emitLoaded();
  // The tempo belongs to a score: 1002 starts at 1 although 1001 was set to 0.5.
  expect(getStoreValue(getCurrentScoreMeta)?.tempo).toBe(1);

  app.goBack();
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  expect(getStoreValue(getCurrentScore)).toMatchObject({ id: 1001, title: 'Moonlight Walk' });
  // The settings of the first score come back, but playback doesn't resume by itself.
  expect(engine.getProps()).toMatchObject({
    playbackSpeed: 0.5,
    scrollMode: 1,
    isEnabledLoop: true,
    play: { status: false },
  });
  expect(getStoreValue(getIsFullScreen)).toBe(true);
  // The engine has loaded three times by now, but returning to 1001 doesn't count as another read
  // or another opening.
  expect(getReadCount()).toBe(2);
  expect(getStoreValue(getOpenScoreCount)).toBe(2);
});

test('a score’s favorite state and comment count are right even if another score opened during the requests', async () => {
  await signIn(5);
  const app = openApp();
  app.push({ id: 1001 });
  await waitFor(() => expect(getStoreValue(getCurrentScore)).toMatchObject({ commentsCount: 50 }));
  // The service refuses the favorite, so the heart has to be reset later, when another score is
  // the current one.
  await callTestControl('next', { path: '/v2/collection/favorites', status: 403 });
  const responses = ['/collection/favorites', '/score/comment'].map(holdResponse);
  resetComments(1001);
  void store.dispatch(addIntoFavorites({ id: 1001 }));
  void store.dispatch(replyComment('Late'));
  app.push({ id: 1002 });
  // Both responses arrive while 1002 is on top. Code that changed the current score instead of
  // 1001 would update the wrong record.
  for (const { release } of responses) await act(release);
  app.goBack();
  // The refused favorite is undone, and the reply raises the count from 50 to 51.
  expect(getStoreValue(getCurrentScore)).toMatchObject({ id: 1001, isFavorite: false, commentsCount: 51 });
});

test('an author stays followed if a list opens the score with an older record, until the service says otherwise', async () => {
  await signIn(5);
  const app = openApp();
  app.push({ id: 1001 });
  const followButton = await screen.findByRole('button', { name: 'Follow' });
  // Taken before the click, so this record still says that the author isn't followed.
  const olderRecord = getStoreValue(getCurrentScore)!;
  await userEvent.click(followButton);
  await waitFor(() => expect(getReportedTitles()).toContain('Follow User'));
  app.goBack();

  const user_id = olderRecord.authorId!;
  // Unfollows directly at the service, behind the app's back. From here on, the app and the
  // service disagree.
  await send('DELETE /user/follower/subscribe', { user_id }, await createAccessToken(5));
  // Holding the response separates two states: first the button follows what the app remembers,
  // then what the service answers.
  const { release } = holdResponse('/score/info');
  app.push(olderRecord);
  await screen.findByRole('button', { name: 'Unfollow' });
  await act(release);
  await screen.findByRole('button', { name: 'Follow' });
});

test.each([
  ['full', 1009, false],
  ['empty', 1007, true],
])('a heart that was changed to %s stays so if a list opens the score with an older record', async (_, id, wasFull) => {
  await signIn(1);
  const app = openApp();
  app.push({ id });
  const getHeart = (pressed: boolean) => screen.findByRole('button', { name: 'Favorite', pressed });
  await waitFor(() => expect(getStoreValue(getCurrentScore)?.isFavorite).toBe(wasFull));
  // A copy, so that a later change to the current score can't reach the older record.
  const olderRecord = { ...getStoreValue(getCurrentScore)! };
  await userEvent.click(await getHeart(wasFull));
  // Waits until the change has arrived in the favorites, because going back earlier would test an
  // unfinished request.
  await waitFor(() => expect(favoritesThunks.isInFavorites(olderRecord)).toBe(!wasFull));
  app.goBack();

  const { release } = holdResponse('/score/info');
  app.push(olderRecord);
  await getHeart(!wasFull);
  await act(release);
  // Unlike in the test above, the service knows about the change, so its answer must leave the
  // heart as it is.
  await getHeart(!wasFull);
});

test('a rating sheet that is still waiting to open is canceled when the user leaves the score', () => {
  const app = openApp();
  app.push({ id: 1001 });
  appEventsEmitter.emit('presentScoreRate', { id: 1001 }, 'playback');
  app.goBack();
  const openSheet = vi.fn();
  // This listener is added after the score has closed, so it would only be called if the earlier
  // event were still waiting for delivery.
  onTestFinished(appEventsEmitter.on('presentScoreRate', openSheet));
  expect(openSheet).not.toHaveBeenCalled();
});

test('a score returns to its last page and playback position, but starts at the beginning when it’s opened again', async () => {
  // Reads the start position from the configuration that the engine receives with the file: the
  // first bar in view and the second of playback.
  const getPosition = () => {
    const { configuration } = engine.getProps().source as { configuration: Record<string, unknown> };
    return [configuration['firstBarIndex'], configuration['playbackSecond']];
  };
  const app = openApp();
  async function open() {
    app.push({ id: 1001 });
    await engine.waitForFile(/1001-/);
    // A fresh opening has no bar yet, which differs from bar 0, the value after a load at the
    // beginning.
    expect(getPosition()).toEqual([undefined, 0]);
    engine.emitLoaded();
  }
  async function visitOtherScore() {
    app.push({ id: 1002 });
    await engine.waitForFile(/1002-/);
    app.goBack();
    await engine.waitForFile(/1001-/);
  }
  await open();
  engine.emitPage(3);
  act(() => sound.positionListeners.emit(12));
  // The second visit begins while the score is still loading.
  for (const _ of [1, 2]) {
    await visitOtherScore();
    expect(getPosition()).toEqual([20, 12]);
  }
  engine.emitLoaded(3);
  // The load at page 3 restores the position and isn't a page turn of the user, so only the first
  // move was reported.
  expect(getReportedTitles().filter((title) => title.startsWith('Score Page'))).toEqual(['Score Page Next']);

  app.goBack();
  await open();
  await visitOtherScore();
  // Closing the score dropped the old position. After the new load, leaving and returning gives
  // bar 0 and second 0.
  expect(getPosition()).toEqual([0, 0]);
});

test('the start and the end of playback are reported once, even if the user leaves or opens the score again', async () => {
  const app = openApp();
  // The second round opens the same score through a link while the first is still playing, which
  // must end the first playback.
  for (const isDeepLink of [false, true]) {
    app.push({ id: 1001 }, isDeepLink);
    await waitFor(() => expect(screen.getAllByTestId('Score back')).toHaveLength(1));
    await engine.waitForFile(/1001-/);
    engine.emitLoaded();
    act(() => void store.dispatch(setIsPlaying(true)));
  }
  app.goBack();
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  act(() => void store.dispatch(setIsPlaying(true)));
  app.goBack();
  const playback = ['Score Play Start', 'Score Play End'];
  // The first pair ends when the link opens the score again, the second when that screen closes.
  // The last pair belongs to the screen below, which is loaded and played once more before it
  // closes too.
  expect(getReportedTitles().filter((title) => [...playback, 'Score Close'].includes(title))).toEqual([
    ...playback,
    ...playback,
    'Score Close',
    ...playback,
    'Score Close',
  ]);
});

test('opening practice mode pauses a playing score', async () => {
  openApp().push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  act(() => void store.dispatch(setIsPlaying(true)));
  await userEvent.click(await screen.findByRole('button', { name: 'Practice Mode' }));
  expect(engine.getProps()).toMatchObject({ play: { status: false } });
});

test('a playing score pauses when the app goes to the background', async () => {
  // Runs even if an assertion fails, so the background state doesn't reach the next test.
  onTestFinished(() => act(() => setAppState(null)));
  openApp().push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  act(() => void store.dispatch(setIsPlaying(true)));
  act(() => setAppState('background'));
  expect(engine.getProps()).toMatchObject({ play: { status: false } });
});

test('a score only counts as read and recently viewed once it has loaded', async () => {
  onTestFinished(() => act(() => setAppState(null)));
  const app = openApp();
  app.push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  app.goBack();
  // The engine had the file, but the score was closed before the load was emitted, so neither list
  // may mention it.
  expect([getReadCount(), getStoreValue(getRecentlyScores)]).toEqual([0, []]);

  app.push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  // Leaves the app and returns during loading. This must not lead to a second read once the load
  // arrives.
  for (const state of ['background', 'active'] as const) act(() => setAppState(state));
  engine.emitLoaded();
  app.goBack();
  expect(getReadCount()).toBe(1);
  expect(getStoreValue(getRecentlyScores)).toMatchObject([{ id: 1001 }]);
  expect(getStoreValue(getCurrentScore)).toBeNull();
});

test.each([
  ['opening a link to a PDF reports it as read', { id: 1003, isPdf: true }, 'Score: read'],
  ['opening a link to a score without settings reports an error', { id: 1002 }, 'Score: reading error'],
])('%s', (_, score, title) => {
  const app = openApp();
  app.push(score, true);
  // Sets the flag directly instead of emitting a load, so the report has to follow from the store
  // alone.
  act(() => void store.dispatch(setIsSuccessLoading(true)));
  expect(getReportedTitles()).toContain(title);
  app.unmount();
});

test.each([
  ['a cached file is deleted', { id: 1001 }, 'Cancel', guestCacheFolder, 0],
  ['a saved file is kept if the user cancels', { id: 1001, isOffline: true }, 'Cancel', documentsFolder, 1],
  ['a saved file is deleted if the user agrees', { id: 1001, isOffline: true }, 'Delete', documentsFolder, 0],
  ['a saved file that a link has opened offline is kept, too', { id: 1001 }, 'Cancel', documentsFolder, 1],
  ['a newly chosen file is deleted', { id: 1001, isOffline: true, isDeviceFile: true }, 'Cancel', documentsFolder, 0],
])('if a file can’t be read, the score closes and %s', async (_, score, buttonName, folder, fileCount) => {
  // The first and the fourth case open the same score. Dropping the info request makes the fourth
  // one offline, so it opens the saved file instead of a cached one.
  if (folder === documentsFolder) await callTestControl('next', { path: '/v2/score/info', drop: 'before' });
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  // A newly chosen file isn't in the songbook yet, which is why its file is deleted even though
  // the user cancels.
  if (!('isDeviceFile' in score)) songbookService.addIntoSongBook(score);
  const app = openApp();
  app.push(score);
  await engine.waitForFile(/1001-/);
  // A negative status tells the screen that the file couldn't be read, while a successful load has
  // status 0.
  engine.emit('onLoaded', { status: -1 });
  await screen.findByRole('alertdialog', { name: 'Failed open score' });
  await userEvent.click(screen.getByRole('button', { name: buttonName }));
  await waitFor(() => expect(app.getRouteName()).toBe(Screen.browse));
  // The screen closes before the deletion has to be finished, so the folder is checked repeatedly.
  await waitFor(async () =>
    expect((await listFiles(folder)).filter((name) => name.startsWith('1001'))).toHaveLength(fileCount),
  );
});

test('scores that links have opened offline get their records when the network is back, even below another score', async () => {
  await callTestControl('next', { path: '/v2/score/info', status: 503, times: 2 });
  setConnected(false);
  const app = openApp();
  for (const id of [1001, 1007]) {
    // With the file already in the cache, the score can open without a network. Only its record is
    // missing, and without it there is no "Save" button.
    await putFile(`${guestCacheFolder}/${id}-1.vlpz`, 'notes');
    app.push({ id });
    await engine.waitForFile(new RegExp(`${id}-`));
    expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  }
  act(() => void setConnected(true));
  await screen.findByRole('button', { name: 'Save' });
  // The first check covered the score on top. Going back shows that the one below has received its
  // record as well.
  app.goBack();
  await screen.findByRole('button', { name: 'Save' });
});

test('after a sign-in, a score below another one also shows the user’s own heart', async () => {
  const app = openApp();
  app.push({ id: 1007 });
  await screen.findByRole('button', { name: 'Favorite', pressed: false });
  app.push({ id: 1002 });
  // The sign-in happens while 1007 is covered, so its heart has to be updated although the screen
  // isn't on top.
  await act(() => signIn(1));
  app.goBack();
  await screen.findByRole('button', { name: 'Favorite', pressed: true });
});

test('a file from the device shows the title stored in the file, and can be removed from the songbook', async () => {
  await putFile(`${documentsFolder}/7.vlpz`, 'notes');
  openApp().push({ id: 7, isOffline: true, isDeviceFile: true });
  await engine.waitForFile(/7\.vlpz/);
  engine.emitLoaded();
  await screen.findByRole('button', { name: 'Save', pressed: true });
  // These controls need a score that the service knows, so a file from the device must not offer
  // them.
  expect(['Rate', 'Comments', 'view all'].filter((text) => screen.queryByText(text))).toEqual([]);
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await userEvent.click(
    within(await screen.findByRole('alertdialog', { name: /"Song"/ })).getByRole('button', { name: 'Submit' }),
  );
  await waitFor(async () => expect(await listFiles(documentsFolder)).not.toContain('7.vlpz'));
});

test('a file from the device that contains no title is shown under its file name, even in the songbook', async () => {
  await putFile(`${documentsFolder}/7.vlpz`, 'notes');
  openApp().push({ id: 7, title: 'Serenade', isOffline: true, isDeviceFile: true });
  await engine.waitForFile(/7\.vlpz/);
  // The file loads correctly but has an empty title, so the title passed at opening has to remain
  // instead of being overwritten.
  engine.emit('onLoaded', { status: 0, meta: { title: '', fileName: '7.vlpz' } });
  expect(await screen.findAllByText('Serenade')).not.toHaveLength(0);
  // The songbook entry is checked separately, because the empty title could replace the stored one
  // even if the screen is right.
  await waitFor(() => expect(getStoreValue(getSavedScore({ id: 7 }))).toMatchObject({ title: 'Serenade' }));
});

test('the back button works even if the engine never responds, and a double tap only goes back once', async () => {
  // A promise that never settles: a back action that waited for the engine to stop would hang
  // here.
  vi.spyOn(rzn.sdk, 'stop').mockReturnValue(new Promise(() => {}));
  const app = openApp();
  app.push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  app.push({ id: 1002 });
  // More than one score screen may be rendered, and the last button belongs to the one on top.
  await userEvent.dblClick((await screen.findAllByTestId('Score back')).at(-1)!);
  await waitFor(() => expect(getStoreValue(getCurrentScore)).toMatchObject({ id: 1001 }));
  // A second step back would have left 1001 as well and ended on another route.
  expect(app.getRouteName()).toBe('ScoreMain');
});

test('the phone’s back button and a button for screen readers leave full screen, but not the score', async () => {
  // Marks both introductions as seen, so that neither opens over the controls used below.
  store.dispatch(setOnboarded(true));
  store.dispatch(setPracticeModeTooltipShown(true));
  openApp().push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  const pressLeaveButton = () => userEvent.click(screen.getByRole('button', { name: 'Leave full screen' }));
  // Escape plays the part of the phone's back button. Each round enters full screen again, so both
  // ways out start from the same state.
  for (const leaveFullScreen of [() => userEvent.keyboard('{Escape}'), pressLeaveButton]) {
    await userEvent.click(await screen.findByLabelText('Full screen'));
    expect(getStoreValue(getIsFullScreen)).toBe(true);
    await leaveFullScreen();
    expect(getStoreValue(getIsFullScreen)).toBe(false);
  }
});

test('the practice mode tip closes when another screen opens, and reappears after going back', async () => {
  // Only the onboarding is marked as seen, so the practice mode tip is still due.
  store.dispatch(setOnboarded(true));
  const app = openApp();
  app.push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  engine.emitLoaded();
  const findTip = () => screen.findByRole('dialog', { name: 'Practice mode' });
  const tip = await findTip();
  act(() => NavigationService.navigate(Screen.comments));
  // Checks the element itself, because a tip that is only hidden would still be connected to the
  // document.
  await waitFor(() => expect(tip.isConnected).toBe(false));
  app.goBack();
  await findTip();
});

test('a failed PDF export shows an error', async () => {
  openApp().push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  // The path is empty because the export failed, so the screen has to go by the success flag.
  engine.emit('onExportPdf', { success: false, path: '' });
  expect((await screen.findByRole('alertdialog', { name: 'Error' })).textContent).toContain('Download failed');
});

test('a PDF that is only ready after a sign-out is deleted instead of saved', async () => {
  await signIn(1);
  openApp().push({ id: 1001 });
  await engine.waitForFile(/1001-/);
  await putFile('/device/caches/Song.pdf', 'pages');
  // Keeps the handler from before the sign-out, as an export that started earlier would do.
  const onExportPdf = engine.getProps().onExportPdf!;
  const exportEvent = { nativeEvent: { success: true, path: '/device/caches/Song.pdf' } };
  const countSaveCalls = () => getDeviceCalls().filter(({ api }) => api === 'SaveDocumentModule.saveDocuments').length;
  onExportPdf(exportEvent);
  // Shows that a signed-in user's export does reach the save dialog, so the unchanged count at the
  // end has a meaning.
  await waitFor(() => expect(countSaveCalls()).toBe(1));
  act(() => store.dispatch(switchUser()));
  // Writes the file again, so that the empty folder below proves that this second export was
  // deleted.
  await putFile('/device/caches/Song.pdf', 'pages');
  onExportPdf(exportEvent);
  await waitFor(async () => expect(await listFiles('/device/caches')).toEqual([]));
  expect(countSaveCalls()).toBe(1);
});
