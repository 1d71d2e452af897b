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
import { createWheelSwipeHandler } from '../device/wheel';
import { getDeviceText } from '../texts';
import { openPdf, type PdfDocument } from './pdfDocument';
import { PdfPage } from './pdfPage';
import { enablePinchZoom } from './pinchZoom';

export interface PdfViewHandle {
  /** Goes to a page, counted from 1. Before the PDF has loaded, sets the page that is shown first. */
  setPage(page: number): void;
}

interface PdfViewProps {
  source: { uri: string };
  /** Whether pages are side by side instead of one below the other. */
  horizontal?: boolean;
  /** Whether a swipe turns one page at a time, if pages are side by side. */
  enablePaging?: boolean;
  spacing?: number;
  enableDoubleTapZoom?: false;
  minScale?: number;
  maxScale?: number;
  /** Height in px that the app's controls cover at the bottom. Pages can be scrolled up above them. */
  coveredHeight?: number;
  style?: StyleProp<ViewStyle>;
  /** Called when the page that is shown first has been drawn. */
  onLoadComplete?: (pageCount: number, path: string, size: { width: number; height: number }) => void;
  onPageChanged?: (page: number) => void;
  /** Called when a page is tapped. `x` and `y` are scaled to the size that `onLoadComplete` has reported. */
  onPageSingleTap?: (page: number, x: number, y: number) => void;
  onError?: (error: unknown) => void;
  ref?: Ref<PdfViewHandle>;
}

/** Returns the number of the page in the middle of the view. */
function findPage({ children, scrollLeft, scrollTop, clientWidth, clientHeight }: HTMLElement) {
  const startsBeforeMiddle = ({ offsetLeft, offsetTop }: HTMLElement) =>
    offsetLeft <= scrollLeft + clientWidth / 2 && offsetTop <= scrollTop + clientHeight / 2;
  return Math.max(1, ([...children] as HTMLElement[]).findLastIndex(startsBeforeMiddle) + 1);
}

const isMagnified = ({ style }: HTMLElement) => style.scrollSnapType === 'none';

/** Returns the PDF at a URL, or undefined while it's loading. */
function usePdf(uri: string, onError: PdfViewProps['onError']) {
  const [pdf, setPdf] = useState<PdfDocument>();
  const handleError = useEffectEvent((error: unknown) => onError?.(error));

  useEffect(() => {
    const pdfPromise = openPdf(uri);
    let isCurrent = true;
    pdfPromise.then(
      (loadedPdf) => isCurrent && setPdf(loadedPdf),
      (error: unknown) => isCurrent && handleError(error),
    );
    return () => {
      isCurrent = false;
      setPdf(undefined);
      pdfPromise.then(
        (loadedPdf) => loadedPdf.close(),
        () => {},
      );
    };
  }, [uri]);

  return pdf;
}

/**
 * Keeps `page` in view when the direction or the width changes. Returns a function that scrolls to a page, and one that
 * returns whether the width has changed but `page` isn't back in view yet.
 */
function usePageTurning(viewRef: RefObject<HTMLElement | null>, page: RefObject<number>, horizontal: boolean) {
  const previousWidth = useRef(0);
  const scrollToPage = useCallback(
    (pageNumber: number) => {
      const target = viewRef.current?.children[pageNumber - 1] as HTMLElement | undefined;
      if (target) viewRef.current?.scrollTo(target.offsetLeft, target.offsetTop);
    },
    [viewRef],
  );

  useLayoutEffect(() => scrollToPage(page.current), [horizontal, page, scrollToPage]);
  useEffect(() => {
    const view = viewRef.current;
    if (!view) return undefined;
    previousWidth.current = view.clientWidth;
    const observer = new ResizeObserver(() => {
      if (view.clientWidth !== previousWidth.current) scrollToPage(page.current);
      previousWidth.current = view.clientWidth;
    });
    observer.observe(view);
    return () => observer.disconnect();
  }, [viewRef, page, scrollToPage]);

  const hasNewWidth = () => viewRef.current?.clientWidth !== previousWidth.current;
  return { scrollToPage, hasNewWidth };
}

/**
 * Lets the user turn horizontal pages with the mouse wheel, by scrolling sideways or past the top or bottom of a page.
 * On zoomed pages, the wheel only scrolls.
 */
function useWheel(
  viewRef: RefObject<HTMLElement | null>,
  page: RefObject<number>,
  horizontal: boolean,
  scrollToPage: (page: number) => void,
) {
  useEffect(() => {
    const view = viewRef.current;
    if (!view || !horizontal) return undefined;
    const handleWheelSwipe = createWheelSwipeHandler(view, (direction) =>
      scrollToPage(page.current + (direction === 'left' ? 1 : -1)),
    );
    const handleWheel = (event: WheelEvent) => isMagnified(view) || handleWheelSwipe(event);
    view.addEventListener('wheel', handleWheel, { passive: false });
    return () => view.removeEventListener('wheel', handleWheel);
  }, [viewRef, page, horizontal, scrollToPage]);
}

/** Time in ms without movement after which the pages count as still. */
const scrollEndDelay = 150;

/**
 * Scrolls to the top after a horizontal page turn. Pages side by side scroll down together, so the new page wouldn't
 * start at its top otherwise.
 */
function useTopOfPage(viewRef: RefObject<HTMLElement | null>, page: RefObject<number>, horizontal: boolean) {
  useEffect(() => {
    const view = viewRef.current;
    if (!view || !horizontal) return undefined;
    let previousPage = page.current;
    let scrollEndTimer: ReturnType<typeof setTimeout>;
    let isTouched = false;
    function handleScrollEnd() {
      // Don't scroll while a finger holds the page, or the browser would stop turning it halfway.
      if (isTouched) return;
      if (previousPage !== page.current && !isMagnified(view!)) view!.scrollTo({ top: 0, behavior: 'smooth' });
      previousPage = page.current;
    }
    function restartTimer() {
      clearTimeout(scrollEndTimer);
      scrollEndTimer = setTimeout(handleScrollEnd, scrollEndDelay);
    }
    function handleTouch({ touches }: TouchEvent) {
      isTouched = touches.length > 0;
      restartTimer();
    }
    const controller = new AbortController();
    const options = { signal: controller.signal, passive: true };
    view.addEventListener('scroll', restartTimer, options);
    for (const eventName of ['touchstart', 'touchend', 'touchcancel'] as const)
      view.addEventListener(eventName, handleTouch, options);
    return () => {
      controller.abort();
      clearTimeout(scrollEndTimer);
    };
  }, [viewRef, page, horizontal]);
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
  const viewRef = useRef<HTMLDivElement>(null);
  const pdf = usePdf(uri, events.onError);
  const page = useRef(1);
  /** The view's size when the PDF was opened, as reported by `onLoadComplete`. */
  const reportedSize = useRef({ width: 1, height: 1 });
  const { scrollToPage, hasNewWidth } = usePageTurning(viewRef, page, horizontal);
  useTopOfPage(viewRef, page, horizontal);
  useWheel(viewRef, page, horizontal, scrollToPage);
  useImperativeHandle(
    ref,
    () => ({
      setPage(pageNumber) {
        if (viewRef.current?.childElementCount) scrollToPage(pageNumber);
        else page.current = pageNumber;
      },
    }),
    [scrollToPage],
  );

  useEffect(() => {
    if (!pdf || !viewRef.current) return undefined;
    const { clientWidth: width, clientHeight: height } = viewRef.current;
    reportedSize.current = { width, height };
    page.current = Math.min(page.current, pdf.pageCount);
    scrollToPage(page.current);
    return () => void (page.current = 1);
  }, [pdf, scrollToPage]);

  const reportedPdf = useRef<PdfDocument>(undefined);
  function handleDrawEnd(pageNumber: number) {
    if (!pdf || reportedPdf.current === pdf || pageNumber !== page.current) return;
    reportedPdf.current = pdf;
    events.onLoadComplete?.(pdf.pageCount, uri, reportedSize.current);
    events.onPageChanged?.(page.current);
  }

  useEffect(
    () => (viewRef.current ? enablePinchZoom(viewRef.current, minScale, maxScale) : undefined),
    [minScale, maxScale],
  );

  function handleScroll() {
    // Browsers may scroll to another page when the width changes.
    if (hasNewWidth()) return;
    const newPage = viewRef.current ? findPage(viewRef.current) : 1;
    if (newPage === page.current) return;
    page.current = newPage;
    events.onPageChanged?.(newPage);
  }

  function handleTap({ clientX, clientY, target }: MouseEvent) {
    if (!viewRef.current) return;
    const { left, top, width, height } = viewRef.current.getBoundingClientRect();
    const [x, y] = [
      ((clientX - left) / width) * reportedSize.current.width,
      ((clientY - top) / height) * reportedSize.current.height,
    ];
    const pageNumber = Number((target as Element).closest<HTMLElement>('[data-page]')?.dataset['page'] ?? page.current);
    events.onPageSingleTap?.(pageNumber, x, y);
  }

  const classNames = ['device-pdf', horizontal && 'device-pdf-horizontal', enablePaging && 'device-pdf-paging'];
  return (
    <View style={[{ flex: 1 }, style]}>
      <div
        ref={viewRef}
        // Not every browser lets the keyboard focus scrollable elements by default.
        tabIndex={0}
        role="group"
        aria-label={getDeviceText('device.sheet_music')}
        className={classNames.filter(Boolean).join(' ')}
        style={{ gap: spacing, '--covered': `${coveredHeight}px` } as CSSProperties}
        onScroll={handleScroll}
        onClick={handleTap}
      >
        {pdf?.aspectRatios.map((_, index) => (
          <PdfPage key={index} pdf={pdf} pageNumber={index + 1} onDrawEnd={handleDrawEnd} />
        ))}
      </div>
    </View>
  );
}
