/*
 * Checks that `parseText` turns links to scores into tappable text without changing what is
 * displayed, and leaves other text alone.
 */
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { parseText } from './commentLinks';

// Runs before the imports, so that modules which read the host while loading already find it.
vi.hoisted(() => vi.stubEnv('VITE_WEB_HOST', 'https://scores.example:8080'));

test.each([['http://scores.example:8080/user/7/scores/12'], ['HTTPS://Scores.Example:8080/User/7/44/Scores/12']])(
  'tapping the first link to a score in a comment opens the score: %s',
  async (link) => {
    const navigate = vi.spyOn(NavigationService, 'navigate');
    // The question mark must stay outside the first link. The second link ends in 120, so opening
    // score 12 proves that the first was tapped.
    const text = `Like ${link}? Or ${link}0`;
    const { container } = render(<Text>{parseText(text)}</Text>);
    expect(container).toHaveProperty('textContent', text);
    await userEvent.click(screen.getByText(link));
    expect(navigate).toHaveBeenLastCalledWith(Screen.score, { score: { id: 12 }, isDeepLink: true });
  },
);

// Each link breaks one part: the dot in the host, the host itself, the numeric user id, or the
// word "scores".
test.each([
  'No link at all',
  'http://scores-example:8080/user/7/scores/12',
  'http://elsewhere.example/user/7/scores/12',
  'http://scores.example:8080/user/anna/scores/12',
  'http://scores.example:8080/user/7/sets/12',
])('a text without a link to a score stays unchanged: %s', (text) => {
  expect(parseText(text)).toBe(text);
});
