import './pdfView.css';
import {
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type CSSProperties,
  type MouseEvent,
  type Ref,
  type RefObject,
} from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { createWheelHandler } from '../device/wheel';
import { getDeviceText } from '../texts';
import { openPdf, type PdfDocument } from './pdfDocument';
import { PdfPage } from './pdfPage';
import { enablePinchZoom } from './pinchZoom';

export interface PdfViewHandle {
  /** Turns to a page, or will open there. They count from 1. */
  setPage(page: number): void;
}

interface PdfViewProps {
  source: { uri: string };
  /** Pages side by side instead of one below the other. */
  horizontal?: boolean;
  /** One page a swipe. */
  enablePaging?: boolean;
  spacing?: number;
  enableDoubleTapZoom?: false;
  minScale?: number;
  maxScale?: number;
  /** px at the view's lower edge that the app's controls lie over. Each page can be pulled up above them. */
  coveredHeight?: number;
  style?: StyleProp<ViewStyle>;
  /** The first page can be seen. */
  onLoadComplete?: (pages: number, path: string, size: { width: number; height: number }) => void;
  onPageChanged?: (page: number) => void;
  /** `x` and `y` are on the scale of the size that `onLoadComplete` told. */
  onPageSingleTap?: (page: number, x: number, y: number) => void;
  onError?: (error: unknown) => void;
  ref?: Ref<PdfViewHandle>;
}

/** The page in the middle of the view. */
function findPage({ children, scrollLeft, scrollTop, clientWidth, clientHeight }: HTMLElement) {
  const isBefore = ({ offsetLeft, offsetTop }: HTMLElement) =>
    offsetLeft <= scrollLeft + clientWidth / 2 && offsetTop <= scrollTop + clientHeight / 2;
  return Math.max(1, ([...children] as HTMLElement[]).findLastIndex(isBefore) + 1);
}

const isMagnified = ({ style }: HTMLElement) => style.scrollSnapType === 'none';

/** The document at an address, none while it opens. */
function usePdf(uri: string, onError: PdfViewProps['onError']) {
  const [pdf, setPdf] = useState<PdfDocument>();
  const fail = useEffectEvent((error: unknown) => onError?.(error));

  useEffect(() => {
    const opening = openPdf(uri);
    let isCurrent = true;
    opening.then(
      (opened) => isCurrent && setPdf(opened),
      (error: unknown) => isCurrent && fail(error),
    );
    return () => {
      isCurrent = false;
      setPdf(undefined);
      opening.then(
        (opened) => opened.close(),
        () => {},
      );
    };
  }, [uri]);

  return pdf;
}

/** Answers how to turn to a page. The reader stays on `page` when the direction or the width changes. */
function usePageTurning(scroller: RefObject<HTMLElement | null>, page: RefObject<number>, horizontal: boolean) {
  const setPage = useCallback(
    (number: number) => {
      const target = scroller.current?.children[number - 1] as HTMLElement | undefined;
      if (target) scroller.current?.scrollTo(target.offsetLeft, target.offsetTop);
    },
    [scroller],
  );

  useLayoutEffect(() => setPage(page.current), [horizontal, page, setPage]);
  useEffect(() => {
    const view = scroller.current;
    if (!view) return undefined;
    let width = view.clientWidth;
    const observer = new ResizeObserver(() => {
      if (view.clientWidth !== width) setPage(page.current);
      width = view.clientWidth;
    });
    observer.observe(view);
    return () => observer.disconnect();
  }, [scroller, page, setPage]);

  return setPage;
}

/** A mouse can't swipe: its wheel turns pages side by side at their ends. What is magnified it only moves. */
function useWheel(
  scroller: RefObject<HTMLElement | null>,
  page: RefObject<number>,
  horizontal: boolean,
  setPage: (page: number) => void,
) {
  useEffect(() => {
    const view = scroller.current;
    if (!view || !horizontal) return undefined;
    const turn = createWheelHandler(view, (direction) => setPage(page.current + (direction === 'left' ? 1 : -1)));
    const follow = (event: WheelEvent) => isMagnified(view) || turn(event);
    view.addEventListener('wheel', follow, { passive: false });
    return () => view.removeEventListener('wheel', follow);
  }, [scroller, page, horizontal, setPage]);
}

/** Within so many ms without a movement the pages rest. */
const resting = 150;

/** Pages side by side are pulled up together: when another one has come, it is shown from its top. */
function useTopOfPage(scroller: RefObject<HTMLElement | null>, page: RefObject<number>, horizontal: boolean) {
  useEffect(() => {
    const view = scroller.current;
    if (!view || !horizontal) return undefined;
    let shown = page.current;
    let timer: ReturnType<typeof setTimeout>;
    let isHeld = false;
    function rest() {
      // The browser would leave the page half turned.
      if (isHeld) return;
      if (shown !== page.current && !isMagnified(view!)) view!.scrollTo({ top: 0, behavior: 'smooth' });
      shown = page.current;
    }
    function move() {
      clearTimeout(timer);
      timer = setTimeout(rest, resting);
    }
    function touch({ touches }: TouchEvent) {
      isHeld = touches.length > 0;
      move();
    }
    const listening = new AbortController();
    const options = { signal: listening.signal, passive: true };
    view.addEventListener('scroll', move, options);
    for (const event of ['touchstart', 'touchend', 'touchcancel'] as const)
      view.addEventListener(event, touch, options);
    return () => {
      listening.abort();
      clearTimeout(timer);
    };
  }, [scroller, page, horizontal]);
}

export function PdfView(props: PdfViewProps) {
  const {
    source,
    horizontal = false,
    enablePaging = false,
    spacing = 0,
    minScale = 1,
    maxScale = 2,
    coveredHeight = 0,
    style,
    ref,
    ...events
  } = props;
  const { uri } = source;
  const scroller = useRef<HTMLDivElement>(null);
  const pdf = usePdf(uri, events.onError);
  const page = useRef(1);
  /** The view's size as it was reported. */
  const size = useRef({ width: 1, height: 1 });
  const setPage = usePageTurning(scroller, page, horizontal);
  useTopOfPage(scroller, page, horizontal);
  useWheel(scroller, page, horizontal, setPage);
  useImperativeHandle(
    ref,
    () => ({
      setPage(number) {
        if (scroller.current?.childElementCount) setPage(number);
        else page.current = number;
      },
    }),
    [setPage],
  );

  useEffect(() => {
    if (!pdf || !scroller.current) return undefined;
    const { clientWidth: width, clientHeight: height } = scroller.current;
    size.current = { width, height };
    page.current = Math.min(page.current, pdf.pageCount);
    setPage(page.current);
    return () => void (page.current = 1);
  }, [pdf, setPage]);

  const opened = useRef<PdfDocument>(undefined);
  function handleDrawn(number: number) {
    if (!pdf || opened.current === pdf || number !== page.current) return;
    opened.current = pdf;
    events.onLoadComplete?.(pdf.pageCount, uri, size.current);
    events.onPageChanged?.(page.current);
  }

  useEffect(
    () => (scroller.current ? enablePinchZoom(scroller.current, minScale, maxScale) : undefined),
    [minScale, maxScale],
  );

  function followScroll() {
    const current = scroller.current ? findPage(scroller.current) : 1;
    if (current === page.current) return;
    page.current = current;
    events.onPageChanged?.(current);
  }

  function tap({ clientX, clientY, target }: MouseEvent) {
    if (!scroller.current) return;
    const { left, top, width, height } = scroller.current.getBoundingClientRect();
    const [x, y] = [((clientX - left) / width) * size.current.width, ((clientY - top) / height) * size.current.height];
    const number = Number((target as Element).closest<HTMLElement>('[data-page]')?.dataset['page'] ?? page.current);
    events.onPageSingleTap?.(number, x, y);
  }

  const names = ['device-pdf', horizontal && 'device-pdf-horizontal', enablePaging && 'device-pdf-paging'];
  return (
    <View style={[{ flex: 1 }, style]}>
      <div
        ref={scroller}
        // Not every browser lets the keyboard reach what scrolls.
        tabIndex={0}
        role="group"
        aria-label={getDeviceText('device.sheet_music')}
        className={names.filter(Boolean).join(' ')}
        style={{ gap: spacing, '--covered': `${coveredHeight}px` } as CSSProperties}
        onScroll={followScroll}
        onClick={tap}
      >
        {pdf?.ratios.map((_, index) => (
          <PdfPage key={index} pdf={pdf} number={index + 1} onDrawn={handleDrawn} />
        ))}
      </div>
    </View>
  );
}
