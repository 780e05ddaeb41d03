import { type DateInput, getTimezoneOffsetDate } from '@/base/time/timestamps';
import { getLanguageRules } from './languages';

const formatters = new Map<string, Intl.DateTimeFormat>();

/**
 * Formats a date in the phone's time zone. Creating a formatter is slow on phones, so formatters are cached. A cached
 * formatter would keep an old time zone. So all formatters use UTC, and get a date shifted by the phone's offset.
 */
function format(date: Date, language: string, options: Intl.DateTimeFormatOptions): string {
  const key = language + JSON.stringify(options);
  const formatter = formatters.get(key) ?? new Intl.DateTimeFormat(language, { ...options, timeZone: 'UTC' });
  formatters.set(key, formatter);
  return formatter.format(getTimezoneOffsetDate(date.getTime()));
}

/**
 * Formats a date in a text, such as `{{date, datetime(month: short; day: numeric)}}`. The options are those of
 * `Intl.DateTimeFormat`.
 */
export function formatDate(value: unknown, language: string, options: Intl.DateTimeFormatOptions): string {
  if (!(value instanceof Date || typeof value === 'number' || typeof value === 'string')) return '';
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? '' : format(date, language, options);
}

/**
 * Formats a number of days from today, such as "yesterday" for -1. Texts use it as `{{val, relativetime(range: day;
 * numeric: auto)}}`.
 */
export function formatRelativeDay(days: unknown, language: string): string {
  if (typeof days !== 'number' || !Number.isFinite(days)) return '';
  const { named, past, future } = getLanguageRules(language).days;
  return named[days] ?? (days < 0 ? past(-days) : future(days));
}

/** Formats the time of day: "3:05 PM", or "15 h 05" in French. */
export function formatTimeOfDay(time: DateInput | undefined, language: string): string {
  const date = new Date(time ?? '');
  if (Number.isNaN(date.getTime())) return '';
  return format(date, language, { hour: 'numeric', minute: '2-digit' });
}
