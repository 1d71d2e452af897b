/*
 * Tests the locale modules as they behave on devices with different locales. The language is
 * chosen and loaded while the modules are being imported, so each test imports them afresh through
 * one helper, after the device's locale and the experiment have been set. Fake timers control the
 * two-second delay of the experiment and the five-second limit for loading a language. Mocked
 * catalogue files simulate failed and slow downloads.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import type { TranslationKey } from '.';
import { en } from './catalogues/en';

/** Loads the texts as on a device with this locale, with the user's `variation` of the translation experiment. */
async function loadWithLocale(locale: string, variation?: number) {
  // The modules keep the enabled ids and loaded catalogues in variables. Without the reset, the
  // second call would return the modules with the first call's language.
  vi.resetModules();
  // Has to follow the reset, so that the locale modules get this same platform instance, and
  // precede `import('.')`, which already reads the locale.
  (await import('@platform')).Localization.locale = locale;
  const { abStoreChunk } = await import('@/core');
  const { createStoreChunkManager, store } = await import('@/store');
  if (variation) {
    createStoreChunkManager(store).injectChunk({ storeChunk: abStoreChunk, treeKey: 'modules' });
    // 5248 is the value of `translationExperimentId` when the platform isn't iOS.
    store.dispatch(abStoreChunk.actions.setExperiments([{ id: 5248, name: '', variation, file: null }]));
  }
  return import('.');
}

describe('getAvailableLocale', () => {
  afterEach(() => void vi.useRealTimers());

  // For pt-BR, "pt" is the only base id that "pt_BR" starts with, until the experiment adds the
  // exact match. For es-MX, no regional id fits "es_MX", so joining the experiment changes
  // nothing.
  test.each([
    ['en-US', 'en', 'en'],
    ['pt-BR', 'pt', 'pt_BR'],
    ['pt-PT', 'pt', 'pt'],
    ['es-419', 'es', 'es_419'],
    ['es-MX', 'es', 'es'],
    ['zh-CN', 'zh_CN', 'zh_CN'],
    ['zh-Hant-TW', 'zh-Hant-TW', 'zh-Hant-TW'],
    ['nb-NO', 'nb-NO', 'nb-NO'],
    ['kok-IN', 'ko', 'ko'],
  ])(
    'for %s returns %s at first, and %s after two seconds in the experiment',
    async (locale, defaultLocale, regionalLocale) => {
      const { getAvailableLocale, startLocaleExperiment } = await loadWithLocale(locale, 2);
      // Switched on after loading, which can then run in real time, but before the start of the
      // experiment, whose timeout must use the fake clock.
      vi.useFakeTimers();
      startLocaleExperiment();
      await vi.advanceTimersByTimeAsync(1999);
      expect(getAvailableLocale()).toBe(defaultLocale);
      await vi.advanceTimersByTimeAsync(1);
      // The timer only starts the download of the catalogue. The new id is enabled when that has
      // finished, hence the wait.
      await vi.waitFor(() => expect(getAvailableLocale()).toBe(regionalLocale));
    },
  );

  // Only variation 2 takes part. With undefined, the helper stores no experiment at all, so this
  // also covers a missing experiment state.
  test.each([undefined, 1])('for pt-BR still returns pt with variation %s of the experiment', async (variation) => {
    const { getAvailableLocale, startLocaleExperiment } = await loadWithLocale('pt-BR', variation);
    vi.useFakeTimers();
    startLocaleExperiment();
    await vi.advanceTimersByTimeAsync(5000);
    expect(getAvailableLocale()).toBe('pt');
  });
});

test('texts are in the device’s language from the first lookup, or in English if it isn’t available', async () => {
  const german = await loadWithLocale('de-DE');
  expect(german.translate('actions.close')).toBe('Schließen');
  expect(german.strings('actions.close', 'en')).toBe('Close');
  // `strings` spreads the options after its `locale` argument, so the locale in the options wins.
  expect(german.strings('actions.close', 'en', { locale: 'de' })).toBe('Schließen');
  expect(german.getCurrentLocaleCode()).toBe('de');

  // No catalogue id matches "nb_NO", so there is nothing to load, and `translate` falls back to
  // the English text.
  const norwegian = await loadWithLocale('nb-NO');
  expect(norwegian.translate('actions.close')).toBe('Close');
});

describe('the file of a language', () => {
  const filePath = './catalogues/de';
  const germanCatalogue = { de: { 'actions.close': 'Schließen' } };
  afterEach(() => {
    vi.doUnmock(filePath);
    vi.useRealTimers();
  });

  test('is loaded again if the first attempt fails', async () => {
    // The first call throws and the second returns the catalogue. The error message contains no
    // URL, so the retry calls the same loader again.
    const load = vi
      .fn(() => germanCatalogue)
      .mockImplementationOnce(() => {
        throw new Error('Failed to fetch');
      });
    vi.doMock(filePath, load);
    expect((await loadWithLocale('de-DE')).translate('actions.close')).toBe('Schließen');
  });

  test('isn’t used if it takes longer than five seconds, so that the app stays in English', async () => {
    let finishLoading: (file: typeof germanCatalogue) => void = () => {};
    const load = vi.fn(() => new Promise<typeof germanCatalogue>((resolve) => (finishLoading = resolve)));
    vi.doMock(filePath, load);
    // Here the fake clock has to start before the import, because the five-second limit begins
    // during it.
    vi.useFakeTimers();
    const localeModule = loadWithLocale('de-DE');
    // Once the file has been requested, the timer of the limit exists too. Advancing the clock
    // earlier could miss it.
    await vi.waitFor(() => expect(load).toHaveBeenCalled());
    await vi.advanceTimersByTimeAsync(5000);
    const { translate } = await localeModule;
    expect(translate('actions.close')).toBe('Close');
    vi.useRealTimers();
    finishLoading(germanCatalogue);
    // Gives the late catalogue a chance to be stored before the last check. This needs the real
    // timers, as a fake timeout would never fire by itself.
    await new Promise((resolve) => setTimeout(resolve));
    expect(translate('actions.close')).toBe('Close');
  });
});

test('a user in the experiment keeps their language if the regional catalogue fails to load', async () => {
  // Fails on the retry too, so `joinExperiment` stops before it enables the regional ids.
  // Otherwise "pt_BR" would be selected without its texts.
  vi.doMock('./catalogues/pt_BR', () => {
    throw new Error('Failed to fetch');
  });
  const { getAvailableLocale, startLocaleExperiment, translate } = await loadWithLocale('pt-BR', 2);
  const initialText = translate('actions.close');
  vi.useFakeTimers();
  startLocaleExperiment();
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  vi.doUnmock('./catalogues/pt_BR');
  expect([getAvailableLocale(), translate('actions.close')]).toEqual(['pt', initialText]);
});

test.each([
  ['en-US', 'lessons'],
  ['de-DE', 'Lektionen'],
  ['fr-FR', 'leçons'],
])('within a sentence in %s, a noun is written "%s"', async (locale, noun) => {
  const { translateLowercase } = await loadWithLocale(locale);
  expect(translateLowercase('courses.lessons')).toBe(noun);
});

test('translate inserts values unchanged, even if they contain "$&" or "%{x}"', async () => {
  const { translate } = await loadWithLocale('en-US');
  // Takes any English text with exactly one placeholder, so the test doesn't depend on a
  // particular key.
  const [key, text] = Object.entries(en).find(([, text]) => /^[^%]*%\{\w+\}[^%]*$/.test(text))!;
  const name = /%\{(\w+)\}/.exec(text)![1]!;
  // In a replacement string, "$&" would insert the match itself. `translate` passes a function,
  // whose result is inserted literally, and doesn't search inserted values for placeholders.
  const value = "$& $1 $' %{x}";
  expect(translate(key as TranslationKey, { [name]: value })).toBe(text.split(`%{${name}}`).join(value));
  expect(translate(key as TranslationKey)).toBe(text);
});

test('translate returns "[missing …" for an unknown key', async () => {
  const { translate } = await loadWithLocale('de-DE');
  expect(translate('instrument.kazoo' as TranslationKey)).toMatch(/^\[missing/);
});

// Runs on a German device to show that the format doesn't follow the language. 999.999 is rounded
// to 1000.0 first, then loses its zero and gets a comma: "1,000".
test.each([
  [4.5, { precision: 1 }, '4.5'],
  [12, { precision: 1 }, '12.0'],
  [12, { precision: 1, strip_insignificant_zeros: true }, '12'],
  [999.999, { precision: 1, strip_insignificant_zeros: true }, '1,000'],
  [1234567.891, { precision: 2 }, '1,234,567.89'],
])('%d with the options %o is formatted as %s', async (number, options, text) => {
  const { localizeNumber } = await loadWithLocale('de-DE');
  expect(localizeNumber(number, options)).toBe(text);
});
