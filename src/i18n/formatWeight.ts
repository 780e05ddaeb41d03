import { roundWeight } from '@/base/weight';
import { i18n } from './i18n';
import { getLanguageRules } from './languages';

/** Formats a weight without its unit: "250" for grams, "8.8" for ounces. */
export function formatWeightNumber(weight: number, isGram: boolean): string {
  const text = roundWeight(weight, isGram).toFixed(isGram ? 0 : 1);
  return text.replace('.', getLanguageRules(i18n.language).decimalMark);
}

/** Formats a weight that is already in the unit of the text: "250 gr", "8.8 oz". */
export function formatWeight(weight: number, isGram: boolean): string {
  const t = i18n.bind('common', 'unit');
  return `${formatWeightNumber(weight, isGram)}\u00a0${t(isGram ? 'gr' : 'oz')}`;
}
