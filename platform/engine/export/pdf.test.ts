import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { jsPDF } from 'jspdf';
import { expect, test } from 'vitest';
import { writePdf } from './pdf';

test('a document that is written doesn’t stay in memory', async () => {
  const documents: WeakRef<object>[] = [];
  const note = function (this: object) {
    documents.push(new WeakRef(this));
  };
  jsPDF.API.events.push(['initialized', note]);
  await writePdf(['<svg viewBox="0 0 100 100"></svg>'], {}, () => Promise.reject(new Error('no font')));
  await new Promise(setImmediate);

  setFlagsFromString('--expose_gc');
  (runInNewContext('gc') as () => void)();
  expect(documents[0]!.deref()).toBeUndefined();
});
