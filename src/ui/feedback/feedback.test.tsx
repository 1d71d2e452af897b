/*
 * Renders the feedback components into a DOM and looks them up by role, accessible name or text,
 * much as a screen reader would. The popover tests cover when a popover may open and what it
 * measures. The others check conditional content, dot positions and the end of the start
 * animation. Timers are real, so the tests wait for results instead of advancing a clock.
 */
import { Modal, type View } from 'react-native';
import { act, render, screen, waitFor } from '@testing-library/react';
import { useSharedValue } from 'react-native-reanimated';
import { describe, expect, test, vi } from 'vitest';
import '../../../service/testClient';
import { EmptyList } from './EmptyList';
import { LoaderAppAnimation } from './LoaderAppAnimation';
import { NoMatches } from './NoMatches';
import { PageMessage } from './PageMessage';
import { PaginationDots } from './PaginationDots';
import { Popover } from './Popover';
import { Tooltip } from './Tooltip';
import { TooltipContent, type TooltipContentProps } from './TooltipContent';

describe('TooltipContent', () => {
  // The first case uses step 0 on purpose: it would fail if the footer depended on a truthy step.
  test.each<[string, TooltipContentProps, boolean]>([
    ['shows "1/4" and the button if it has a step and the number of steps', { currentStep: 0, dataLength: 4 }, true],
    ['has no footer without a step', { dataLength: 4 }, false],
    ['has no footer without the number of steps', { currentStep: 0 }, false],
  ])('%s', (_case, steps, hasFooter) => {
    render(<TooltipContent title="Mixer" buttonText="Next" {...steps} />);
    expect(!!screen.queryByText('1/4')).toBe(hasFooter);
    expect(!!screen.queryByRole('button', { name: 'Next' })).toBe(hasFooter);
  });
});

// PageMessage and NoMatches set the alert role themselves. EmptyList needs the prop, because its
// default role is "status".
test.each([
  ['an empty page', <PageMessage key="" icon="ic_search" title="No Results Found" text="" />],
  ['an empty list after a search', <EmptyList key="" role="alert" heading="No Results Found" subscription="" />],
  ['a search without results', <NoMatches key="" />],
])('screen readers announce the message for %s', (_where, message) => {
  render(message);
  expect(screen.getByRole('alert').textContent).toMatch(/^No Results Found|^Sorry/);
});

test('a popover keeps measuring an anchor that has unmounted', async () => {
  // Reports an empty rectangle at once, so that the popover's measuring can finish without a real
  // layout.
  const measureInWindow = vi.fn((callback: (...bounds: number[]) => void) => callback(0, 0, 0, 0));
  const anchor = { current: { measureInWindow } as unknown as View | null };
  render(<Popover from={anchor} isVisible />);
  await waitFor(() => expect(measureInWindow).toHaveBeenCalled());
  anchor.current = null;
  // Forgets the earlier calls. The next wait then passes only if the view is measured again after
  // the ref became null, which requires the popover to remember the view.
  measureInWindow.mockClear();
  await waitFor(() => expect(measureInWindow).toHaveBeenCalled());
});

test('a tooltip waits until no modal is open, then stays when another modal opens', async () => {
  const createContent = (isModalOpen: boolean) => (
    <>
      {isModalOpen && <Modal aria-label="Comment" />}
      <Tooltip visible title="Tip" />
    </>
  );
  const { rerender } = render(createContent(true));
  // Lets pending effects and promises run. Without this, the tooltip might be missing only because
  // it had no time to appear.
  await act(async () => {});
  expect(screen.queryByLabelText('Tip')).toBeNull();
  rerender(createContent(false));
  await screen.findByLabelText('Tip');
  rerender(createContent(true));
  // Throws if the tooltip is gone, so it needs no `expect`. The tooltip stays because its wait
  // starts over only when `isVisible` or `shouldWait` changes.
  screen.getByLabelText('Tip');
});

test('two tooltips that wait for the same modal to close appear one at a time', async () => {
  const createContent = (isModalOpen: boolean, hasFirst = true) => (
    <>
      {isModalOpen && <Modal aria-label="Comment" />}
      <Tooltip visible={hasFirst} title="First" />
      <Tooltip visible title="Second" />
    </>
  );
  const { rerender } = render(createContent(true));
  rerender(createContent(false));
  await screen.findByLabelText('First');
  // Gives the second tooltip ample time to appear by mistake. The first one is a modal itself, so
  // the second has to go on waiting until `hasFirst` is false.
  await act(() => new Promise((resolve) => setTimeout(resolve, 1200)));
  expect(screen.queryByLabelText('Second')).toBeNull();
  rerender(createContent(false, false));
  await screen.findByLabelText('Second');
});

describe('PaginationDots', () => {
  // A component of its own, because `useSharedValue` is a hook and can't be called in the test
  // function.
  function Dots({ progress }: { progress: number }) {
    return <PaginationDots length={3} dotSize={8} progressValue={useSharedValue(progress)} />;
  }

  // The offsets are those of the three fills, with 0 for a filled dot and 8 or -8 for an empty
  // one. At 1.5, the second fill is half a dot past its place (4) and the third half a dot before
  // it (-4). At 2.5, the first dot counts as index 3, so its fill comes in from the left at -4
  // while the last one leaves at 4.
  test.each([
    ['on a page', 1, [8, 0, -8]],
    ['between two pages', 1.5, [8, 4, -4]],
    ['between the last page and the first', 2.5, [-4, 8, 4]],
  ])('fill the correct dots %s', (_case, progress, offsets) => {
    const { container } = render(<Dots progress={progress} />);
    const fills = [...container.querySelectorAll<HTMLElement>('[style*=translateX]')];
    // `parseFloat` stops at the unit, so "translateX(-4px)" becomes -4 once its prefix is cut off.
    expect(fills.map(({ style }) => parseFloat(style.transform.slice('translateX('.length)))).toEqual(offsets);
  });
});

describe('LoaderAppAnimation', () => {
  test('finishes at once on a tablet', () => {
    const setIsFinishAnimation = vi.fn();
    render(<LoaderAppAnimation isTablet setIsFinishAnimation={setIsFinishAnimation} />);
    expect(setIsFinishAnimation).toHaveBeenCalledExactlyOnceWith(true);
  });

  test('finishes even if the animation cannot play', async () => {
    const setIsFinishAnimation = vi.fn();
    render(<LoaderAppAnimation isTablet={false} setIsFinishAnimation={setIsFinishAnimation} />);
    // Nothing may be reported during the first render on a phone. The call has to come later, from
    // the player's `onFinish`.
    expect(setIsFinishAnimation).not.toHaveBeenCalled();
    await waitFor(() => expect(setIsFinishAnimation).toHaveBeenCalledExactlyOnceWith(true));
  });
});
