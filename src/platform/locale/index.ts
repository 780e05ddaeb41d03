import { isEngineTimeZone } from './engineClock';
import { phoneSettings } from './phoneSettings';

const { getPhoneLocale, getTimeZone } = phoneSettings;

const firstTimeZone = getTimeZone();

/**
 * Languages in which the app has texts. To add a language, start here: the compiler then reports what else is missing.
 */
export const SUPPORTED_LANGUAGES = ['en', 'fr-CA'] as const;
export type Language = (typeof SUPPORTED_LANGUAGES)[number];
export const DEFAULT_LANGUAGE = 'en' satisfies Language;
/** Used if the phone reports no country. */
export const DEFAULT_REGION = 'US';

export const isSupportedLanguage = (code: string): code is Language =>
  (SUPPORTED_LANGUAGES as readonly string[]).includes(code);

/** Returns the language of the app's texts: English if there are none in the given language. */
export const toSupportedLanguage = (code: string): Language =>
  isSupportedLanguage(code) ? code : DEFAULT_LANGUAGE;

/**
 * Returns the phone's language: "fr-CA" for Canadian French, and the language without its country for all others ("en",
 * "fr", "de").
 */
function readLanguage(): string {
  const { languageCode, languageRegionCode } = getPhoneLocale();
  if (!languageCode) return DEFAULT_LANGUAGE;
  const regional = `${languageCode}-${languageRegionCode}`;
  return isSupportedLanguage(regional) ? regional : languageCode;
}

// The current language. Only `checkLanguageChange` updates it, so that texts and features always agree.
let language = readLanguage();
const listeners = new Set<(language: string) => void>();

function getCountry(): string {
  return getPhoneLocale().regionCode ?? '';
}

/**
 * Whether the user counts as American. A browser may report a language without a country, and English then counts as
 * American.
 */
function isAmerican(): boolean {
  return (getCountry() || (language === DEFAULT_LANGUAGE ? DEFAULT_REGION : '')) === 'US';
}

export const localeService = {
  /** Must be synchronous, because the translation library needs the language during its setup. */
  i18nLanguageDetector: { detect: () => language },

  /** Reads the phone's language again; called each time the app becomes active. */
  checkLanguageChange(): void {
    const current = readLanguage();
    if (current === language) return;
    language = current;
    for (const listener of listeners) listener(language);
  },

  onLanguageChange(listener: (language: string) => void): { remove(): void } {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },

  /**
   * Returns the language that decides which features the app has. This is always a language in which the app has texts.
   */
  getSupportedLanguage: () => toSupportedLanguage(language),

  /**
   * Whether the phone has moved to another time zone. All times and dates in the app are then wrong until it restarts.
   */
  hasLeftTimeZone: (now: number) => getTimeZone() !== firstTimeZone && !isEngineTimeZone(getTimeZone(), now),

  getLocale: getPhoneLocale,

  /** The phone's country code. Empty if it is unknown. */
  getCountry,

  getSupportedRegionCode: (): 'US' | 'GB' => (getCountry() === 'GB' ? 'GB' : 'US'),

  getTemperatureUnit: (): 'celsius' | 'fahrenheit' =>
    getPhoneLocale().temperatureUnit ?? (isAmerican() ? 'fahrenheit' : 'celsius'),

  getTimeZone,

  /**
   * Returns the units for cooking. Phones in Britain report the system "uk", which counts as metric, because cooks
   * there weigh in grams.
   */
  getMeasurementSystem(): 'metric' | 'us' {
    const system = getPhoneLocale().measurementSystem ?? (isAmerican() ? 'us' : 'metric');
    return system === 'us' ? 'us' : 'metric';
  },
};

phoneSettings.onChange?.(localeService.checkLanguageChange);
