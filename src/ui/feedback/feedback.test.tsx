import { Modal, type View } from 'react-native';
import { act, render, screen, waitFor } from '@testing-library/react';
import { useSharedValue } from 'react-native-reanimated';
import { describe, expect, test, vi } from 'vitest';
import { EmptyList } from './EmptyList';
import { LoaderAppAnimation } from './LoaderAppAnimation';
import { NoMatches } from './NoMatches';
import { PageMessage } from './PageMessage';
import { PaginationDots } from './PaginationDots';
import { Popover } from './Popover';
import { Tooltip } from './Tooltip';
import { TooltipContent, type TooltipContentProps } from './TooltipContent';

describe('TooltipContent', () => {
  test.each<[string, TooltipContentProps, boolean]>([
    ['the step and their number, from 0 on', { currentStep: 0, dataLength: 4 }, true],
    ['no step', { dataLength: 4 }, false],
    ['no number', { currentStep: 0 }, false],
  ])('given %s', (_case, steps, hasFooter) => {
    render(<TooltipContent title="Mixer" buttonText="Next" {...steps} />);
    expect(!!screen.queryByText('1/4')).toBe(hasFooter);
    expect(!!screen.queryByRole('button', { name: 'Next' })).toBe(hasFooter);
  });
});

test.each([
  ['a page', <PageMessage key="" icon="ic_search" title="No Results Found" text="" />],
  ['a list', <EmptyList key="" heading="No Results Found" subscription="" />],
  ['a search', <NoMatches key="" />],
])('a screen reader says by itself that %s has come to nothing', (_where, message) => {
  render(message);
  expect(screen.getByRole('status').textContent).toMatch(/^No Results Found|^Sorry/);
});

test('a popover goes on measuring what has left the screen', async () => {
  const measureInWindow = vi.fn((answer: (...place: number[]) => void) => answer(0, 0, 0, 0));
  const anchor = { current: { measureInWindow } as unknown as View | null };
  render(<Popover from={anchor} isVisible />);
  await waitFor(() => expect(measureInWindow).toHaveBeenCalled());
  anchor.current = null;
  measureInWindow.mockClear();
  await waitFor(() => expect(measureInWindow).toHaveBeenCalled());
});

test('a tip that comes by itself waits until the user has closed what is open, and then stays', async () => {
  const show = (isWriting: boolean) => (
    <>
      {isWriting && <Modal aria-label="Comment" />}
      <Tooltip visible title="Tip" />
    </>
  );
  const { rerender } = render(show(true));
  await act(async () => {});
  expect(screen.queryByLabelText('Tip')).toBeNull();
  rerender(show(false));
  await screen.findByLabelText('Tip');
  rerender(show(true));
  screen.getByLabelText('Tip');
});

test('of two tips that wait for the same sheet to close one comes at a time', async () => {
  const show = (isWriting: boolean, hasFirst = true) => (
    <>
      {isWriting && <Modal aria-label="Comment" />}
      <Tooltip visible={hasFirst} title="First" />
      <Tooltip visible title="Second" />
    </>
  );
  const { rerender } = render(show(true));
  rerender(show(false));
  await screen.findByLabelText('First');
  await act(() => new Promise((resolve) => setTimeout(resolve, 1200)));
  expect(screen.queryByLabelText('Second')).toBeNull();
  rerender(show(false, false));
  await screen.findByLabelText('Second');
});

describe('PaginationDots', () => {
  function Dots({ progress }: { progress: number }) {
    return <PaginationDots length={3} dotSize={8} progressValue={useSharedValue(progress)} />;
  }

  test.each([
    ['on a page', 1, [8, 0, -8]],
    ['between two', 1.5, [8, 4, -4]],
    ['from the last to the first', 2.5, [-4, 8, 4]],
  ])('%s', (_case, progress, offsets) => {
    const { container } = render(<Dots progress={progress} />);
    const fills = [...container.querySelectorAll<HTMLElement>('[style*=translateX]')];
    expect(fills.map(({ style }) => parseFloat(style.transform.slice('translateX('.length)))).toEqual(offsets);
  });
});

describe('LoaderAppAnimation', () => {
  test('lets a tablet go on at once', () => {
    const setIsFinishAnimation = vi.fn();
    render(<LoaderAppAnimation isTablet setIsFinishAnimation={setIsFinishAnimation} />);
    expect(setIsFinishAnimation).toHaveBeenCalledExactlyOnceWith(true);
  });

  test('reports its end even where the animation cannot play', async () => {
    const setIsFinishAnimation = vi.fn();
    render(<LoaderAppAnimation isTablet={false} setIsFinishAnimation={setIsFinishAnimation} />);
    expect(setIsFinishAnimation).not.toHaveBeenCalled();
    await waitFor(() => expect(setIsFinishAnimation).toHaveBeenCalledExactlyOnceWith(true));
  });
});
