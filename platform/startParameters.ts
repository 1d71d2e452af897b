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
const given: Record<string, string | number | boolean | object | undefined> = { ...query, ...preset };

function text(name: string) {
  const value = given[name];
  return value === undefined || typeof value === 'object' ? undefined : String(value);
}

function flag(name: string) {
  const value = text(name);
  return value === undefined ? undefined : value === '1' || value === 'true';
}

function record<Value>(name: string): Record<string, Value> | undefined {
  const value = given[name];
  if (typeof value !== 'string') return value as Record<string, Value> | undefined;
  try {
    const parsed: unknown = JSON.parse(value);
    return parsed && typeof parsed === 'object' ? (parsed as Record<string, Value>) : undefined;
  } catch {
    console.warn(`The start parameter "${name}" is no JSON and was left out.`);
    return undefined;
  }
}

const platform = text('platform') === 'ios' ? 'ios' : 'android';
const locale = text('locale') ?? globalThis.navigator?.language ?? 'en-US';

function regionOf(tag: string) {
  try {
    return new Intl.Locale(tag).region;
  } catch {
    return undefined;
  }
}

export const startParameters: StartParameters = {
  platform,
  system: text('system') ?? (platform === 'ios' ? '16' : '13'),
  tablet: flag('tablet'),
  pixelRatio: Number(text('pixelRatio')) || 3,
  locale,
  country: text('country') ?? regionOf(locale) ?? 'US',
  build: text('build') ?? import.meta.env['VITE_BUILD_NUMBER'] ?? '100',
  state: text('state'),
  link: text('link'),
  push: record('push'),
  deferred: text('deferred'),
  conversion: record('conversion'),
  update: record('update'),
  experiments: record('experiments'),
  fail: text('fail')?.split(',') ?? [],
  searchItem: text('searchItem'),
  mac: flag('mac') ?? false,
};
