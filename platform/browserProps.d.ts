import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** What our views take besides the props that React Native has for them. */
declare module 'react-native' {
  interface ViewProps {
    /** Out of reach for hands, the Tab key and screen readers. */
    inert?: boolean;
    /** Attributes for style sheets: `autoFocusArea` becomes `data-focus-area`. */
    dataSet?: Record<string, string>;
    onKeyDown?: (event: { key: string; preventDefault: () => void }) => void;
    /** To show what has the focus, a browser scrolls any view that hides what sticks out of it. */
    onScroll?: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
  }
  interface ModalBaseProps {
    /** The content can be closed by a button of its own, as whatever fills the window. */
    hasCloseButton?: boolean;
  }
}
