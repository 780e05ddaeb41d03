import { DEFAULT_LANGUAGE, type Language, SUPPORTED_LANGUAGES } from '@/platform/locale';

export type TimeUnit = 'hour' | 'minute' | 'second';
export type UnitStyle = 'narrow' | 'short' | 'long';

/** For each unit, the text after its amount, including the space between them. A pair contains singular and plural. */
export type UnitNames = Record<TimeUnit, string | readonly [one: string, other: string]>;

/** Differences between languages, apart from the texts in `resources/`. */
interface LanguageRules {
  /** Whether a text with this count needs the singular. */
  isOne(count: number): boolean;
  decimalMark: string;
  /** Text between a number and the degree sign: a space, or nothing. */
  degreeSpace: string;
  /** Whether every word of a title is capitalised. Otherwise only the first one is. */
  hasTitleCase: boolean;
  /** Whether a cook's end time has the short form "05:30pm". Otherwise it has the usual time format of the language. */
  hasShortClock: boolean;
  /**
   * Texts for days relative to today, such as "yesterday". They are written out, because phones lack the `Intl`
   * functions for them.
   */
  days: {
    named: Readonly<Record<number, string>>;
    past(days: number): string;
    future(days: number): string;
  };
  /** Unit names in durations. They are written out, because phones lack the `Intl` functions for them. */
  durations: Record<UnitStyle, UnitNames>;
  /** Text between the last two units of a duration. The style `narrow` doesn't use it. */
  lastSeparator: string;
  /** Unit names in a cooking time within a sentence. */
  cookTime: Record<'hr' | 'hrs' | 'min', string>;
  /**
   * Whether the cloud has recipes, comments and profiles in this language. If not, the app shows a different set of
   * tabs.
   */
  hasRecipes: boolean;
}

const NBSP = '\u00a0';
const narrow: UnitNames = { hour: 'h', minute: 'm', second: 's' };

export const languageRules: Readonly<Record<Language, LanguageRules>> = {
  en: {
    isOne: (count) => Math.abs(count) === 1,
    decimalMark: '.',
    degreeSpace: '',
    hasTitleCase: true,
    hasShortClock: true,
    days: {
      named: { [-1]: 'yesterday', 0: 'today', 1: 'tomorrow' },
      past: (days) => `${days} days ago`,
      future: (days) => `in ${days} days`,
    },
    durations: {
      narrow,
      short: { hour: ' hr', minute: ' min', second: ' sec' },
      long: {
        hour: [' hour', ' hours'],
        minute: [' minute', ' minutes'],
        second: [' second', ' seconds'],
      },
    },
    lastSeparator: ', ',
    cookTime: { hr: 'hr', hrs: 'hrs', min: 'min' },
    hasRecipes: true,
  },
  'fr-CA': {
    isOne: (count) => Math.abs(count) < 2,
    decimalMark: ',',
    degreeSpace: NBSP,
    hasTitleCase: false,
    hasShortClock: false,
    days: {
      named: { [-2]: 'avant-hier', [-1]: 'hier', 0: 'aujourd’hui', 1: 'demain', 2: 'après-demain' },
      past: (days) => `il y a ${days} jours`,
      future: (days) => `dans ${days} jours`,
    },
    durations: {
      narrow,
      short: { hour: `${NBSP}h`, minute: `${NBSP}min`, second: `${NBSP}s` },
      long: {
        hour: [`${NBSP}heure`, `${NBSP}heures`],
        minute: [`${NBSP}minute`, `${NBSP}minutes`],
        second: [`${NBSP}seconde`, `${NBSP}secondes`],
      },
    },
    lastSeparator: ' et ',
    cookTime: { hr: 'h', hrs: 'h', min: 'min' },
    hasRecipes: false,
  },
};

const getBaseLanguage = (code: string) => code.split('-', 1)[0];

/**
 * Returns the rules for numbers and times in a language. A region without rules gets those of another region with the
 * same language. So France gets the rules of French Canada, although its texts are English.
 */
export function getLanguageRules(code = ''): LanguageRules {
  const known =
    SUPPORTED_LANGUAGES.find((one) => one === code) ??
    SUPPORTED_LANGUAGES.find((one) => getBaseLanguage(one) === getBaseLanguage(code));
  return languageRules[known ?? DEFAULT_LANGUAGE];
}

/**
 * Whether the services for recipes and profiles write in this language. They explain refused requests only in English.
 */
export const isServiceLanguage = (code: string): boolean => code === DEFAULT_LANGUAGE;
