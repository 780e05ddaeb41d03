import { systemLog } from '@/base/log';
import { DEFAULT_LANGUAGE, localeService } from '@/platform/locale';
import { formatDate, formatRelativeDay } from './dates';
import { createCachedFormatter, durationFormatter } from './duration';
import type { EntryAt, KnownKey, Namespace } from './keys';
import { loadTexts, resources } from './resources';
import { createTranslator, type TextEntry, type TextRun, type TextValues } from './translator';

export { resources };

/** Namespace of all keys that don't contain a namespace. */
export const defaultNS = 'common';

/**
 * Returns texts of one namespace, below one key prefix. A key that names a namespace itself, such as
 * "screens:basket.linkCopied", ignores both.
 */
export interface Translate<N extends Namespace = typeof defaultNS, P extends string = ''> {
  <K extends string>(
    key: KnownKey<K, N, P, TextEntry>,
    values: TextValues & { returnObjects: true },
  ): EntryAt<K, N, P>;
  <K extends string>(key: KnownKey<K, N, P>, values?: TextValues): string;
  /** Returns the text in parts, for `Trans`. Each part has the number of the tag around it. */
  runs<K extends string>(key: KnownKey<K, N, P>, values?: TextValues): TextRun[];
}

const formatDuration = createCachedFormatter(durationFormatter);

const reportedKeys = new Set<string>();

/**
 * Logs a missing key once. Only keys that are built from values can be missing, because the compiler checks all others.
 */
function onMissing(key: string): void {
  if (reportedKeys.has(key)) return;
  reportedKeys.add(key);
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
      relativetime: formatRelativeDay,
    },
  });

let language = localeService.i18nLanguageDetector.detect();
let translator = createTranslatorFor(language);
const bindings = new Map<string, Translate>();
const listeners = new Set<() => void>();

/**
 * Resolves once the texts of the user's language are loaded. The app renders only after that, because it would show
 * English first. Only browsers in another language have to wait.
 */
export const textsReady = switchLanguage(language);

localeService.onLanguageChange(switchLanguage);

function switchLanguage(newLanguage: string): Promise<void> | undefined {
  const switchOver = () => {
    // Ignore these texts if the phone's language has changed again while they were loading.
    if (newLanguage !== localeService.i18nLanguageDetector.detect()) return;
    language = newLanguage;
    translator = createTranslatorFor(language);
    bindings.clear();
    for (const listener of listeners) listener();
  };
  const loading = loadTexts(newLanguage);
  if (!loading) return void switchOver();
  return loading
    .catch((error) => {
      systemLog.error('Failed to load texts, using English instead:', error);
      loadTexts(newLanguage, Number.POSITIVE_INFINITY)?.then(switchOver);
    })
    .then(switchOver);
}

/** Returns the same function until the language changes, so that views can list it as a dependency of their effects. */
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
      (key: string, values?: TextValues) => (values?.returnObjects ? group : text)(full(key), values),
      { runs: (key: string, values?: TextValues) => runs(full(key), values) },
    ) as Translate;
    bindings.set(prefix, t);
  }
  return t as unknown as Translate<N, P>;
}

/** The app's texts in the phone's language. If that changes while the app runs, the texts follow. */
export const i18n = {
  get language() {
    return language;
  },
  t: ((key: string, values?: TextValues) => bind()(key, values)) as Translate,
  exists: (key: string, values?: TextValues) =>
    translator.exists(key.includes(':') ? key : `${defaultNS}:${key}`, values),
  bind,
  onChange(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
