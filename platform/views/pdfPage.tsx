import { useEffect, useEffectEvent, useRef, type CSSProperties } from 'react';
import { getDeviceText } from '../texts';
import type { PdfDocument } from './pdfDocument';

/** Delay in ms between the last change of a page's size and its redraw. */
const redrawDelay = 150;

/** Keeps a page drawn in its current size while it's in or near the visible area. Returns a cleanup function. */
function keepDrawn(canvas: HTMLCanvasElement, pdf: PdfDocument, pageNumber: number, onDrawEnd: () => void) {
  let stopDrawing = () => {};
  let redrawTimer: ReturnType<typeof setTimeout>;
  let drawnWidth = 0;
  let isNearViewport = false;

  function drawPage() {
    if (!isNearViewport || drawnWidth === canvas.clientWidth) return;
    stopDrawing();
    drawnWidth = canvas.clientWidth;
    stopDrawing = pdf.draw(pageNumber, canvas, onDrawEnd);
  }

  function clearPage() {
    stopDrawing();
    drawnWidth = canvas.width = canvas.height = 0;
  }

  const visibilityObserver = new IntersectionObserver(
    ([entry]) => {
      isNearViewport = !!entry?.isIntersecting;
      if (isNearViewport) drawPage();
      else clearPage();
    },
    { root: canvas.closest('.device-pdf'), rootMargin: '100%' },
  );
  const resizeObserver = new ResizeObserver(() => {
    clearTimeout(redrawTimer);
    redrawTimer = setTimeout(drawPage, redrawDelay);
  });
  visibilityObserver.observe(canvas);
  resizeObserver.observe(canvas);
  return () => {
    visibilityObserver.disconnect();
    resizeObserver.disconnect();
    clearTimeout(redrawTimer);
    clearPage();
  };
}

interface Props {
  pdf: PdfDocument;
  pageNumber: number;
  /** Called each time drawing the page has succeeded or failed. */
  onDrawEnd: (pageNumber: number) => void;
}

export function PdfPage({ pdf, pageNumber, onDrawEnd }: Props) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const handleDrawEnd = useEffectEvent(() => onDrawEnd(pageNumber));
  useEffect(
    () => (canvasRef.current ? keepDrawn(canvasRef.current, pdf, pageNumber, handleDrawEnd) : undefined),
    [pdf, pageNumber],
  );

  return (
    <div
      className="device-pdf-page"
      data-page={pageNumber}
      style={{ '--ratio': pdf.aspectRatios[pageNumber - 1] } as CSSProperties}
    >
      <canvas ref={canvasRef} role="img" aria-label={getDeviceText('device.page', { number: pageNumber })} />
    </div>
  );
}
