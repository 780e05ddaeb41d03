import { DEFAULT_LANGUAGE, type Language, SUPPORTED_LANGUAGES } from '@/platform/locale';

export type Unit = 'hour' | 'minute' | 'second';
export type UnitStyle = 'narrow' | 'short' | 'long';

/** What stands behind a unit's amount, with the blank before it; a pair is singular and plural. */
export type UnitNames = Record<Unit, string | readonly [one: string, other: string]>;

/** What differs by language, beside the texts in `resources/`. */
interface LanguageRules {
  /** Whether a number takes the singular. */
  isOne(count: number): boolean;
  decimalMark: string;
  /** Between a number and its degrees. */
  degreeSpace: string;
  /** Whether every word of a title has a capital, or the first alone. */
  hasTitleCase: boolean;
  /** Whether the end of a cook reads "05:30pm", or as the phone writes the time. */
  hasShortClock: boolean;
  /** Days by their distance from today. The phones' Intl knows no relative days. */
  days: {
    named: Readonly<Record<number, string>>;
    past(days: number): string;
    future(days: number): string;
  };
  /** The phones' Intl knows no durations. */
  durations: Record<UnitStyle, UnitNames>;
  /** Between the last two amounts of a duration, unless its units are single letters. */
  lastJoint: string;
  /** The units of a cook's time in a line of text. */
  cookTime: Record<'hr' | 'hrs' | 'min', string>;
  /** Whether the cloud has recipes, comments and profiles in it; without them the app has other tabs. */
  hasRecipes: boolean;
}

const NBSP = '\u00a0';
const narrow: UnitNames = { hour: 'h', minute: 'm', second: 's' };

export const languages: Readonly<Record<Language, LanguageRules>> = {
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
    lastJoint: ', ',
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
    lastJoint: ' et ',
    cookTime: { hr: 'h', hrs: 'h', min: 'min' },
    hasRecipes: false,
  },
};

const getPart = (code: string) => code.split('-', 1)[0];

/**
 * How numbers and times are written for somebody. All regions of a language write them alike, also where the texts are English:
 * in France as in Canada.
 */
export function rulesOf(code = ''): LanguageRules {
  const known =
    SUPPORTED_LANGUAGES.find((one) => one === code) ??
    SUPPORTED_LANGUAGES.find((one) => getPart(one) === getPart(code));
  return languages[known ?? DEFAULT_LANGUAGE];
}

/** The services of recipes and profiles speak no other language: in it alone people can read why they refuse. */
export const isSpokenByServices = (code: string): boolean => code === DEFAULT_LANGUAGE;
