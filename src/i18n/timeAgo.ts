import { i18n } from './i18n';

const MINUTE_SEC = 60;
const HOUR_SEC = 60 * MINUTE_SEC;
const DAY_SEC = 24 * HOUR_SEC;

const UNITS = [
  [365 * DAY_SEC, 'year'],
  [30 * DAY_SEC, 'month'],
  [7 * DAY_SEC, 'week'],
  [DAY_SEC, 'day'],
  [HOUR_SEC, 'hour'],
  [MINUTE_SEC, 'minute'],
] as const;

/**
 * Returns how long ago something was, such as "3 days ago", or an empty text if `time` isn't a date. Times in the
 * future count as "just now", because the phone's clock may be slow. `Intl.RelativeTimeFormat` isn't used, because
 * Android's JavaScript engine lacks it.
 */
export function timeAgo(time: string, now: number): string {
  const seconds = (now - Date.parse(time)) / 1000;
  if (Number.isNaN(seconds)) return '';
  const [size, name] = UNITS.find(([unit]) => seconds >= unit) ?? [];
  const t = i18n.bind('common', 'timeAgo');
  if (!size) return t('now');
  return t(name, { count: Math.floor(seconds / size) });
}
