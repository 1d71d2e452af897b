import { InteractionManager } from 'react-native-web';

// Without a deadline the tasks wait for an idle callback, which a page that draws nothing may not get for long.
// With one they run from a timer, for this many ms at a stretch.
InteractionManager.setDeadline(8);

export { InteractionManager };
