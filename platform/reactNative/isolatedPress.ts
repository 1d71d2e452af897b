import type { MouseEvent } from 'react';

/** For a control: on a phone a press on it is only its own, but a browser's click goes on to whatever lies around it. */
export const isolatedPressProps = {
  onStartShouldSetResponder: () => true,
  onClick: (event: MouseEvent) => event.stopPropagation(),
};
