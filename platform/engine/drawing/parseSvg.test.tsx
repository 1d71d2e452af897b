import { expect, test } from 'vitest';
import { parseSvg } from './parseSvg';

const svg = (inside: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" onload="run()">${inside}</svg>`;

test('parseSvg removes all elements and attributes that a page of music doesn’t need', async () => {
  const hostile =
    '<script>run()</script><image href="x" onerror="run()"/><a href="javascript:run()"><text>Tap</text></a>' +
    '<foreignObject><p>Sign in</p></foreignObject><style>body { display: none }</style><set attributeName="d"/>';
  const drawn = '<g class="dir"><path d="M0 0" onclick="run()" style="position: fixed" fill="url(//far.example)"/></g>';
  const picture = await parseSvg(svg(hostile + drawn));
  const elements = [picture, ...picture.querySelectorAll('*')];
  expect(elements.map((element) => [element.localName, ...element.getAttributeNames()].join(' '))).toEqual([
    'svg viewBox',
    'g class',
    'path d',
  ]);
});
