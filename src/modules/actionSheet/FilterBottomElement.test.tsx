import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { platform } from '@/core';
import { FilterBottomElement } from './FilterBottomElement';

const { isIos } = platform;
afterEach(() => void Object.assign(platform, { isIos }));

test.each([
  { system: 'Android', isSelected: true, presses: 1 },
  { system: 'Android', isSelected: false, presses: 1 },
  { system: 'iOS', isSelected: true, presses: 1 },
  { system: 'iOS', isSelected: false, presses: 0 },
])(
  '"Reset" and "Apply" work, except on iOS with nothing selected ($system, selected: $isSelected)',
  async ({ system, isSelected, presses }) => {
    Object.assign(platform, { isIos: system === 'iOS' });
    const [apply, reset] = [vi.fn(), vi.fn()];
    render(<FilterBottomElement apply={apply} reset={reset} isDisabled={isSelected} testID="Explore filter" />);
    await userEvent.click(screen.getByTestId('Explore filter reset'));
    await userEvent.click(screen.getByText('Apply'));
    expect([reset, apply].map(({ mock }) => mock.calls.length)).toEqual([presses, presses]);
  },
);
