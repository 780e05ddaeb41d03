import { loadPatiently } from '@/base/loadPatiently';
import { isSupportedLanguage, type Language } from '@/platform/locale';
import { english } from './english';
import type * as phone from './resources';

/** The app doesn't draw before: after these it begins in English. */
const ATTEMPTS = 3;

/** English is there at once; nobody has to download the texts of a language that they don't read. */
export const resources: typeof phone.resources = { en: english };

const load: Record<Language, () => Promise<phone.Tables>> = {
  en: async () => english,
  'fr-CA': async () => (await import('./french')).french,
};

export const loadTexts: typeof phone.loadTexts = (language, attempts = ATTEMPTS) => {
  if (!isSupportedLanguage(language) || resources[language]) return undefined;
  return loadPatiently(load[language], attempts).then((tables) => {
    resources[language] = tables;
  });
};
