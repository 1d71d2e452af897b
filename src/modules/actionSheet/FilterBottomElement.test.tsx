/*
 * Renders the filter buttons for both platforms, with and without a selection, and counts how
 * often each callback runs. The platform is switched by changing the shared `platform` object.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { platform } from '@/core';
import { FilterBottomElement } from './FilterBottomElement';

const { isIos } = platform;
// The component reads the same object, so a value left over from one case would affect the next.
afterEach(() => void Object.assign(platform, { isIos }));

test.each([
  { system: 'Android', hasSelection: true, callCount: 1 },
  { system: 'Android', hasSelection: false, callCount: 1 },
  { system: 'iOS', hasSelection: true, callCount: 1 },
  { system: 'iOS', hasSelection: false, callCount: 0 },
])(
  '"Reset" and "Apply" work, except on iOS with nothing selected ($system, selected: $hasSelection)',
  async ({ system, hasSelection, callCount }) => {
    // Has to come before `render`, because the component reads `isIos` while it renders.
    Object.assign(platform, { isIos: system === 'iOS' });
    const [apply, reset] = [vi.fn(), vi.fn()];
    render(<FilterBottomElement apply={apply} reset={reset} isDisabled={hasSelection} testID="Explore filter" />);
    await userEvent.click(screen.getByTestId('Explore filter reset'));
    await userEvent.click(screen.getByText('Apply'));
    expect([reset, apply].map(({ mock }) => mock.calls.length)).toEqual([callCount, callCount]);
  },
);
