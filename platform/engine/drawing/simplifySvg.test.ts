import { expect, test } from 'vitest';
import { readShapes } from '../export/svgShapes';
import { engrave } from '../files';
import { QUARTET_INSTRUMENTS, createSampleScoreXml } from '../score/sampleScore';
import { simplifySvg } from './simplifySvg';

test('a simplified page looks the same with less than a tenth of the elements', async () => {
  const [page = ''] = (await engrave(createSampleScoreXml({ bars: 40, parts: QUARTET_INSTRUMENTS }))).pages;
  const simplifiedPage = simplifySvg(page);
  const summarizeDrawing = (svg: string) => {
    const { outlines, textLines } = readShapes(svg);
    const strokes = outlines
      .flatMap(({ path }) =>
        path
          .map(String)
          .join(' ')
          .split(/ (?=M)/),
      )
      .filter((stroke) => stroke.includes(' '));
    const averageX = strokes.reduce((sum, stroke) => sum + Number(stroke.match(/-?[\d.]+/)?.[0]), 0) / strokes.length;
    return { strokes: strokes.length, averageX: Math.round(averageX), textLines };
  };
  expect(summarizeDrawing(simplifiedPage)).toEqual(summarizeDrawing(page));
  const countElements = (svg: string) => svg.match(/<\w/g)!.length;
  expect(countElements(simplifiedPage)).toBeLessThan(countElements(page) / 10);
  expect(simplifiedPage.match(/<g\b/g)).toHaveLength(simplifiedPage.match(/<\/g>/g)!.length);
});
