/**
 * Returns the current size of the window or, outside a browser, that of a phone. In an app on an iPhone's home screen,
 * `innerWidth` and `innerHeight` still have their old values when "resize" reports a rotation.
 */
export function getWindowSize() {
  const rootElement = globalThis.document?.documentElement;
  return { width: rootElement?.clientWidth ?? 390, height: rootElement?.clientHeight ?? 844 };
}
