import { isEngineIn } from './engineClock';
import { phoneSettings } from './phoneSettings';

const { getPhoneLocale, getTimeZone } = phoneSettings;

const firstTimeZone = getTimeZone();

/** The languages that have texts. A new one begins here: the compiler then asks for what else it needs. */
export const SUPPORTED_LANGUAGES = ['en', 'fr-CA'] as const;
export type Language = (typeof SUPPORTED_LANGUAGES)[number];
export const DEFAULT_LANGUAGE = 'en' satisfies Language;
/** Stands in when the phone names no country. */
export const DEFAULT_REGION = 'US';

export const isSupportedLanguage = (code: string): code is Language =>
  (SUPPORTED_LANGUAGES as readonly string[]).includes(code);

/** The language of the texts that the person reads: people who speak none of ours read English. */
export const toSupportedLanguage = (code: string): Language =>
  isSupportedLanguage(code) ? code : DEFAULT_LANGUAGE;

/** "fr-CA" for Canadian French; of any other language only the language itself ("en", "fr", "de"). */
function readLanguage(): string {
  const { languageCode, languageRegionCode } = getPhoneLocale();
  if (!languageCode) return DEFAULT_LANGUAGE;
  const regional = `${languageCode}-${languageRegionCode}`;
  return isSupportedLanguage(regional) ? regional : languageCode;
}

// Kept between checks, so that texts and features never disagree about the language.
let language = readLanguage();
const listeners = new Set<(language: string) => void>();

function getCountry(): string {
  return getPhoneLocale().regionCode ?? '';
}

/** A browser may name a language without a country. */
function isAmerican(): boolean {
  return (getCountry() || (language === DEFAULT_LANGUAGE ? DEFAULT_REGION : '')) === 'US';
}

export const localeService = {
  /** Answers at once, as the translator asks while it is set up. */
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

  /** The language that chooses features: one that has texts. */
  getSupportedLanguage: () => toSupportedLanguage(language),

  /** The phone has travelled: every time and day in the app is wrong until it starts anew. */
  hasLeftTimeZone: (now: number) => getTimeZone() !== firstTimeZone && !isEngineIn(getTimeZone(), now),

  getLocale: getPhoneLocale,

  /** The phone's country code, or the empty text. */
  getCountry,

  getSupportedRegionCode: (): 'US' | 'GB' => (getCountry() === 'GB' ? 'GB' : 'US'),

  getTemperatureUnit: (): 'celsius' | 'fahrenheit' =>
    getPhoneLocale().temperatureUnit ?? (isAmerican() ? 'fahrenheit' : 'celsius'),

  getTimeZone,

  /** Of the kitchen: British cooks weigh in grams, though the phone calls their system "uk". */
  getMeasurementSystem(): 'metric' | 'us' {
    const system = getPhoneLocale().measurementSystem ?? (isAmerican() ? 'us' : 'metric');
    return system === 'us' ? 'us' : 'metric';
  },
};

phoneSettings.onChange?.(localeService.checkLanguageChange);
