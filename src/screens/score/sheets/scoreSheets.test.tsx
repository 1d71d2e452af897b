/*
 * Drives the sheets of the score screen as a user would, by role and name, and checks the store,
 * the calls to the engine and the reported events. Before each test the app is reset and a score
 * with three parts is loaded. openSheet then renders one sheet in a small navigator, opens it
 * through its app event and clears the reports, so that a test sees just what its own actions
 * caused.
 */
import type { ComponentType } from 'react';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeSoundfontId, getSoundfontEnabledStatus } from '@/legacy/HQSoundFont';
import { getActivityScoreCount } from '@/legacy/profile';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { rzn } from '@/modules/score/rzn';
import { getCurrentScoreMetaOrDefault, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { putFile, reportEvent, getReportedTitles, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { DescriptionScoreSheet } from './DescriptionScoreSheet';
import { DownloadScoreSheet } from './DownloadScoreSheet';
import { GeneralSettingsSheet } from './GeneralSettingsSheet';
import { MetronomeSettingsSheet } from './MetronomeSettingsSheet';
import { MixerSettingsSheet } from './MixerSettingsSheet';
import { NoteSizeSheet } from './NoteSizeSheet';

const { loadMeta, setCurrentScore, setCurrentNoteSize } = scoreStoreChunk.actions;
const getMeta = () => getStoreValue(getCurrentScoreMetaOrDefault);
/**
 * Collects the value field of the reports in call order. Reports without one yield an empty array,
 * which flatMap drops.
 */
const getReportedValues = () =>
  reportEvent.mock.calls.flatMap(([, fields]) => (fields as { value?: unknown } | undefined)?.value ?? []);

/**
 * The indexes become the IDs: Flute is 0, Cello 1 and Piano 2. The ID lists expected below depend
 * on this order.
 */
const trio = ['Flute', 'Cello', 'Piano'].map((partName, id) => ({ id, partName, volume: 80 }));
const score = { id: 1001, title: 'Trio', songId: 7, songName: 'old tune', artistId: 8, artistName: 'Anon' };

beforeEach(async () => {
  // The reset has to come first, as it would otherwise undo the loaded score. The meta is filed
  // under the score's ID, so it must match the current score.
  await resetApp();
  store.dispatch(setCurrentScore(score));
  store.dispatch(loadMeta({ scoreId: score.id, meta: { parts: trio, transpose: 'C, a', originalTranspose: 'C, a' } }));
});

/** Renders a sheet in the score screen, and opens it. */
async function openSheet(Sheet: ComponentType, eventName: Parameters<typeof appEventsEmitter.on>[0]) {
  // The empty artist screen is the bottom route. Tests also navigate to it to cover the sheet.
  renderScreens([
    { name: Screen.artist, component: () => null },
    { name: Screen.score, component: Sheet },
  ]);
  // The score screen has to be mounted before the event is emitted, or no sheet would be there to
  // react to it.
  act(() => NavigationService.navigate(Screen.score));
  act(() => (appEventsEmitter.emit as (name: typeof eventName) => void)(eventName));
  await screen.findByTestId('device-sheet');
  // Forgets the reports made while opening, such as the one the download sheet sends when it is
  // shown.
  reportEvent.mockClear();
}
const pressButton = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
/**
 * Limits a search to one part's row, since the buttons of all rows share their names.
 */
const getPart = (name: string) => within(screen.getByRole('group', { name }));

/**
 * Keeps the mouse button down until the confirmation dialog appears and releases it only then. An
 * early release would end the press before it counts as a long one.
 */
async function longPress(button: HTMLElement) {
  const user = userEvent.setup();
  await user.pointer({ keys: '[MouseLeft>]', target: button });
  await screen.findByRole('alertdialog');
  await user.pointer({ keys: '[/MouseLeft]' });
}

test('the mixer can show or solo a part, and a long press shows all parts or only one', async () => {
  await openSheet(MixerSettingsSheet, 'presentScoreMixer');
  // The loaded meta names no visible parts, so the button of Cello offers to show it.
  await userEvent.click(getPart('Cello').getByRole('button', { name: 'Show' }));
  await userEvent.click(getPart('Piano').getByRole('button', { name: 'Solo' }));
  expect(getMeta()).toMatchObject({ visiblePartIds: [1], soloPartIds: [2] });
  expect(screen.getAllByRole('button', { pressed: true })).toEqual([
    getPart('Piano').getByRole('button', { name: 'Solo' }),
  ]);
  // One press on the eye gives two reports and one on Solo gives three, in this order.
  expect(getReportedTitles()).toEqual([
    'Temp Score Mixer Tab Visibility On Click',
    'Temp Score Mixer Tab Visibility On',
    'Temp Score Mixer Tab Solo On Click',
    'Temp Score Mixer Tab Solo On',
    'Mixer: change solo',
  ]);

  // Cello is now the one visible part, so a long press offers to show them all. Once all are
  // visible, the same long press offers the opposite, to show Cello alone.
  await longPress(getPart('Cello').getByRole('button', { name: 'Hide' }));
  expect(screen.getByRole('alertdialog').textContent).toContain('Enable visibility of all parts?');
  await pressButton('Submit');
  expect(getMeta().visiblePartIds).toEqual([0, 1, 2]);

  await longPress(getPart('Cello').getByRole('button', { name: 'Hide' }));
  expect(screen.getByRole('alertdialog').textContent).toContain('Enable visibility only this part?');
  await pressButton('Submit');
  expect(getMeta().visiblePartIds).toEqual([1]);
});

test('the volume of a part is only stored once the engine has accepted it', async () => {
  await openSheet(MixerSettingsSheet, 'presentScoreMixer');
  // The promise stays pending until the test resolves it, which leaves time to look at the store
  // between the request and the engine's answer.
  let resolveResult = () => {};
  const result = new Promise<void>((resolve) => (resolveResult = resolve));
  const setPartVolume = vi.spyOn(rzn.sdk, 'setPartVolume').mockReturnValueOnce(result);
  const slider = getPart('Flute').getByRole('slider');
  fireEvent.input(slider, { target: { value: 0.85 } });
  // The engine gets the part's ID and the volume as a fraction.
  expect(setPartVolume).toHaveBeenCalledWith(0, 0.85);
  expect(getMeta().parts[0]?.volume).toBe(80);
  await act(async () => resolveResult());
  expect(getMeta().parts[0]?.volume).toBe(0.85);
  expect(slider.getAttribute('aria-valuetext')).toBe('85%');

  // After a refusal the store keeps the last accepted volume, 0.85, although the attempt at 0.9
  // has been reported as 90.
  setPartVolume.mockRejectedValueOnce(new Error('No such part'));
  fireEvent.input(slider, { target: { value: 0.9 } });
  expect(getReportedValues()).toEqual([85, 90]);
  expect(getMeta().parts[0]?.volume).toBe(0.85);
});

test('the mixer reopens after another screen has covered it, unless the user had closed it', async () => {
  await openSheet(MixerSettingsSheet, 'presentScoreMixer');
  act(() => NavigationService.navigate(Screen.artist));
  await waitFor(() => expect(screen.queryByTestId('device-sheet')).toBeNull());
  // The sheet was closed by the navigation, not by the user, so going back brings it up again
  // without another event.
  act(() => void NavigationService.goBack());
  await screen.findByText('Flute');

  // Escape stands for the user closing the sheet. The same trip to the artist screen must then
  // leave it closed.
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByTestId('device-sheet')).toBeNull());
  act(() => NavigationService.navigate(Screen.artist));
  act(() => void NavigationService.goBack());
  expect(screen.queryByTestId('device-sheet')).toBeNull();
});

// The counterpart of the mixer test, for a sheet without shouldReopen.
test('the note size closes when a link opens another screen, and stays closed when the user returns', async () => {
  await openSheet(NoteSizeSheet, 'presentScoreZoomSettings');
  act(() => NavigationService.navigate(Screen.artist));
  await waitFor(() => expect(screen.queryByTestId('device-sheet')).toBeNull());
  act(() => void NavigationService.goBack());
  expect(screen.queryByTestId('device-sheet')).toBeNull();
});

test('the metronome sheet changes the count-in, the volume and the tempo', async () => {
  await openSheet(MetronomeSettingsSheet, 'presentScoreMetronomeSettings');
  expect(screen.getByRole('dialog', { name: 'Metronome' })).toBeTruthy();
  // Takes slider positions, which for the tempo lie 0.1 below the stored factor.
  const moveSlider = (name: string, value: number) =>
    fireEvent.input(screen.getByRole('slider', { name }), { target: { value } });
  await userEvent.click(screen.getByRole('switch', { name: 'Precount' }));
  moveSlider('Volume', 0.05);
  expect(screen.getByRole('slider', { name: 'Tempo' }).getAttribute('aria-valuetext')).toBe('100%');
  // Position 0.95 plus the offset of 0.1 makes a tempo of 1.05. It is compared with toBeCloseTo
  // because the sum is a floating-point number.
  moveSlider('Tempo', 0.95);
  expect(getMeta()).toMatchObject({ isCountdownEnabled: true, metronomeVolume: 0.05 });
  expect(getMeta().tempo).toBeCloseTo(1.05);
  // One value per control: the switch as text, then volume and tempo as percentages.
  expect(getReportedValues()).toEqual(['on', 5, 105]);
  expect(reportEvent).toHaveBeenCalledWith(
    'Score Tempo Set Click',
    expect.objectContaining({ 'params.str_value': ['1.1'], 'params.value': [105] }),
  );
});

test('the note size changes in steps of 1, within the engine’s limits', async () => {
  await openSheet(NoteSizeSheet, 'presentScoreZoomSettings');
  // The mocked engine accepts any size but reports none back, so the test has to set the current
  // size in the store itself.
  const setNoteSize = vi.spyOn(rzn.sdk, 'setNoteSize').mockResolvedValue(undefined);
  act(() => void store.dispatch(setCurrentNoteSize(59)));
  await pressButton('Enlarge');
  act(() => void store.dispatch(setCurrentNoteSize(60)));
  await pressButton('Enlarge');
  await pressButton('Reduce');
  await pressButton('Set Default Size');
  // Enlarge goes from 59 to 60, then makes no call at 60. Reduce asks for 59, and the reset for
  // the default of 12.
  expect(setNoteSize.mock.calls).toEqual([[60], [59], [12]]);
  // The requests alone don't change the store, which still holds the 60 dispatched above.
  expect(getMeta().noteSizeState.current).toBe(60);
  // All four presses count, including the one at the limit that never reached the engine.
  expect(getStoreValue(getActivityScoreCount)).toBe(4);
});

test('transposing sends the engine the total distance from the original key, up to an octave', async () => {
  await openSheet(GeneralSettingsSheet, 'presentScoreGeneralSettings');
  const setTranspose = vi.spyOn(rzn.sdk, 'setTranspose').mockResolvedValue(undefined);
  // The distance starts at 0, so this asks for -1 and moves both keys of "C, a" down by a
  // semitone.
  await pressButton('-1');
  expect(screen.getByText('C♭, a♭')).toBeTruthy();
  await pressButton('Default');
  // Puts the score a full octave up, so that the next press asks for 13. That total is reported,
  // but the engine never receives it.
  act(() => void store.dispatch(scoreStoreChunk.actions.setTranspose({ transpose: 'C, a', transposeDiff: 12 })));
  await pressButton('+1');
  expect(setTranspose.mock.calls).toEqual([[-1], [0]]);
  expect(getReportedValues()).toEqual([-1, 0, 13]);
});

test('the settings change the page layout and the landscape view, and show the piano keyboard', async () => {
  await openSheet(GeneralSettingsSheet, 'presentScoreGeneralSettings');
  for (const name of ['Vertical', 'Vertical', 'Single-Line'])
    await userEvent.click(screen.getByRole('radio', { name }));
  await userEvent.click(screen.getByRole('switch', { name: 'Display Keyboard' }));
  const { getIsVerticalScroll, getIsHorizontalInLandscape, getIsKeyboardVisible } = scoreStoreChunk.props;
  // Page layout, landscape view and keyboard, in the order of the presses above.
  expect([getIsVerticalScroll, getIsHorizontalInLandscape, getIsKeyboardVisible].map(getStoreValue)).toEqual([
    true,
    true,
    true,
  ]);
  expect(getReportedTitles()).toEqual([
    'Score Scrolling Vertical On Click',
    'Score Scrolling Vertical Off Click',
    'Temp Score Landscape View Single Click',
    'Toggle Piano Roll Click',
  ]);
});

// No soundfont has been installed after the reset, so the section shows the download cell with its
// size.
test('the settings show the size of the HQ sound before its download', async () => {
  await openSheet(GeneralSettingsSheet, 'presentScoreGeneralSettings');
  expect(screen.getByText('Requires additional 30 MB download')).toBeTruthy();
});

test('HQ sound can be turned off, and deleted after a confirmation', async () => {
  // Sets up an installed sound: a file at the expected path and an ID above 0, which makes the
  // section show the switch and the delete button.
  await putFile(hqSoundfontPath, 'sound');
  store.dispatch(changeSoundfontId(5));
  await openSheet(GeneralSettingsSheet, 'presentScoreGeneralSettings');
  await userEvent.click(screen.getByRole('switch', { name: 'Sound' }));
  expect(getStoreValue(getSoundfontEnabledStatus)).toBe(false);

  // The first round is cancelled and must leave the sound in place, so the switch is still there.
  await pressButton('Delete');
  await pressButton('Cancel');
  expect(screen.getByRole('switch', { name: 'Sound' })).toBeTruthy();
  await pressButton('Delete');
  // While the dialog is open, the sheet behind it has a "Delete" button too, so the search is
  // limited to the dialog.
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }));
  // The download button returns once the removal has cleared the ID.
  await screen.findByRole('button', { name: 'Downloads' });
  // Two clicks but one confirmation, as the cancelled round reports no more than its click.
  expect(getReportedTitles().filter((title) => title.includes('remove'))).toEqual([
    'ScreenSettingsMixerId: HQ-sound remove click',
    'ScreenSettingsMixerId: HQ-sound remove click',
    'ScreenSettingsMixerId: HQ-sound remove confirm',
  ]);
});

test('a PDF can’t be downloaded as MIDI', async () => {
  await openSheet(DownloadScoreSheet, 'presentScoreDownloadButtons');
  // Icon buttons have no text, so the label is tried first.
  const getButtonNames = () =>
    screen.getAllByRole('button').map((button) => button.getAttribute('aria-label') ?? button.textContent);
  expect(getButtonNames()).toEqual(['Close', 'PDF', 'MIDI', 'MP3']);
  act(() => void store.dispatch(setCurrentScore({ ...score, isPdf: true })));
  await waitFor(() => expect(getButtonNames()).toEqual(['Close', 'PDF', 'MP3']));
  // With no score the PDF button can still be pressed, but its handler returns before it reports
  // anything.
  act(() => void store.dispatch(setCurrentScore(null)));
  await pressButton('PDF');
  expect(reportEvent).not.toHaveBeenCalled();
});

test('the artist opens in a new screen above the score, and going back doesn’t reopen the description', async () => {
  await openSheet(DescriptionScoreSheet, 'presentScoreDescription');
  await userEvent.click(screen.getByRole('link', { name: 'Anon' }));
  // The link adds a second artist route on top instead of going back to the one at the bottom, so
  // the score stays underneath.
  expect(NavigationService.getState()?.routes).toMatchObject([
    { name: Screen.artist },
    { name: Screen.score },
    { name: Screen.artist, params: { artistId: 8 } },
  ]);
  await waitFor(() => expect(screen.queryByTestId('device-sheet')).toBeNull());
  // Going back uncovers the score screen, where the description must not open again by itself.
  act(() => void NavigationService.goBack());
  expect(screen.queryByTestId('device-sheet')).toBeNull();
});
