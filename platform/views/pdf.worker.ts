/** The PDF library's worker, with the methods that it needs in older browsers. */

import '../olderBrowsers';
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs';
