import { createRecordedMethod } from '../deviceHooks';
import { showSettingsHint } from '../dialogs/settingsHint';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';

const listeners = createListeners<[event: { url: string }]>();

/** Passes a link to the running app, as if the user had opened it in another app. */
export const simulateIncomingLink = (url: string) => listeners.emit({ url });

const openTab = (url: string) => void globalThis.window?.open(url, '_blank', 'noopener');

/** Functions that open a URL, by its protocol. Other protocols aren't supported. */
const openers: Record<string, (url: string) => unknown> = {
  'http:': openTab,
  'https:': openTab,
  'mailto:': (url) => globalThis.location?.assign(url),
  'app-settings:': () => showSettingsHint(),
};

function getOpener(url: string) {
  try {
    return openers[new URL(url).protocol];
  } catch {
    return undefined;
  }
}

export const Linking = {
  getInitialURL: async () => startParameters.link ?? null,
  addEventListener: (_event: 'url', listener: (event: { url: string }) => void) => ({
    remove: listeners.add(listener),
  }),
  canOpenURL: async (url: string) => !!getOpener(url),
  openURL: createRecordedMethod('Linking.openURL', async (url: string) => {
    const openUrl = getOpener(url);
    if (!openUrl) throw new Error(`Could not open ${url}`);
    openUrl(url);
  }),
  openSettings: () => showSettingsHint(),
};

/** Opens web pages in a new tab. On a phone, they open on top of the app. */
export const InAppBrowser = {
  open: createRecordedMethod('InAppBrowser.open', async (url: string, _options?: object) => {
    if (!/^https?:/i.test(url)) throw new Error(`Could not open ${url}`);
    openTab(url);
  }),
};
