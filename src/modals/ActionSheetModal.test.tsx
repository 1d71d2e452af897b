/*
 * Tests the action sheet as a user sees it, by rendering it in the app and pressing its buttons.
 * Each test starts from a reset app with a closed sheet, then dispatches an action that sets the
 * content and opens it. The results are checked on screen, in the store and in the request log of
 * a test service, which can also be told to fail the next request. The score tests close and
 * reopen the sheet, because typed comments and loaded uploads have to outlast that.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import {
  changeActionSheetModalItems,
  changeActionSheetModalRate,
  changeActionSheetModalScore,
  changeActionSheetModalStatus,
  getActionSheetModalStatus,
  openActionSheet,
} from '@/legacy/settings';
import { getUserScores } from '@/legacy/userScores';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { renderInApp } from '@/modules/render.test.setup';
import { getReportedTitles, signIn, resetApp } from '@/modules/startedApp.test.setup';
import type { VLScore } from '@/records/VLScore';
import { type Action, getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../service/testClient';
import { fillField } from '../../tools/fillField';
import { ActionSheetModal } from './ActionSheetModal';

const user = userEvent.setup();
/**
 * Waits for the button to appear, so it can directly follow a step that triggers a request. The
 * name has to match in full.
 */
const pressButton = async (name: string) => user.click(await screen.findByRole('button', { name }));

/**
 * The store changes outside React's own events. `act` applies the resulting render, so that the
 * next line can query the sheet without waiting.
 */
const showSheet = (contentAction: Action) => act(() => openActionSheet(contentAction));
const hideSheet = () => act(() => void store.dispatch(changeActionSheetModalStatus(false)));
/**
 * Reads the status from the store instead of the page, so the result doesn't depend on how the
 * sheet is hidden.
 */
const isShown = () => getStoreValue(getActionSheetModalStatus);

beforeEach(async () => {
  await resetApp();
  // Comes before the rendering, so that the sheet starts closed and each test opens it itself.
  hideSheet();
  renderInApp(<ActionSheetModal />);
});

describe('a list', () => {
  test('starts with its title and description, and stays open after sending the typed text', async () => {
    const send = vi.fn();
    // The position decides the role: the first text is the title and the second the description. A
    // third text isn't shown, and the null entry is tolerated. An item with `input` adds a text
    // field, whose content is passed to `onPress`.
    showSheet(
      changeActionSheetModalItems([
        'What email',
        'Only for the answer',
        'Third text',
        null,
        { input: true, text: 'Send', onPress: send },
      ]),
    );
    expect(screen.getByRole('heading', { name: 'What email' })).toBeTruthy();
    expect(screen.getByText('Only for the answer')).toBeTruthy();
    expect(screen.queryByText('Third text')).toBeNull();
    await fillField(screen.getByRole('textbox', { name: 'Email address' }), 'Anna@Example');
    await pressButton('Send');
    expect(send.mock.calls).toEqual([['Anna@Example']]);
    expect(isShown()).toBe(true);
  });

  // Every kind appears in two directions, so three kinds give six options and one gives two.
  // Undefined kinds stand for the full choice of eight. The last column is the option that is
  // selected at first, or undefined if none is.
  test.each([
    ['favorites', undefined, 8, 'By date added (new first)'],
    ['my', ['date_created', 'date_updated', 'views'], 6, 'By date updated (old first)'],
    ['songBook', ['title'], 2, undefined],
  ] as const)(
    'offers the sort options of "%s" and closes after a choice',
    async (listName, kinds, count, selectedOption) => {
      await signIn(1);
      const onSelect = vi.fn();
      act(() => store.dispatch(actionSheetThunks.showScoreSortPopup(onSelect, listName, kinds && [...kinds])));
      expect(screen.getByRole('dialog', { name: 'Sort by' })).toBeTruthy();
      expect(screen.getAllByRole('radio')).toHaveLength(count);
      expect(screen.queryByRole('radio', { checked: true })?.textContent).toBe(selectedOption);
      await user.click(screen.getAllByRole('radio')[1]!);
      // The second option is the descending order of the first kind, which is "title" if no kinds
      // are given.
      expect(onSelect.mock.calls).toEqual([[kinds?.[0] ?? 'title', 'desc']]);
      expect(isShown()).toBe(false);
    },
  );
});

describe('a score', () => {
  // Has just enough fields to be displayed, which is why it needs a cast to `VLScore`. Tests that
  // need an author, song or artist add them.
  const score = {
    id: 1009,
    title: 'Sketch',
    hits: 1234,
    rating: 4,
    ratingCount: 0,
    privacy: 0,
    instrumentations: [],
    instruments: [],
    genres: [{ name: 'rock' }],
  };
  const record = score as unknown as VLScore;
  const getCommentField = () => screen.getByRole<HTMLTextAreaElement>('textbox');
  const enterText = (text: string) => fillField(getCommentField(), text);
  // Affects a single request, so it has to be called right before the step that should fail.
  const failNextRating = () => callTestControl('next', { path: '/v2/rating/score', status: 500 });
  // Returns pairs of rating and response status in the order of the requests, including failed
  // ones. Ratings are text, because they come from the submitted form.
  const getRatings = async () =>
    (await getLoggedRequests('/v2/rating/score')).map(({ form, status }) => [form['rating'], status]);

  test('shows its known details, and "-" or nothing for missing ones', async () => {
    showSheet(changeActionSheetModalScore(record));
    // The raw values are formatted: 1234 hits become "1.2K", and the genre "rock" gets a capital
    // letter.
    for (const text of ['1.2K', 'Genre', 'Rock']) expect(await screen.findByText(text)).toBeTruthy();
    expect(screen.getAllByText('-')).toHaveLength(3);
    for (const text of ['Pages', 'Part names', 'This score is based on', 'Description'])
      expect(screen.queryByText(text)).toBeNull();
  });

  test('preloads its author’s uploads, but not again for another score by the same author', async () => {
    // The sheet is closed at once, and the second score has another id, so only the shared author
    // can prevent a second request.
    showSheet(changeActionSheetModalScore({ ...score, authorId: 2 } as unknown as VLScore));
    hideSheet();
    showSheet(changeActionSheetModalScore({ ...score, id: 1010, authorId: 2 } as unknown as VLScore));
    // The uploads must have arrived before the requests are counted. Otherwise, the count could be
    // checked too early.
    await waitFor(() => expect(getStoreValue(getUserScores(2)).items).not.toEqual([]));
    expect(await getLoggedRequests('/v2/collection/uploaded')).toHaveLength(1);
  });

  test.each([
    ['author', 'Ben', 'ProfileMain', { userId: 2, userName: 'Ben' }],
    ['song', 'Nocturne', 'SongSheetmusic', { compositionId: 3 }],
    ['artist', 'Clara', 'Artist', { artistId: 4 }],
  ])('opens the screen of its %s, and closes the sheet', async (_, text, screenName, params) => {
    const navigate = vi.spyOn(NavigationService, 'navigate');
    // The song's name is in lower case here but is expected as "Nocturne" on screen. Its id is
    // passed on as `compositionId`.
    const links = { authorId: 2, authorName: 'Ben', songId: 3, songName: 'nocturne', artistId: 4, artistName: 'Clara' };
    showSheet(changeActionSheetModalScore({ ...record, ...links }));
    await user.click(await screen.findByText(text));
    expect([isShown(), navigate.mock.lastCall]).toEqual([false, [screenName, params]]);
  });

  test('requires a comment for a low rating, and keeps the text if the request fails', async () => {
    await signIn(1);
    showSheet(changeActionSheetModalScore(record));
    await pressButton('2');
    // A rating of 2 isn't sent yet, because it first needs a comment.
    expect(await getRatings()).toEqual([]);
    // This text has 14 characters, which is too short. The one with a fourth dot has 15 and is
    // accepted.
    await enterText('Wrong notes...');
    // Accepts both ways to disable a button, the native attribute and the ARIA one.
    expect(screen.getByRole('button', { name: 'Save rating' }).matches(':disabled, [aria-disabled=true]')).toBe(true);
    await enterText('Wrong notes....');
    await failNextRating();
    await pressButton('Save rating');
    expect(await screen.findByText('Please try again later')).toBeTruthy();
    await pressButton('Ok');
    expect(getCommentField().value).toBe('Wrong notes....');
    expect(getReportedTitles()).not.toContain('Score: rating publish success');

    hideSheet();
    // Only the id differs, which shows that unsent comments are kept per score and not per sheet.
    showSheet(changeActionSheetModalScore({ ...record, id: 1010 }));
    await pressButton('1');
    expect(getCommentField().value, 'the comment on another score must not appear here').toBe('');
    hideSheet();
    showSheet(changeActionSheetModalScore(record));
    // Chooses 1 instead of the earlier 2, so that the log distinguishes the second attempt from
    // the failed one.
    await pressButton('1');
    expect(getCommentField().value).toBe('Wrong notes....');
    await pressButton('Save rating');
    expect(await screen.findByText('Thanks! Comment posted.')).toBeTruthy();
    expect(await getRatings()).toEqual([
      ['2', 500],
      ['1', 200],
    ]);
    // The field disappears once the comment has been posted, unlike after the failed request, when
    // it kept its text.
    expect(screen.queryByRole('textbox')).toBeNull();
  });

  test('sends a high rating at once and again with the comment, but a low one only with the comment', async () => {
    await signIn(1);
    showSheet(changeActionSheetModalScore(record));
    await pressButton('4');
    expect(await screen.findByText(/your rating has been saved/)).toBeTruthy();
    await enterText('Lovely');
    await pressButton('Post a comment');
    expect(await screen.findByText('Thanks! Comment posted.')).toBeTruthy();
    // The 5 is sent immediately, but the 2 waits for its comment. That makes four requests: 4
    // alone, 4 with "Lovely", 5 alone, and 2 with its comment.
    await pressButton('5');
    await pressButton('2');
    await enterText('On second thoughts');
    await pressButton('Post a comment');
    await waitFor(async () =>
      expect(await getRatings()).toEqual([
        ['4', 200],
        ['4', 200],
        ['5', 200],
        ['2', 200],
      ]),
    );
  });

  test('sends a guest’s rating after the sign-in', async () => {
    showSheet(changeActionSheetModalRate(record, 'library'));
    await pressButton('5');
    // A guest's rating closes the sheet and opens the sign-in instead of sending a request.
    expect([isShown(), getStoreValue(authStoreChunk.props.getIsVisible)]).toEqual([false, true]);
    await signIn(1);
    // The rating was kept as an action in the auth chunk. The test runs it itself after signing
    // in, and fails here if none was stored.
    act(() => getStoreValue(authStoreChunk.props.getModalAction)!());
    await waitFor(async () => expect(await getRatings()).toEqual([['5', 200]]));
  });
});
