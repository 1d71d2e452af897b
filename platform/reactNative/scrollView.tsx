import {
  cloneElement,
  type MouseEvent,
  type Ref,
  type RefObject,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
} from 'react';
import { type ScrollViewProps, type ScrollView as NativeScrollView, StyleSheet, type ViewStyle } from 'react-native';
import { ScrollView as WebScrollView } from 'react-native-web';
import { isTextField } from './textFields';

/** Time in ms without movement after which a scroll view counts as stopped. */
export const scrollEndDelay = 150;

function createScrollEvent(view: HTMLElement) {
  const nativeEvent = {
    contentOffset: { x: view.scrollLeft, y: view.scrollTop },
    contentSize: { width: view.scrollWidth, height: view.scrollHeight },
    layoutMeasurement: { width: view.offsetWidth, height: view.offsetHeight },
  };
  return { nativeEvent } as Parameters<NonNullable<ScrollViewProps['onMomentumScrollEnd']>>[0];
}

/** Calls back when a scroll view starts to move and when it stops. Not all browsers have events for this. */
function useMomentum(viewRef: RefObject<unknown>, { onMomentumScrollBegin, onMomentumScrollEnd }: ScrollViewProps) {
  const notifyStart = useEffectEvent((element: HTMLElement) => onMomentumScrollBegin?.(createScrollEvent(element)));
  const notifyEnd = useEffectEvent((element: HTMLElement) => onMomentumScrollEnd?.(createScrollEvent(element)));

  useEffect(() => {
    const element = viewRef.current as HTMLElement;
    let scrollEndTimer: ReturnType<typeof setTimeout> | undefined;

    function handleScroll({ target }: Event) {
      if (target !== element) return;
      if (!scrollEndTimer) notifyStart(element);
      clearTimeout(scrollEndTimer);
      scrollEndTimer = setTimeout(() => {
        scrollEndTimer = undefined;
        notifyEnd(element);
      }, scrollEndDelay);
    }

    element.addEventListener('scroll', handleScroll, { passive: true });
    return () => {
      element.removeEventListener('scroll', handleScroll);
      clearTimeout(scrollEndTimer);
    };
  }, [viewRef]);
}

/**
 * Keeps the focus in a text field when a button is pressed. Browsers would move it first, which closes the suggestions
 * of a search field before the press reaches them. A press outside of all buttons still removes the focus.
 */
export function keepFocusOnPress(event: MouseEvent) {
  const target = event.target as Element;
  if (isTextField(target) || target.matches('select, input[type=range]')) return;
  const button = target.closest('a[href], button, [tabindex]');
  if (button !== event.currentTarget && event.currentTarget.contains(button)) event.preventDefault();
}

const outerStyles =
  /^(margin|flex|align[A-Z]|position|top|right|bottom|left|start|end|width|height|min|max|zIndex|transform|inset)/;

/** Separates the styles for position and size, which go on the refresh control around the scroll view. */
function splitStyle(style: ScrollViewProps['style']) {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  const pickStyles = (isOuter: boolean): ViewStyle =>
    Object.fromEntries(entries.filter(([name]) => outerStyles.test(name) === isOuter));
  return { outer: pickStyles(true), inner: pickStyles(false) };
}

type Props = ScrollViewProps & { ref?: Ref<NativeScrollView> };

function PhoneScrollView({ ref, ...props }: Props) {
  const viewRef = useRef<NativeScrollView>(null);
  useImperativeHandle(ref, () => viewRef.current!, []);
  useMomentum(viewRef, props);

  const keepsFocus = ['handled', 'always', true].includes(props.keyboardShouldPersistTaps ?? 'never');
  const { onMomentumScrollBegin: _begin, onMomentumScrollEnd: _end, ...rest } = props;
  const webProps = { scrollEventThrottle: 16, ...rest, ...(keepsFocus && { onMouseDown: keepFocusOnPress }) };
  const shelfProps = props.horizontal && !props.pagingEnabled && { dataSet: { shelf: '' } };
  return <WebScrollView {...webProps} {...shelfProps} ref={viewRef} />;
}

export function ScrollView({ refreshControl, ...props }: Props) {
  if (!refreshControl) return <PhoneScrollView {...props} />;
  const { outer, inner } = splitStyle(props.style);
  return cloneElement(refreshControl, { style: outer }, <PhoneScrollView {...props} style={inner} />);
}
