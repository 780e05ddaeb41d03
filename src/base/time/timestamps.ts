import { systemLog } from '@/base/log';

const MINUTE_MS = 60_000;

interface TimerReport {
  /** The timer's value in the report, in seconds. */
  remainingSecond?: number | null;
  currentTimestamp: number;
  stateTimestamp: number;
  /** If the reported value is above this limit, the timer isn't running. */
  timerLimit?: number | null;
  type?: string;
}

/** Returns the current value of a timer from an earlier report, in seconds. Below 0 if the timer has run out. */
export function getTimeInSecond(report: TimerReport): number | undefined {
  const { remainingSecond, currentTimestamp, stateTimestamp, timerLimit, type } = report;
  if (remainingSecond == null || (timerLimit != null && remainingSecond > timerLimit)) return undefined;
  const elapsed = Math.round((currentTimestamp - stateTimestamp) / 1000);
  return type === 'increment' ? remainingSecond + elapsed : remainingSecond - elapsed;
}

export type DateInput = Date | string | number;

export const isValidDateInput = (value: unknown): value is DateInput =>
  value instanceof Date || typeof value === 'string' || typeof value === 'number';

/** Returns a − b in whole seconds. Null if a time is missing or invalid. */
export function getTimeDifference(a?: DateInput | null, b?: DateInput | null): number | null {
  if (!a || !b) return null;
  const seconds = Math.round((new Date(a).getTime() - new Date(b).getTime()) / 1000);
  return Number.isNaN(seconds) ? null : seconds;
}

/** Returns a date whose UTC time is the phone's local time, as queries of the home feed require. */
export const getTimezoneOffsetDate = (now = Date.now()): Date =>
  new Date(now - new Date(now).getTimezoneOffset() * MINUTE_MS);

/**
 * Returns the phone's standard offset from UTC in hours, which ovens use as their time zone. Null outside the Americas
 * and Hawaii. January has standard time there, so daylight saving time has no effect.
 */
export function getTimezoneOffset(): number | null {
  try {
    const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
    if (!/^(US|America)\/|^Pacific\/Honolulu$/.test(timeZone ?? '')) return null;
    return -new Date(2024, 0, 1).getTimezoneOffset() / 60;
  } catch (error) {
    // The JavaScript engine doesn't know the phone's time zone. Return null, as for other unknown zones.
    systemLog.error('Error getting timezone offset:', error);
    return null;
  }
}

/** Returns a time like `09:05pm` in the phone's time zone. */
export function formatClockTime(time: DateInput): string {
  const [, clock] = formatDateTime(time);
  return clock.replace(/^(..:..):.. (.M)$/, (_, minutes, half) => minutes + half.toLowerCase());
}

/** Returns `['01/31/2026', '09:05:00 PM']` in the phone's time zone. */
export function formatDateTime(time: DateInput): [date: string, time: string] {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return ['Invalid Date', 'Invalid Date'];
  const join = (separator: string, ...parts: number[]) =>
    parts.map((part) => String(part).padStart(2, '0')).join(separator);
  const hours = date.getHours();
  const clock = join(':', hours % 12 || 12, date.getMinutes(), date.getSeconds());
  return [
    join('/', date.getMonth() + 1, date.getDate(), date.getFullYear()),
    `${clock} ${hours < 12 ? 'AM' : 'PM'}`,
  ];
}
