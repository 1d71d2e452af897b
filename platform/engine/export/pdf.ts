/** Converts SVG pages to an A4 vector PDF. Runs in a worker and in Node. */

import { jsPDF } from 'jspdf';
import { PAPER_SIZE } from '../drawing/layout';
import { drawPath } from './pdfPath';
import { type Glyphs, PdfTextWriter, type ReadFont } from './pdfTexts';
import { transformPath } from './svgPath';
import { type Outline, readShapes } from './svgShapes';

export async function convertSvgToPdf(
  pages: string[],
  glyphs: Glyphs,
  readFont: ReadFont,
): Promise<Uint8Array<ArrayBuffer>> {
  const pdf = new jsPDF({ unit: 'pt', format: [PAPER_SIZE.width, PAPER_SIZE.height], compress: true });
  const textWriter = new PdfTextWriter(pdf, glyphs, readFont);
  for (const [i, svg] of pages.entries()) {
    if (i) pdf.addPage();
    const scale = PAPER_SIZE.width / Number(svg.match(/viewBox="0 0 ([\d.]+)/)?.[1]);
    const { outlines, textLines } = readShapes(svg);
    for (const outline of outlines) drawOutline(pdf, outline, scale);
    for (const { x, y, anchor, runs } of textLines) {
      const scaledRuns = runs.map((run) => ({ ...run, size: run.size * scale }));
      await textWriter.draw({ x: x * scale, y: y * scale, anchor, runs: scaledRuns });
    }
  }
  return finishPdf(pdf);
}

/** Creates the file, then empties the document, because jsPDF and the browser keep it in memory for a long time. */
function finishPdf(pdf: jsPDF) {
  const { events, pages, out } = pdf.internal as typeof pdf.internal & { out: (line: string) => unknown[] };
  let outputLines: unknown[] = [];
  events.subscribe('putCatalog', () => (outputLines = out('')));
  const file = new Uint8Array(pdf.output('arraybuffer'));
  for (const list of [pages, outputLines]) list.length = 0;
  return file;
}

function drawOutline(pdf: jsPDF, { path, fill, stroke }: Outline, scale: number) {
  if (fill) pdf.setFillColor(fill);
  if (stroke) {
    const dashes = stroke.dashes.map((length) => length * scale);
    pdf.setDrawColor(stroke.color).setLineWidth(stroke.width * scale);
    pdf.setLineCap(stroke.isRound ? 'round' : 'butt').setLineDashPattern(dashes, 0);
  }
  drawPath(pdf, transformPath(path, { x: 0, y: 0, scaleX: scale, scaleY: scale }));
  if (fill && stroke) pdf.fillStroke();
  else if (fill) pdf.fill();
  else pdf.stroke();
}
