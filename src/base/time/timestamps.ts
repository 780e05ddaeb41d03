import { systemLog } from '@/base/log';

const MINUTE_MS = 60_000;

interface TimerReport {
  /** The timer's value when it was reported. */
  remainingSecond?: number | null;
  currentTimestamp: number;
  stateTimestamp: number;
  /** A reported value above it is no running timer. */
  timerLimit?: number | null;
  type?: string;
}

/** The live value of a timer that was reported a while ago; below 0 once it has run out. */
export function getTimeInSecond(report: TimerReport): number | undefined {
  const { remainingSecond, currentTimestamp, stateTimestamp, timerLimit, type } = report;
  if (remainingSecond == null || (timerLimit != null && remainingSecond > timerLimit)) return undefined;
  const elapsed = Math.round((currentTimestamp - stateTimestamp) / 1000);
  return type === 'increment' ? remainingSecond + elapsed : remainingSecond - elapsed;
}

export type DateInput = Date | string | number;

export const isValidDateInput = (value: unknown): value is DateInput =>
  value instanceof Date || typeof value === 'string' || typeof value === 'number';

/** a − b in whole seconds, or null when one of them is no time. */
export function getTimeDifference(a?: DateInput | null, b?: DateInput | null): number | null {
  if (!a || !b) return null;
  const seconds = Math.round((new Date(a).getTime() - new Date(b).getTime()) / 1000);
  return Number.isNaN(seconds) ? null : seconds;
}

/** A date whose UTC reading is the phone's wall clock, as the feed's queries want it. */
export const getTimezoneOffsetDate = (now = Date.now()): Date =>
  new Date(now - new Date(now).getTimezoneOffset() * MINUTE_MS);

/**
 * The phone's standard offset from UTC in hours, which the ovens take as their time zone; null outside the Americas and Hawaii.
 * January is standard time there, so summer makes no difference.
 */
export function getTimezoneOffset(): number | null {
  try {
    const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
    if (!/^(US|America)\/|^Pacific\/Honolulu$/.test(timeZone ?? '')) return null;
    return -new Date(2024, 0, 1).getTimezoneOffset() / 60;
  } catch (error) {
    // Phones set to a zone that the JavaScript engine doesn't know.
    systemLog.error('Error getting timezone offset:', error);
    return null;
  }
}

/** `09:05pm` in the phone's time zone. */
export function formatClockTime(time: DateInput): string {
  const [, clock] = formatDateTime(time);
  return clock.replace(/^(..:..):.. (.M)$/, (_, minutes, half) => minutes + half.toLowerCase());
}

/** `['01/31/2026', '09:05:00 PM']` in the phone's time zone. */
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
