import { roundWeight } from '@/base/weight';
import { i18n } from './i18n';
import { rulesOf } from './languages';

/** The number alone: "250" grams, "8.8" ounces. */
export function formatWeightNumber(weight: number, isGram: boolean): string {
  const text = roundWeight(weight, isGram).toFixed(isGram ? 0 : 1);
  return text.replace('.', rulesOf(i18n.language).decimalMark);
}

/** A weight, given in the unit that it is shown in: "250 gr", "8.8 oz". */
export function formatWeight(weight: number, isGram: boolean): string {
  const t = i18n.bind('common', 'unit');
  return `${formatWeightNumber(weight, isGram)}\u00a0${t(isGram ? 'gr' : 'oz')}`;
}
