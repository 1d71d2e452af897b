/*
 * Feeds parseSvg a hostile picture and checks the exact elements and attributes that are left.
 */
import { expect, test } from 'vitest';
import { parseSvg } from './parseSvg';

const createSvg = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" onload="run()">${content}</svg>`;

test('parseSvg removes all elements and attributes that a page of music doesn’t need', async () => {
  // The text inside the link is an allowed element, but goes too, because a rejected element is
  // removed with its whole content.
  const unsafeContent =
    '<script>run()</script><image href="x" onerror="run()"/><a href="javascript:run()"><text>Tap</text></a>' +
    '<foreignObject><p>Sign in</p></foreignObject><style>body { display: none }</style><set attributeName="d"/>';
  // `fill` is an allowed attribute, dropped here only because its value is a URL.
  const drawing =
    '<g class="dir"><path d="M0 0" onclick="run()" style="position: fixed" fill="url(//far.example)"/></g>';
  const picture = await parseSvg(createSvg(unsafeContent + drawing));
  // querySelectorAll finds only descendants, so the root is added to check that its `onload` is
  // gone.
  const elements = [picture, ...picture.querySelectorAll('*')];
  expect(elements.map((element) => [element.localName, ...element.getAttributeNames()].join(' '))).toEqual([
    'svg viewBox',
    'g class',
    'path d',
  ]);
});
