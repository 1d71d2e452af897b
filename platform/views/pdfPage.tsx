import { useEffect, useRef, type CSSProperties } from 'react';
import { deviceText } from '../texts';
import type { PdfDocument } from './pdfDocument';

/** How long a page's size must rest before the page is drawn anew for it, in ms. */
const settling = 150;

/** Keeps a page's picture as sharp as its size asks for, and only while it is near the view. */
function keepDrawn(canvas: HTMLCanvasElement, pdf: PdfDocument, number: number) {
  let stop = () => {};
  let timer: ReturnType<typeof setTimeout>;
  let drawnWidth = 0;
  let isNear = false;

  function draw() {
    if (!isNear || drawnWidth === canvas.clientWidth) return;
    stop();
    drawnWidth = canvas.clientWidth;
    stop = pdf.draw(number, canvas);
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

export function PdfPage({ pdf, number }: { pdf: PdfDocument; number: number }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => (canvas.current ? keepDrawn(canvas.current, pdf, number) : undefined), [pdf, number]);

  return (
    <div className="device-pdf-page" data-page={number} style={{ '--ratio': pdf.ratios[number - 1] } as CSSProperties}>
      <canvas ref={canvas} role="img" aria-label={deviceText('device.page', { number })} />
    </div>
  );
}
