/** Drawn pages as a vector PDF on A4, in a worker and in Node. */

import { jsPDF } from 'jspdf';
import { movedPath, type PathStep } from './svgPath';
import { readShapes, type TextLine, type TextRun } from './svgShapes';

/** Outlines of the music font by their code ("E1D5"), 1000 units to the font's size. */
export type Glyphs = Record<string, PathStep[]>;

const A4_WIDTH = 595.28; // pt
/** What the PDF's own fonts hold. */
const OWN_TEXT = /^[\u0020-\u00ff\u2013\u2014\u2018-\u201d\u2022\u2026\u20ac]*$/;
/** Signs of music that stand in names of instruments and titles. */
const ACCIDENTALS: Record<string, string> = { '♭': '\ue260', '♮': '\ue261', '♯': '\ue262' };
const MUSIC = /[\ue000-\uf8ff♭♮♯]/;

/** The codes of all music signs that stand in texts. */
export function musicSigns(pages: string[]): string[] {
  const signs = pages.flatMap((svg) => svg.match(/[\ue000-\uf8ff♭♮♯]/g) ?? []);
  return [...new Set(signs.map(codeOf))];
}

export function writePdf(pages: string[], glyphs: Glyphs): Uint8Array<ArrayBuffer> {
  const pdf = new jsPDF({ unit: 'pt', format: 'a4', compress: true });
  pages.forEach((svg, i) => {
    if (i) pdf.addPage();
    drawPage(pdf, svg, glyphs);
  });
  return new Uint8Array(pdf.output('arraybuffer'));
}

function drawPage(pdf: jsPDF, svg: string, glyphs: Glyphs) {
  const scale = A4_WIDTH / Number(svg.match(/viewBox="0 0 ([\d.]+)/)?.[1]);
  const toPage = { x: 0, y: 0, scaleX: scale, scaleY: scale };
  const { outlines, lines } = readShapes(svg);
  for (const { path, filled, lineWidth } of outlines) {
    if (lineWidth) pdf.setLineWidth(lineWidth * scale);
    drawPath(pdf, movedPath(path, toPage));
    if (filled && lineWidth) pdf.fillStroke();
    else if (filled) pdf.fill();
    else pdf.stroke();
  }
  for (const line of lines) {
    const runs = line.runs.flatMap(splitRun).map((run) => ({ ...run, size: run.size * scale }));
    drawLine(pdf, { ...line, x: line.x * scale, y: line.y * scale, runs }, glyphs);
  }
}

function drawPath(pdf: jsPDF, path: PathStep[]) {
  for (const step of path) {
    if (step[0] === 'M') pdf.moveTo(step[1], step[2]);
    else if (step[0] === 'L') pdf.lineTo(step[1], step[2]);
    else if (step[0] === 'C') pdf.curveTo(step[1], step[2], step[3], step[4], step[5], step[6]);
    else pdf.close();
  }
}

/** Music signs become runs of their own. */
function splitRun(run: TextRun): TextRun[] {
  return run.text
    .split(/([\ue000-\uf8ff♭♮♯])/)
    .filter(Boolean)
    .map((text) => ({ ...run, text }));
}

function drawLine(pdf: jsPDF, { x, y, anchor, runs }: TextLine, glyphs: Glyphs) {
  const width = runs.reduce((sum, run) => sum + widthOf(pdf, run, glyphs), 0);
  let at = x - (anchor === 'end' ? width : anchor === 'middle' ? width / 2 : 0);
  for (const run of runs) {
    const { text, size } = run;
    if (MUSIC.test(text)) {
      const lift = text in ACCIDENTALS ? size / 5 : 0; // they lie around the line that they stand for
      drawPath(
        pdf,
        movedPath(glyphs[codeOf(text)] ?? [], { x: at, y: y - lift, scaleX: size / 1000, scaleY: size / 1000 }),
      );
      pdf.fill();
    } else if (OWN_TEXT.test(text)) {
      setFont(pdf, run);
      pdf.text(text, at, y);
    } else drawPicture(pdf, run, at, y);
    at += widthOf(pdf, run, glyphs);
  }
}

function setFont(pdf: jsPDF, { bold, italic, size }: TextRun) {
  pdf.setFont('times', `${bold ? 'bold' : ''}${italic ? 'italic' : ''}` || 'normal');
  pdf.setFontSize(size);
}

function widthOf(pdf: jsPDF, run: TextRun, glyphs: Glyphs): number {
  if (MUSIC.test(run.text)) {
    const right = (glyphs[codeOf(run.text)] ?? []).map((step) => Number(step.at(-2) ?? 0) || 0);
    return (Math.max(0, ...right) * run.size) / 1000;
  }
  if (!OWN_TEXT.test(run.text)) return measure(run)?.width ?? 0;
  setFont(pdf, run);
  return pdf.getStringUnitWidth(run.text, { doKerning: false }) * run.size; // the PDF's texts have none
}

const codeOf = (sign: string) => (ACCIDENTALS[sign] ?? sign).codePointAt(0)!.toString(16).toUpperCase();

/** Other scripts go in as pictures. */
const PICTURE_SIZE = 40;

function measure({ text, bold, italic, size }: TextRun) {
  if (typeof OffscreenCanvas === 'undefined') return undefined; // Node: such texts are left out
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  const font = `${italic ? 'italic' : ''} ${bold ? 'bold' : ''} ${PICTURE_SIZE}px Times, serif`;
  context.font = font;
  return { font, width: (context.measureText(text).width * size) / PICTURE_SIZE };
}

function drawPicture(pdf: jsPDF, run: TextRun, x: number, y: number) {
  const measured = measure(run);
  if (!measured) return;
  const scale = run.size / PICTURE_SIZE;
  const canvas = new OffscreenCanvas(Math.ceil(measured.width / scale) + 4, PICTURE_SIZE * 1.5);
  const context = canvas.getContext('2d')!;
  context.font = measured.font;
  context.fillText(run.text, 0, PICTURE_SIZE);
  const { data, width, height } = context.getImageData(0, 0, canvas.width, canvas.height);
  pdf.addImage({ data, width, height }, 'RGBA', x, y - PICTURE_SIZE * scale, width * scale, height * scale);
}
