import { jsPDF } from 'jspdf';
import { expect, test, vi } from 'vitest';
import { PdfTextWriter } from './pdfTexts';
import type { PathStep } from './svgPath';

test('after a font has failed to load, no other font is requested', async () => {
  const readFont = vi.fn(() => Promise.reject(new Error('no font')));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const textWriter = new PdfTextWriter(new jsPDF({ unit: 'pt', format: [100, 100] }), {}, readFont);
  const run = { text: 'Dvořák', color: '#000000', size: 20, italic: false };
  await textWriter.draw({
    x: 10,
    y: 60,
    anchor: 'start',
    runs: [false, true, false].map((bold) => ({ ...run, bold })),
  });
  expect(readFont).toHaveBeenCalledOnce();
});

test('an accidental in a text sits on the baseline and doesn’t touch the letters around it', async () => {
  const pdf = new jsPDF({ unit: 'pt', format: [100, 100] });
  const sharp: PathStep[] = [
    ['M', 0, 350],
    ['L', 250, -350],
  ];
  const textWriter = new PdfTextWriter(pdf, { E262: sharp }, () => Promise.reject(new Error('no font')));
  const run = { color: '#000000', size: 20, bold: false, italic: false };
  await textWriter.draw({ x: 10, y: 60, anchor: 'start', runs: [{ ...run, text: 'F♯ and' }] });

  const output = pdf.output();
  const points = [...output.matchAll(/^([\d.]+) ([\d.]+) [ml]$/gm)].map(([, x, y]) => [Number(x), 100 - Number(y)]);
  const letters = [...output.matchAll(/^([\d.]+) [\d.]+ Td$/gm)].map(([, x]) => Number(x));
  const endOfF = 10 + pdf.getStringUnitWidth('F') * 20;
  expect(Math.max(...points.map(([, y]) => y!))).toBeCloseTo(60);
  expect(points[0]![0]).toBeGreaterThan(endOfF);
  expect(points[1]![0]).toBeLessThan(letters[1]!);
});
