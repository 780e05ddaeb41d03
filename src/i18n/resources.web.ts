import { loadWithRetry } from '@/base/loadWithRetry';
import { isSupportedLanguage, type Language } from '@/platform/locale';
import { english } from './english';
import type * as phone from './resources';

/** Maximum number of attempts to load the texts. After that, the app starts in English. */
const ATTEMPTS = 3;

/**
 * Texts that are already loaded. English is part of the app, and other languages are downloaded only for users who need
 * them.
 */
export const resources: typeof phone.resources = { en: english };

const load: Record<Language, () => Promise<phone.LanguageTexts>> = {
  en: async () => english,
  'fr-CA': async () => (await import('./french')).french,
};

export const loadTexts: typeof phone.loadTexts = (language, attempts = ATTEMPTS) => {
  if (!isSupportedLanguage(language) || resources[language]) return undefined;
  return loadWithRetry(load[language], attempts).then((tables) => {
    resources[language] = tables;
  });
};
