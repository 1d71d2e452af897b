import type { PDFDocumentProxy } from 'pdfjs-dist';
import { isIosBrowser } from '../device/isIosBrowser';
import { fileSystem } from '../storage/fileSystem';
// oxlint-disable-next-line import/default -- with `?url`, the bundler exports the file's URL
import workerUrl from './pdf.worker.ts?worker&url';

export interface PdfDocument {
  pageCount: number;
  /** Aspect ratio of each page: width / height. */
  aspectRatios: number[];
  /**
   * Draws a page at the displayed width of the canvas. Returns a cancel function. If not canceled, `onEnd` is called,
   * even if drawing fails.
   */
  draw: (page: number, canvas: HTMLCanvasElement, onEnd?: () => void) => () => void;
  close: () => void;
}

/** Returns the largest possible area of a canvas. iPhones and iPads with Safari 17 or older leave larger ones white. */
const getMaxArea = () => (isIosBrowser() && !('startViewTransition' in document) ? 2 ** 24 : Infinity);

async function readRatios(pdf: PDFDocumentProxy) {
  const pages = await Promise.all(Array.from({ length: pdf.numPages }, (_, index) => pdf.getPage(index + 1)));
  return pages.map((page) => {
    const { width, height } = page.getViewport({ scale: 1 });
    return width / height;
  });
}

/** Resolves to true if the device has Times New Roman or a font with the same widths. Android has neither. */
async function hasTimes() {
  try {
    await new FontFace('Times', 'local("Times New Roman"), local("Liberation Serif")').load();
    return true;
  } catch {
    return false;
  }
}

/** Opens a PDF from the device or the web. Uses the library's legacy build, which supports older browsers. */
export async function openPdf(uri: string): Promise<PdfDocument> {
  const { getDocument, GlobalWorkerOptions } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  GlobalWorkerOptions.workerSrc = workerUrl;
  const source = /^https?:/.test(uri) ? { url: uri } : { data: await (await fileSystem.open(uri)).arrayBuffer() };
  const loadingTask = getDocument({
    ...source,
    // Files that some PDFs need, such as decoders for scanned pages and fonts that the PDF doesn't contain.
    wasmUrl: '/assets/pdf/wasm/',
    standardFontDataUrl: '/assets/pdf/standard_fonts/',
    cMapUrl: '/assets/pdf/cmaps/',
    // The library's own Times only has Western European letters, so only use it where other fonts would be too wide.
    useSystemFonts: await hasTimes(),
  });
  const pdf = await loadingTask.promise;

  function draw(pageNumber: number, canvas: HTMLCanvasElement, onEnd = () => {}) {
    let stop = () => {};
    let isStopped = false;
    void pdf.getPage(pageNumber).then((page) => {
      if (isStopped) return;
      const { width, height } = page.getViewport({ scale: 1 });
      const scale = Math.min(
        (canvas.clientWidth * devicePixelRatio) / width,
        Math.sqrt(getMaxArea() / (width * height)),
      );
      const viewport = page.getViewport({ scale });
      // Use a second canvas, so that the old image stays until the new one is complete.
      const newCanvas = document.createElement('canvas');
      newCanvas.width = viewport.width;
      newCanvas.height = viewport.height;
      const task = page.render({ canvas: newCanvas, viewport });
      stop = () => task.cancel();
      void task.promise
        .then(
          () => {
            canvas.width = newCanvas.width;
            canvas.height = newCanvas.height;
            canvas.getContext('2d')?.drawImage(newCanvas, 0, 0);
          },
          () => {},
        )
        .then(() => {
          // Free the memory at once, even if drawing was canceled. Safari has a limit for all canvases together.
          newCanvas.width = newCanvas.height = 0;
          if (!isStopped) onEnd();
        });
    });
    return () => {
      isStopped = true;
      stop();
    };
  }

  return {
    pageCount: pdf.numPages,
    aspectRatios: await readRatios(pdf),
    draw,
    close: () => void loadingTask.destroy(),
  };
}
