import { type ComponentProps } from 'react';
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { renderInApp } from '@/modules/render.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getReportedTitles, mockOpenScore, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { Rect } from '@/ui';
import { onboardingSteps } from './onboardingSteps';
import { ScoreOnboardingContainer } from './ScoreOnboardingContainer';

/** The real tooltip waits for animations, which don't run in this test. */
vi.mock('@/ui', async (importOriginal) => {
  const ui = await importOriginal<typeof import('@/ui')>();
  type Props = ComponentProps<typeof ui.Tooltip>;
  const Tooltip = ({ visible, ...content }: Props) => visible && <ui.TooltipContent {...content} />;
  return { ...ui, Tooltip };
});

const anchor = new Rect(0, 0, 0, 0);
const isOnboarded = () => getStoreValue(scoreStoreChunk.props.getOnboarded);

beforeEach(async () => {
  await resetApp();
  mockOpenScore({ id: 1001 });
  store.dispatch(navigationStoreChunk.actions.setScreens('ScoreMain'));
  store.dispatch(scoreStoreChunk.actions.setIsSuccessLoading(true));
});

const renderTips = () =>
  renderInApp(
    ([0, 1, 2, 3] as const).map((step) => <ScoreOnboardingContainer key={step} step={step} anchor={anchor} />),
  );

test('the four tips are shown one after another, and count as seen after the last one', async () => {
  renderTips();
  for (const [index, { title, button }] of onboardingSteps.entries()) {
    await screen.findByText(title);
    expect(screen.getByText(`${index + 1}/4`)).toBeTruthy();
    expect(isOnboarded()).toBe(false);
    await userEvent.click(screen.getByRole('button', { name: button }));
  }
  await waitFor(() => expect(isOnboarded()).toBe(true));
  expect(getReportedTitles().slice(-2)).toEqual(['Temp Onboarding Next Click', 'Temp Onboarding Exit Click']);
});

test('the close button ends the tips', async () => {
  renderTips();
  await userEvent.click(await screen.findByTestId('Close tooltip button'));
  expect(isOnboarded()).toBe(true);
  expect(screen.queryByText(/\/4$/)).toBeNull();
});

test('the tips wait until the sign-in modal is closed', () => {
  const { setIsVisible } = authStoreChunk.actions;
  store.dispatch(setIsVisible(true));
  renderTips();
  expect(screen.queryByText('1/4')).toBeNull();
  act(() => void store.dispatch(setIsVisible(false)));
  expect(screen.getByText('1/4')).toBeTruthy();
});

test('while the app’s tour runs, its current tip is shown instead of the four tips', async () => {
  store.dispatch(marketingStoreChunk.actions.setCoachMarkStepsCustom(true));
  store.dispatch(marketingStoreChunk.actions.setNextStepCoachMark());
  store.dispatch(marketingStoreChunk.actions.setNextStepCoachMark());
  renderTips();
  await screen.findByText('Tap for full screen');
  expect(screen.getByText(/^\d\/\d$/).textContent).toBe('3/6');
});
