import { recorded } from '../deviceHooks';
import { isTextField } from './textFields';

/** Answers true when it has dealt with the press. */
type BackPressHandler = () => boolean | null | undefined | void;

/** Who is asked, the later the sooner. */
function createStack() {
  const handlers: { handle: BackPressHandler }[] = [];
  return {
    add: (handle: BackPressHandler) => {
      const entry = { handle };
      handlers.push(entry);
      return () => {
        if (handlers.includes(entry)) handlers.splice(handlers.indexOf(entry), 1);
      };
    },
    ask: () => handlers.toReversed().some(({ handle }) => handle() === true),
    /** The topmost alone gets the press, whatever it makes of it. */
    askTopmost: () => {
      handlers.at(-1)?.handle();
      return handlers.length > 0;
    },
  };
}

const dialogs = createStack();
const modals = createStack();
const handlers = createStack();

/** While a dialog of the phone is open, the back key is its alone. Gives back what ends it. */
export const onDialogBackPress = dialogs.add;
/** The same for a `Modal`, which lies above everything but dialogs. */
export const onModalBackPress = modals.add;

const exitApp = recorded('BackHandler.exitApp', () => {});

/** One press does one step. */
export function pressBack() {
  if (!dialogs.askTopmost() && !modals.askTopmost() && !handlers.ask()) exitApp();
}

export const BackHandler = {
  exitApp,
  addEventListener: (_event: 'hardwareBackPress', handler: BackPressHandler) => ({ remove: handlers.add(handler) }),
};

/** Escape and the browser's Back button are the back key of a page. In a text field Escape only leaves the field. */
function listenToBrowser() {
  const pressEscape = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.repeat || event.isComposing) return;
    event.preventDefault();
    if (isTextField(event.target)) event.target.blur();
    else pressBack();
  };
  // On the way down: text fields keep the key to themselves on its way up.
  window.addEventListener('keydown', pressEscape, { capture: true });

  // Going back ends on the page's own entry; a new one on top of it keeps the button alive.
  const guard = () => history.pushState('guard', '');
  if (history.state !== 'guard') guard();
  window.addEventListener('popstate', () => {
    guard();
    pressBack();
  });
}

if (globalThis.document) listenToBrowser();
