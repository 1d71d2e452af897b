/** English texts of the phone itself. The app's catalogues have the translations, under the same keys. */
export const deviceTexts = {
  'device.ok': 'OK',
  'device.cancel': 'Cancel',
  'device.close': 'Close',
  'device.choose': 'Choose',
  'device.choices': 'Choices',
  'device.allow': 'Allow',
  'device.not_now': 'Not now',
  'device.share': 'Share',
  'device.copy': 'Copy',
  'device.save': 'Save',
  'device.more': 'More',
  'device.rate': 'Rate',
  'device.name': 'Name',
  'device.email': 'Email',
  'device.time': 'Time',
  'device.choose_time': 'Choose a time',
  'device.choose_file': 'Choose a file',
  'device.browse': 'Browse',
  'device.loading': 'Loading',
  'device.refresh': 'Refresh',
  'device.progress': 'Progress',
  'device.volume': 'Volume',
  'device.web_page': 'Web page',
  'device.page': 'Page %{number}',
  'device.sheet_music': 'Sheet music',
  'device.site_settings': 'Site settings',
  'device.site_settings_hint':
    'To allow the microphone or notifications, click the icon to the left of the page’s address, then choose “Allow”.',
  'device.tracking_title': 'Allow tracking?',
  'device.tracking_question': 'Allow “Vellora” to track your activity across other companies’ apps and websites?',
  'device.tracking_refuse': 'Ask App Not to Track',
  'device.support_email': 'You are writing as %{email}.',
  'device.support_guest': 'You are writing as a guest.',
  'device.help_center': 'Help Center',
  'device.conversations': 'Conversations',
  'device.captcha_title': 'Are you human?',
  'device.captcha_hint': 'Confirm to continue.',
  'device.captcha_solve': 'Solve',
  'device.captcha_expire': 'Expire',
  'device.captcha_fail': 'Fail',
  'device.sign_in_title': 'Choose an account',
  'device.sign_in_provider': 'to continue with %{provider}',
  'device.sign_in_other': 'Another account',
  'device.sign_in_unnamed': 'Account without email',
  'device.sign_in_use': 'Use this account',
  'device.sign_in_without_email': 'Without email',
  'device.review_title': 'Rate this app',
  'device.review_question': 'Enjoying Vellora?',
  'device.review_hint': 'A rating in the store helps other musicians find it.',
};

/**
 * Derived from the keys above, so a key added there is accepted everywhere and a misspelt one
 * doesn't compile.
 */
export type DeviceText = keyof typeof deviceTexts;
/**
 * Partial, because a catalogue may lack some keys. Each missing one falls back to English on its
 * own.
 */
export type DeviceTexts = Partial<Record<DeviceText, string>>;

/**
 * Shared by the whole app and empty at first, which means English. Strings that were already
 * returned don't change when this does.
 */
let translations: DeviceTexts = {};
/**
 * Replaces the whole set instead of merging, so keys of the previous language can't linger.
 * Without an argument, everything is English again.
 */
export const setDeviceTexts = (texts: DeviceTexts = {}) => void (translations = texts);

/** Returns a text in the app's language and replaces placeholders such as %{number} with `values`. */
export function getDeviceText(key: DeviceText, values: Record<string, string | number> = {}) {
  // Only a missing translation falls back. An empty string counts as a translation and is returned
  // as it is.
  const text = translations[key] ?? deviceTexts[key];
  // 'Page %{number}' with { number: 3 } becomes 'Page 3'. Callers must pass every placeholder,
  // because a missing one shows up as "undefined". The replacement is a function, so that a "$&"
  // within a value stays literal text.
  return text.replaceAll(/%\{(\w+)\}/g, (_, name: string) => String(values[name]));
}
