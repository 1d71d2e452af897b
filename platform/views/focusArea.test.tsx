/*
 * Checks that a press in a nested FocusArea isn't lost when the focus was on the area around it.
 */
import { Text, View } from 'react-native';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { FocusArea } from './focusArea';

test('the first press in an area counts, also after one beside it', async () => {
  const onPress = vi.fn();
  render(
    <FocusArea>
      <Text>Loading</Text>
      <FocusArea>
        <View onStartShouldSetResponder={() => true} onResponderRelease={onPress}>
          <Text>Timeline</Text>
        </View>
      </FocusArea>
    </FocusArea>,
  );
  // The outer area has a tabIndex of -1, so this click focuses it and the next press starts from
  // there.
  await userEvent.click(screen.getByText('Loading'));
  await userEvent.click(screen.getByText('Timeline'));
  expect(onPress).toHaveBeenCalledOnce();
});
