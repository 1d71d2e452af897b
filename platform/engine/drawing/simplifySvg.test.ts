import { expect, test } from 'vitest';
import { readShapes } from '../export/svgShapes';
import { engrave } from '../files';
import { QUARTET_INSTRUMENTS, createSampleScoreXml } from '../score/sampleScore';
import { simplifySvg } from './simplifySvg';

test('a simplified page looks the same with less than a tenth of the elements', async () => {
  const [page = ''] = (await engrave(createSampleScoreXml({ bars: 40, parts: QUARTET_INSTRUMENTS }))).pages;
  const light = simplifySvg(page);
  const drawn = (svg: string) => {
    const { outlines, lines } = readShapes(svg);
    const strokes = outlines
      .flatMap(({ path }) =>
        path
          .map(String)
          .join(' ')
          .split(/ (?=M)/),
      )
      .filter((stroke) => stroke.includes(' '));
    const middle = strokes.reduce((sum, stroke) => sum + Number(stroke.match(/-?[\d.]+/)?.[0]), 0) / strokes.length;
    return { strokes: strokes.length, middle: Math.round(middle), lines };
  };
  expect(drawn(light)).toEqual(drawn(page));
  const elements = (svg: string) => svg.match(/<\w/g)!.length;
  expect(elements(light)).toBeLessThan(elements(page) / 10);
  expect(light.match(/<g\b/g)).toHaveLength(light.match(/<\/g>/g)!.length);
});
