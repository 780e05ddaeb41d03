import { type DateInput, getTimezoneOffsetDate } from '@/base/time/timestamps';
import { rulesOf } from './languages';

const formatters = new Map<string, Intl.DateTimeFormat>();

/** Phones take long to make a formatter. One that is kept would also keep the time zone of its first day, so it reads UTC. */
function format(date: Date, language: string, options: Intl.DateTimeFormatOptions): string {
  const key = language + JSON.stringify(options);
  const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(language, { ...options, timeZone: 'UTC' });
  formatters.set(key, formatter);
  return formatter.format(getTimezoneOffsetDate(date.getTime()));
}

/** `{{date, datetime(month: short; day: numeric)}}`: the options are Intl's. */
export function formatDate(value: unknown, language: string, options: Intl.DateTimeFormatOptions): string {
  if (!(value instanceof Date || typeof value === 'number' || typeof value === 'string')) return '';
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? '' : format(date, language, options);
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
  return format(date, language, { hour: 'numeric', minute: '2-digit' });
}
