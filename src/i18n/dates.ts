import type { DateInput } from '@/base/time/timestamps';

/** `{{date, datetime(month: short; day: numeric)}}`: the options are Intl's. */
export function formatDate(value: unknown, language: string, options: Intl.DateTimeFormatOptions): string {
  if (!(value instanceof Date || typeof value === 'number' || typeof value === 'string')) return '';
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleDateString(language, options);
}

const english = {
  named: new Map([
    [-1, 'yesterday'],
    [0, 'today'],
    [1, 'tomorrow'],
  ]),
  past: (days: number) => `${days} days ago`,
  future: (days: number) => `in ${days} days`,
};
const french: typeof english = {
  named: new Map([
    [-2, 'avant-hier'],
    [-1, 'hier'],
    [0, 'aujourd’hui'],
    [1, 'demain'],
    [2, 'après-demain'],
  ]),
  past: (days) => `il y a ${days} jours`,
  future: (days) => `dans ${days} jours`,
};

/**
 * `{{val, relativetime(range: day; numeric: auto)}}`: a number of days from today in words. Android's JavaScript engine
 * has no Intl.RelativeTimeFormat.
 */
export function formatDay(days: unknown, language: string): string {
  if (typeof days !== 'number' || !Number.isFinite(days)) return '';
  const words = language.startsWith('fr') ? french : english;
  return words.named.get(days) ?? (days < 0 ? words.past(-days) : words.future(days));
}

/** "3:05 PM", and "15 h 05" in French. */
export function formatTimeOfDay(time: DateInput | undefined, language: string): string {
  const date = new Date(time ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleTimeString(language, { hour: 'numeric', minute: '2-digit' });
}
