import { capitalize, toTitleCase } from '@/base/text';
import { toSupportedLanguage } from '@/platform/locale';
import { i18n } from './i18n';
import { languages } from './languages';

/** Whether all words of a title have capitals. That is up to the language of the texts, not to the reader's. */
export const hasTitleCase = (): boolean => languages[toSupportedLanguage(i18n.language)].hasTitleCase;

/** A text in the capitals of a title: all words in English, the first one in French. */
export const toTitle = (text: string): string => (hasTitleCase() ? toTitleCase(text) : capitalize(text));
