import { useEffect, useEffectEvent, useRef, type CSSProperties } from 'react';
import { getDeviceText } from '../texts';
import type { PdfDocument } from './pdfDocument';

/** Delay in ms between the last change of a page's size and its redraw. */
const settling = 150;

/** Keeps a page drawn in its current size while it's in or near the visible area. Returns a cleanup function. */
function keepDrawn(canvas: HTMLCanvasElement, pdf: PdfDocument, number: number, onDrawn: () => void) {
  let stop = () => {};
  let timer: ReturnType<typeof setTimeout>;
  let drawnWidth = 0;
  let isNear = false;

  function draw() {
    if (!isNear || drawnWidth === canvas.clientWidth) return;
    stop();
    drawnWidth = canvas.clientWidth;
    stop = pdf.draw(number, canvas, onDrawn);
  }

  function clear() {
    stop();
    drawnWidth = canvas.width = canvas.height = 0;
  }

  const sight = new IntersectionObserver(
    ([entry]) => {
      isNear = !!entry?.isIntersecting;
      if (isNear) draw();
      else clear();
    },
    { root: canvas.closest('.device-pdf'), rootMargin: '100%' },
  );
  const size = new ResizeObserver(() => {
    clearTimeout(timer);
    timer = setTimeout(draw, settling);
  });
  sight.observe(canvas);
  size.observe(canvas);
  return () => {
    sight.disconnect();
    size.disconnect();
    clearTimeout(timer);
    stop();
  };
}

interface Props {
  pdf: PdfDocument;
  number: number;
  /** Called each time drawing the page has succeeded or failed. */
  onDrawn: (number: number) => void;
}

export function PdfPage({ pdf, number, onDrawn }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const tellDrawn = useEffectEvent(() => onDrawn(number));
  useEffect(() => (canvas.current ? keepDrawn(canvas.current, pdf, number, tellDrawn) : undefined), [pdf, number]);

  return (
    <div className="device-pdf-page" data-page={number} style={{ '--ratio': pdf.ratios[number - 1] } as CSSProperties}>
      <canvas ref={canvas} role="img" aria-label={getDeviceText('device.page', { number })} />
    </div>
  );
}
