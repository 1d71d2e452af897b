/** Launch options from the query string and from `window.__device.start`, which tests set before the scripts run. */
interface StartParameters {
  platform: 'android' | 'ios';
  /** Version of the operating system, such as "13". */
  system: string;
  /** Whether the device is a tablet. By default, the size of the window decides. */
  tablet?: boolean;
  pixelRatio: number;
  /** Such as "de-DE". */
  locale: string;
  country: string;
  /** The app's build number. */
  build: string;
  state?: string;
  link?: string;
  push?: Record<string, unknown>;
  deferred?: string;
  conversion?: Record<string, unknown>;
  update?: Record<string, unknown>;
  experiments?: Record<string, string | number>;
  /** Methods whose first call fails, such as "Share.open". */
  fail: string[];
  searchItem?: string;
  mac: boolean;
}

const query = Object.fromEntries(new URLSearchParams(globalThis.location?.search));
const preset = (globalThis as { __device?: { start?: object } }).__device?.start;
const parameters: Record<string, string | number | boolean | object | undefined> = { ...query, ...preset };

function getText(name: string) {
  const value = parameters[name];
  return value === undefined || typeof value === 'object' ? undefined : String(value);
}

function getFlag(name: string) {
  const value = getText(name);
  return value === undefined ? undefined : value === '1' || value === 'true';
}

function getRecord<Value>(name: string): Record<string, Value> | undefined {
  const value = parameters[name];
  if (typeof value !== 'string') return value as Record<string, Value> | undefined;
  try {
    const parsed: unknown = JSON.parse(value);
    return parsed && typeof parsed === 'object' ? (parsed as Record<string, Value>) : undefined;
  } catch {
    console.warn(`The start parameter "${name}" is no JSON and was left out.`);
    return undefined;
  }
}

const platform = getText('platform') === 'ios' ? 'ios' : 'android';
const locale = getText('locale') ?? globalThis.navigator?.language ?? 'en-US';

function getRegion(languageTag: string) {
  try {
    return new Intl.Locale(languageTag).region;
  } catch {
    return undefined;
  }
}

export const startParameters: StartParameters = {
  platform,
  system: getText('system') ?? (platform === 'ios' ? '16' : '13'),
  tablet: getFlag('tablet'),
  pixelRatio: Number(getText('pixelRatio')) || 3,
  locale,
  country: getText('country') ?? getRegion(locale) ?? 'US',
  build: getText('build') ?? import.meta.env['VITE_BUILD_NUMBER'] ?? '100',
  state: getText('state'),
  link: getText('link'),
  push: getRecord('push'),
  deferred: getText('deferred'),
  conversion: getRecord('conversion'),
  update: getRecord('update'),
  experiments: getRecord('experiments'),
  fail: getText('fail')?.split(',') ?? [],
  searchItem: getText('searchItem'),
  mac: getFlag('mac') ?? false,
};
