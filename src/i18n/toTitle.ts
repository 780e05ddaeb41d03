import { capitalize, toTitleCase } from '@/base/text';
import { i18n } from './i18n';

/** A text in the capitals of a title: all words in English, the first one in French. */
export const toTitle = (text: string): string =>
  i18n.language.startsWith('fr') ? capitalize(text) : toTitleCase(text);
