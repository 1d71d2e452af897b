import { jsPDF } from 'jspdf';
import { expect, test } from 'vitest';
import { convertSvgToPdf } from './pdf';

test('a finished PDF leaves no page content in memory', async () => {
  const pageContents: unknown[][] = [];
  jsPDF.API.events.push([
    'putCatalog',
    function (this: { internal: { pages: unknown[]; out: (line: string) => unknown[] } }) {
      pageContents.push(this.internal.pages, this.internal.out(''));
    },
  ]);
  const file = await convertSvgToPdf(['<svg viewBox="0 0 100 100"></svg>'], {}, () =>
    Promise.reject(new Error('no font')),
  );
  expect(file.length).toBeGreaterThan(500);
  expect(pageContents).toEqual([[], []]);
});
