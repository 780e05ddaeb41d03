import { secondsToTimeText } from '@/base/time/durations';
import { i18n } from './i18n';

/** How long a cook takes, in a line of text: "2 hrs 5 min", and "2 h 5 min" in French. */
export function formatCookTime(seconds: number | undefined): string {
  const text = secondsToTimeText(seconds);
  return i18n.language.startsWith('fr') ? text.replace(/hrs?/, 'h') : text;
}
