import { secondsToTimeText } from '@/base/time/durations';
import { i18n } from './i18n';
import { rulesOf } from './languages';

/** How long a cook takes, in a line of text: "2 hrs 5 min", and "2 h 5 min" in French. */
export function formatCookTime(seconds: number | undefined): string {
  const { cookTime } = rulesOf(i18n.language);
  return secondsToTimeText(seconds).replace(/hrs?|min/g, (unit) => cookTime[unit as keyof typeof cookTime]);
}
