import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { getCommentsState } from '@/legacy/commentsState';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { loadMoreComments } from '@/modules/comments/commentThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { getReportedParams, signIn } from '@/modules/startedApp.test.setup';
import { switchUser, getStoreValue, store } from '@/store';
import { getLoggedRequestFields } from '../../../service/testClient';
import { openScreen, prepareResponse, press } from '../community.test.setup';
import CommentsScreen from './CommentsScreen';

const openComments = (scoreId = 1001) => openScreen('Comments', CommentsScreen, { scoreId });
const getField = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Add a comment' });

async function replyTo(text: string) {
  const comment = (await screen.findByText(text)).closest<HTMLElement>('[data-testid=comment]')!;
  await userEvent.click(within(comment).getByRole('button', { name: 'Reply' }));
}

test('two replies to a comment are shown, but three are collapsed', async () => {
  await openComments();
  await screen.findByText('Whoever is around. We had a bassoon once.');
  expect(screen.queryByText('88, and slower at the bridge.')).toBeNull();
  await press('3 replies');
  await screen.findByText('88, and slower at the bridge.');
  expect(screen.queryByRole('button', { name: /replies/ })).toBeNull();
});

test('a rejected reply returns to the field, and isn’t collapsed after it is sent again', async () => {
  await signIn(5);
  await openComments();
  await replyTo('What is the third part for?');
  await prepareResponse({ method: 'POST', path: '/v2/score/comment', status: 403 });
  await userEvent.keyboard(' A viola {Enter}');
  await waitFor(() => expect(getField().value).toBe(' A viola '));
  screen.getByText('Replying to Kwame Adisson');

  await press('Send');
  await screen.findByText('A viola');
  expect((await getLoggedRequestFields('POST /score/comment')).at(-1)).toMatchObject({
    body: 'A viola',
    parent_id: '10148',
  });
  expect(getField().value).toBe('');
  expect(screen.queryByText(/^Replying/)).toBeNull();
  expect(getReportedParams('Score Comment')).toMatchObject([
    { secondary_score_id: 1001, 'params.str_value': ['reply'] },
  ]);
});

test('the Send button shows that a comment is being sent, until the response has arrived', async () => {
  await signIn(5);
  await openComments();
  await prepareResponse({ method: 'POST', path: '/v2/score/comment', delay_ms: 300 });
  await userEvent.type(getField(), 'Slowly{Enter}');
  const sendButton = screen.getByRole('button', { name: 'Send', busy: true });
  await screen.findByText('Slowly');
  await waitFor(() => expect(sendButton.isConnected).toBe(false));
});

test('expanded threads and the draft are still there after a visit to another score’s comments', async () => {
  await signIn(5);
  await openComments();
  await press('3 replies');
  await userEvent.type(getField(), 'Half a thought');
  const countComments = () => screen.getAllByTestId('Comments')[0]!.querySelectorAll('[data-testid=comment]').length;
  const count = countComments();
  act(() => NavigationService.navigate(Screen.comments, { scoreId: 1002 }));
  await waitFor(async () => expect(await getLoggedRequestFields('GET /score/comment')).toHaveLength(2));
  act(() => void NavigationService.goBack());
  expect([countComments(), getField().value]).toEqual([count, 'Half a thought']);

  act(() => void NavigationService.goBack());
  act(() => NavigationService.navigate(Screen.comments, { scoreId: 1001 }));
  expect(getField().value).toBe('Half a thought');
});

test('all loaded pages are still there after the same score’s comments were open on top', async () => {
  await openComments();
  await screen.findByText('What is the third part for?');
  await act(() => store.dispatch(loadMoreComments(1001)));
  const countLoaded = () => Object.keys(getStoreValue(getCommentsState).comments.byIds).length;
  const count = countLoaded();
  act(() => NavigationService.navigate(Screen.profileMain, { userId: 2 }));
  act(() => NavigationService.navigate(Screen.comments, { scoreId: 1001 }));
  expect(screen.getAllByTestId('Comments')).toHaveLength(2);
  for (let i = 0; i < 2; i++) act(() => void NavigationService.goBack());
  expect(countLoaded()).toBe(count);
});

test('late responses to a comment and a like update the right screen, even if another score’s comments are open', async () => {
  await signIn(5);
  await openComments();
  await prepareResponse({ path: '/v2/content/like', status: 403 });
  const responses = ['/content/like', '/score/comment'].map(holdResponse);
  await press('Like, 24');
  await userEvent.type(getField(), 'Late{Enter}');
  act(() => NavigationService.navigate(Screen.comments, { scoreId: 1002 }));
  for (const { release } of responses) await act(release);
  act(() => void NavigationService.goBack());
  await screen.findByText('Late');
  await screen.findByRole('button', { name: 'Like, 24', pressed: false });
});

test('a guest who taps "Reply" and signs in gets the comment field with their earlier draft', async () => {
  await signIn(5);
  await openComments();
  await userEvent.type(getField(), 'At 92');
  act(() => store.dispatch(switchUser()));
  await replyTo('How fast do you take it?');
  expect(screen.queryByRole('textbox')).toBeNull();
  await act(() => signIn(5));
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  screen.getByText('Replying to Piotr Zielanka');
  expect(getField().ownerDocument.activeElement).toBe(getField());
  expect(getField().value).toBe('At 92');
});

test('if comments fail to load, the screen offers to try again instead of saying that there are none', async () => {
  await prepareResponse({ path: '/v2/score/comment', status: 500 });
  await openComments(1009);
  await press('Try again');
  await screen.findByText(/^No comments/);
});
