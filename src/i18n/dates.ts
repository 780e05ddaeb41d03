import type { DateInput } from '@/base/time/timestamps';
import { rulesOf } from './languages';

/** `{{date, datetime(month: short; day: numeric)}}`: the options are Intl's. */
export function formatDate(value: unknown, language: string, options: Intl.DateTimeFormatOptions): string {
  if (!(value instanceof Date || typeof value === 'number' || typeof value === 'string')) return '';
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleDateString(language, options);
}

/** `{{val, relativetime(range: day; numeric: auto)}}`: a number of days from today in words. */
export function formatDay(days: unknown, language: string): string {
  if (typeof days !== 'number' || !Number.isFinite(days)) return '';
  const { named, past, future } = rulesOf(language).days;
  return named[days] ?? (days < 0 ? past(-days) : future(days));
}

/** "3:05 PM", and "15 h 05" in French. */
export function formatTimeOfDay(time: DateInput | undefined, language: string): string {
  const date = new Date(time ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleTimeString(language, { hour: 'numeric', minute: '2-digit' });
}
