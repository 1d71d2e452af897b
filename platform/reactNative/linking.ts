import { recordedMethod } from '../deviceHooks';
import { showSettingsHint } from '../dialogs/settingsHint';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';

const listeners = createListeners<[event: { url: string }]>();

/** A link opened from outside while the app runs. */
export const simulateIncomingLink = (url: string) => listeners.emit({ url });

const openTab = (url: string) => void globalThis.window?.open(url, '_blank', 'noopener');

/** How to open each kind of address; others are none of the app's business. */
const openers: Record<string, (url: string) => unknown> = {
  'http:': openTab,
  'https:': openTab,
  'mailto:': (url) => globalThis.location?.assign(url),
  'app-settings:': () => showSettingsHint(),
};

function openerOf(url: string) {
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
  canOpenURL: async (url: string) => !!openerOf(url),
  openURL: recordedMethod('Linking.openURL', async (url: string) => {
    const open = openerOf(url);
    if (!open) throw new Error(`Could not open ${url}`);
    open(url);
  }),
  openSettings: () => showSettingsHint(),
};

/** Pages beside the app: on a phone above it, here in a tab of their own. */
export const InAppBrowser = {
  open: recordedMethod('InAppBrowser.open', async (url: string, _options?: object) => {
    if (!/^https?:/i.test(url)) throw new Error(`Could not open ${url}`);
    openTab(url);
  }),
};
