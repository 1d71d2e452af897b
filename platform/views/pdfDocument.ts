import type { PDFDocumentProxy } from 'pdfjs-dist';
// oxlint-disable-next-line import/default -- the bundler answers with the file's address
import workerUrl from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url';
import { fileSystem } from '../storage/fileSystem';

export interface PdfDocument {
  pageCount: number;
  /** Width by height of each page. */
  ratios: number[];
  /** Draws a page as wide as the canvas is shown. Gives back what breaks it off; else `onEnd` follows, also after a failure. */
  draw: (page: number, canvas: HTMLCanvasElement, onEnd?: () => void) => () => void;
  close: () => void;
}

async function readRatios(pdf: PDFDocumentProxy) {
  const pages = await Promise.all(Array.from({ length: pdf.numPages }, (_, index) => pdf.getPage(index + 1)));
  return pages.map((page) => {
    const { width, height } = page.getViewport({ scale: 1 });
    return width / height;
  });
}

/** Opens a PDF of the device or the net. The library loads with the first one: its usual build needs a browser of this year. */
export async function openPdf(uri: string): Promise<PdfDocument> {
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  GlobalWorkerOptions.workerSrc = workerUrl;
  const url = /^https?:/.test(uri) ? uri : await fileSystem.url(uri);
  const loading = getDocument({ url });
  const pdf = await loading.promise;

  function draw(number: number, canvas: HTMLCanvasElement, onEnd = () => {}) {
    let stop = () => {};
    let isStopped = false;
    void pdf.getPage(number).then((page) => {
      if (isStopped) return;
      const width = canvas.clientWidth * devicePixelRatio;
      const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width });
      // Drawn aside, so that the old picture stays until the new one is whole.
      const fresh = document.createElement('canvas');
      fresh.width = viewport.width;
      fresh.height = viewport.height;
      const task = page.render({ canvas: fresh, viewport });
      stop = () => task.cancel();
      void task.promise
        .then(
          () => {
            canvas.width = fresh.width;
            canvas.height = fresh.height;
            canvas.getContext('2d')?.drawImage(fresh, 0, 0);
          },
          () => {},
        )
        .then(() => isStopped || onEnd());
    });
    return () => {
      isStopped = true;
      stop();
    };
  }

  return { pageCount: pdf.numPages, ratios: await readRatios(pdf), draw, close: () => void loading.destroy() };
}
