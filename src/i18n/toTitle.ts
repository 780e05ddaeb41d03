import { capitalize, toTitleCase } from '@/base/text';
import { toSupportedLanguage } from '@/platform/locale';
import { i18n } from './i18n';
import { languageRules } from './languages';

/**
 * Whether every word of a title is capitalised. Depends on the language of the texts, which is English if the user's
 * language has no texts.
 */
export const hasTitleCase = (): boolean => languageRules[toSupportedLanguage(i18n.language)].hasTitleCase;

/** Capitalises a title: every word in English, only the first in French. */
export const toTitle = (text: string): string => (hasTitleCase() ? toTitleCase(text) : capitalize(text));
