import { systemLog } from '@/base/log';
import { DEFAULT_LANGUAGE, localeService } from '@/platform/locale';
import { formatDate, formatDay } from './dates';
import { createCachedFormatter, durationFormatter } from './duration';
import type { EntryAt, KnownKey, Namespace } from './keys';
import { loadTexts, resources } from './resources';
import { createTranslator, type Entry, type Run, type Values } from './translator';

export { resources };

/** The namespace of a key that names none. */
export const defaultNS = 'common';

/** Gives the texts of one namespace and key prefix; a key that names its namespace is found wherever it is. */
export interface Translate<N extends Namespace = typeof defaultNS, P extends string = ''> {
  <K extends string>(
    key: KnownKey<K, N, P, Entry>,
    values: Values & { returnObjects: true },
  ): EntryAt<K, N, P>;
  <K extends string>(key: KnownKey<K, N, P>, values?: Values): string;
  /** For `Trans`: the text in runs, with the number of the tag around each. */
  runs<K extends string>(key: KnownKey<K, N, P>, values?: Values): Run[];
}

const formatDuration = createCachedFormatter(durationFormatter);

const missing = new Set<string>();

/** Keys that are built from values pass the compiler, and then a text has a hole that nobody notices. */
function onMissing(key: string): void {
  if (missing.has(key)) return;
  missing.add(key);
  systemLog.warn('No text for the key:', key);
}

const createTranslatorFor = (code: string) =>
  createTranslator({
    language: code,
    fallbackLanguage: DEFAULT_LANGUAGE,
    tables: resources,
    onMissing,
    formatters: {
      duration: (value, locale, options, values) => formatDuration(value, locale, { ...values, ...options }),
      datetime: formatDate,
      relativetime: formatDay,
    },
  });

let language = localeService.i18nLanguageDetector.detect();
let translator = createTranslatorFor(language);
const bindings = new Map<string, Translate>();
const listeners = new Set<() => void>();

/** The app draws once this is settled, so that no English flashes up first; only a French browser has to wait. */
export const textsReady = follow(language);

localeService.onLanguageChange(follow);

function follow(wanted: string): Promise<void> | undefined {
  const switchOver = () => {
    // It may have changed once more while the texts came.
    if (wanted !== localeService.i18nLanguageDetector.detect()) return;
    language = wanted;
    translator = createTranslatorFor(language);
    bindings.clear();
    for (const listener of listeners) listener();
  };
  const loading = loadTexts(wanted);
  if (!loading) return void switchOver();
  return loading
    .catch((error) => {
      systemLog.error('Texts did not load, English stands in:', error);
      loadTexts(wanted, Number.POSITIVE_INFINITY)?.then(switchOver);
    })
    .then(switchOver);
}

/** The same function as long as the language stays, so that views can depend on it. */
function bind<N extends Namespace = typeof defaultNS, P extends string = ''>(
  namespace?: N,
  keyPrefix?: P,
): Translate<N, P> {
  const prefix = `${namespace ?? defaultNS}:${keyPrefix ? `${keyPrefix}.` : ''}`;
  let t = bindings.get(prefix);
  if (!t) {
    const { text, group, runs } = translator;
    const full = (key: string) => (key.includes(':') ? key : prefix + key);
    t = Object.assign(
      (key: string, values?: Values) => (values?.returnObjects ? group : text)(full(key), values),
      { runs: (key: string, values?: Values) => runs(full(key), values) },
    ) as Translate;
    bindings.set(prefix, t);
  }
  return t as unknown as Translate<N, P>;
}

/** The app's texts in the phone's language, which is followed while the app runs. */
export const i18n = {
  get language() {
    return language;
  },
  t: ((key: string, values?: Values) => bind()(key, values)) as Translate,
  exists: (key: string, values?: Values) =>
    translator.exists(key.includes(':') ? key : `${defaultNS}:${key}`, values),
  bind,
  onChange(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
