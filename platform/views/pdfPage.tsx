import { useEffect, useEffectEvent, useRef, type CSSProperties } from 'react';
import { getDeviceText } from '../texts';
import type { PdfDocument } from './pdfDocument';

/** How long a page's size must rest before the page is drawn anew for it, in ms. */
const settling = 150;

/** Keeps a page's picture as sharp as its size asks for, and only while it is near the view. */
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
  /** Comes again whenever the page is drawn anew. */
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
