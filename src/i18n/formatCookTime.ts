import { secondsToTimeText } from '@/base/time/durations';
import { i18n } from './i18n';
import { getLanguageRules } from './languages';

/** Formats a cooking time within a sentence: "2 hrs 5 min", or "2 h 5 min" in French. */
export function formatCookTime(seconds: number | undefined): string {
  const { cookTime } = getLanguageRules(i18n.language);
  return secondsToTimeText(seconds).replace(/hrs?|min/g, (unit) => cookTime[unit as keyof typeof cookTime]);
}
