import type { jsPDF } from 'jspdf';
import type { PathStep } from './svgPath';

export function drawPath(pdf: jsPDF, path: PathStep[]) {
  for (const step of path) {
    if (step[0] === 'M') pdf.moveTo(step[1], step[2]);
    else if (step[0] === 'L') pdf.lineTo(step[1], step[2]);
    else if (step[0] === 'C') pdf.curveTo(step[1], step[2], step[3], step[4], step[5], step[6]);
    else pdf.close();
  }
}
