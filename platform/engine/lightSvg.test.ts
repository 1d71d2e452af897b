import { expect, test } from 'vitest';
import { engrave } from './files';
import { lightSvg } from './lightSvg';
import { QUARTET, sampleScore } from './sampleScore';

test('a light page draws the same with far fewer elements', async () => {
  const [page = ''] = (await engrave(sampleScore({ bars: 40, parts: QUARTET }))).pages;
  const light = lightSvg(page);
  const drawn = (svg: string) => svg.match(/M-?\d+ -?\d+ L-?\d+ -?\d+|#\w{4}-\w+" transform="[^"]+"|<tspan[^>]*>[^<]+|<polygon[^>]+/g)?.map((shape) => shape.replace(/ (id|class)="[^"]*"/g, '')).sort();
  expect(drawn(light)).toEqual(drawn(page));
  const elements = (svg: string) => svg.match(/<\w/g)!.length;
  expect(elements(light)).toBeLessThan(elements(page) / 3);
  expect(light.match(/<g\b/g)).toHaveLength(light.match(/<\/g>/g)!.length);
});
