/*
 * Runs the songbook screen against the real store, from the list to the opened or deleted score.
 * showSongBook has to fill the store before it renders, because the screen takes its scores from
 * there. resetApp runs before each test, so that no scores or orders carry over.
 */
import { act, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { getActionSheetModalItems } from '@/legacy/settings';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { createOfflineScoreModel } from '@/modules/score/saved/offlineScore';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { getReportedTitles, setConnected, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import SongBookScreenFunc from './SongBookScreenFunc';

/**
 * Takes the place of the score screen and prints the id from the route, so that a test can tell
 * which score was opened.
 */
const Notes = () => `Notes of ${useAppRoute<{ score: { id: number } }>().score?.id}`;

beforeEach(resetApp);

function showSongBook(scores: { id: number; title: string; isOfficial?: boolean }[]) {
  store.dispatch(songbookStoreChunk.actions.setScores(scores.map(createOfflineScoreModel)));
  renderScreens([
    { name: Screen.songBook, component: SongBookScreenFunc },
    { name: Screen.score, component: Notes },
  ]);
}
const getRows = () => screen.queryAllByTestId('score-row').map(({ textContent }) => textContent);

test('saved scores can be sorted, searched and opened offline', async () => {
  showSongBook([
    { id: 1, title: 'b' },
    { id: 2, title: 'A (easy)' },
    { id: 3, title: 'Official', isOfficial: true },
  ]);
  expect(getRows()).toEqual(['b', 'A (easy)']);

  await userEvent.click(screen.getByRole('button', { name: 'Sort by' }));
  // The options are taken from the store and pressed directly, so the test doesn't depend on how
  // the popup is drawn.
  const sortOptions = getStoreValue(getActionSheetModalItems) as { text: string; onPress: () => void }[];
  act(() => sortOptions.find(({ text }) => text === 'By title A - Z')!.onPress());
  expect(getRows()).toEqual(['A (easy)', 'b']);

  // Checks that upper and lower case don't matter, and that the parenthesis is matched as plain
  // text and not as part of a pattern.
  await userEvent.type(screen.getByRole('textbox'), '(EASY');
  expect(screen.getByRole('heading', { name: 'In Songbook 1' })).toBeTruthy();
  setConnected(false);
  await userEvent.click(screen.getByText('A (easy)'));
  await screen.findByText('Notes of 2');
  expect(getReportedTitles()).toEqual(expect.arrayContaining(['SongBook: sort change', 'Score Click']));
});

test('a damaged score in the songbook can only be deleted', async () => {
  // The cast gets past the required id. The missing id is what makes the entry damaged for
  // openScore.
  showSongBook([{ title: 'Broken' } as { id: number; title: string }]);
  await userEvent.click(screen.getByText('Broken'));
  await userEvent.click(
    within(await screen.findByRole('alertdialog', { name: 'This file is corrupted' })).getByRole('button', {
      name: 'Delete',
    }),
  );
  // The deleted entry was the only one, so the hint for an empty songbook replaces the list.
  expect(await screen.findByText('Scores offline!')).toBeTruthy();
  expect(getRows()).toEqual([]);
});
