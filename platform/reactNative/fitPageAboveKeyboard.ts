import { Keyboard } from './keyboard';
import { isTextField } from './textFields';

function fitPage({ height, offsetTop, scale }: VisualViewport) {
  // Without a keyboard, the two heights can differ for a moment while the user zooms with two fingers.
  const isTyping = isTextField(document.activeElement);
  const hiddenHeight = isTyping ? Math.round(document.documentElement.clientHeight - height * scale) : 0;
  // A zoomed page only moves when the user reaches its end. Otherwise, they could never see the end.
  const top = Math.max(0, offsetTop + height - height * scale);
  const { style } = document.body;
  style.height = hiddenHeight > 0 ? `calc(100% - ${hiddenHeight}px)` : '';
  // The transform also makes modals fill the body instead of the window.
  style.transform = hiddenHeight > 0 ? `translateY(${top}px)` : '';
}

/**
 * Keeps the page within the visible area above the keyboard. Safari needs this, because its keyboard covers the page and
 * may also push it up. Most browsers shrink the page themselves, as `interactive-widget` requests.
 */
export function fitPageAboveKeyboard() {
  const visualViewport = window.visualViewport!;
  const update = () => fitPage(visualViewport);
  for (const eventName of ['resize', 'scroll']) visualViewport.addEventListener(eventName, update);
  // Safari doesn't always report that its keyboard has closed, and may leave the page moved up.
  Keyboard.addListener('keyboardDidHide', () => {
    update();
    if (visualViewport.scale === 1) window.scrollTo(0, 0);
  });
}
