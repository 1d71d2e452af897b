import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** Props of our views that are missing in React Native's types. */
declare module 'react-native' {
  interface ViewProps {
    /** Whether taps, the Tab key and screen readers skip the view. */
    inert?: boolean;
    /** Data attributes of the element. The key `focusArea` becomes `data-focus-area`. */
    dataSet?: Record<string, string>;
    onKeyDown?: (event: { key: string; preventDefault: () => void }) => void;
    /** Called even for a view that hides its overflow: browsers scroll it to show the focused element. */
    onScroll?: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
  }
  interface ModalBaseProps {
    /** Whether the content has its own close button. True by default, unless the modal is transparent. */
    hasCloseButton?: boolean;
  }
}
