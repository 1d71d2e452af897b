import type { MouseEvent } from 'react';

/** Props that keep presses on a control from reaching the elements around it. In browsers, clicks bubble up to them. */
export const isolatedPressProps = {
  onStartShouldSetResponder: () => true,
  onClick: (event: MouseEvent) => event.stopPropagation(),
};
