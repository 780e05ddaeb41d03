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
 * How long ago something was: "3 days ago". Nothing for what is no time. The phone's clock may be behind the service's.
 * Android's JavaScript engine has no Intl.RelativeTimeFormat.
 */
export function timeAgo(time: string, now: number): string {
  const seconds = (now - Date.parse(time)) / 1000;
  if (Number.isNaN(seconds)) return '';
  const [size, name] = UNITS.find(([unit]) => seconds >= unit) ?? [];
  const t = i18n.bind('common', 'timeAgo');
  if (!size) return t('now');
  return t(name, { count: Math.floor(seconds / size) });
}
