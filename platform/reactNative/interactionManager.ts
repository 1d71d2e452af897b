import { InteractionManager } from 'react-native-web';

// Runs tasks from a timer, for about 8 ms at a time. By default, they wait for an idle callback, which can take long
// on a page that renders nothing.
InteractionManager.setDeadline(8);

export { InteractionManager };
