import { simplePluralizeWord } from '@/base/text';

/*
 * Formats durations in seconds for cook displays, timers and pickers, always in English. For texts in the app's
 * language, use `duration()` from the translations.
 */

type Seconds = number | null | undefined;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Rounds up to whole seconds before it splits them, so that the result never has 60 seconds. */
function toClock(seconds: number) {
  const total = Math.ceil(seconds);
  return { hours: Math.floor(total / 3600), minutes: Math.floor(total / 60) % 60, secs: total % 60 };
}

/** Returns `01:02:05`. Without `showAllTime`, returns only the two largest units, such as `01:02`. */
export function secondsToTime(seconds: Seconds, { showAllTime = true } = {}): string {
  const { hours, minutes, secs } = toClock(isPositive(seconds) ? seconds : 0);
  const units = showAllTime ? [hours, minutes, secs] : hours ? [hours, minutes] : [minutes, secs];
  return units.map(twoDigits).join(':');
}

/** Returns `1:02:05`, or `2:05` if it is less than an hour. */
export function formatTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60) % 60;
  const end = `:${twoDigits(Math.floor(seconds % 60))}`;
  return seconds < 3600 ? minutes + end : `${Math.floor(seconds / 3600)}:${twoDigits(minutes)}${end}`;
}

export interface TimeTextOptions {
  displayAtLeastOneMinute?: boolean;
  /**
   * Uses `h` and `m` instead of `hrs` and `min`. With `showSeconds`, leaves out the minutes if there are only seconds.
   */
  compact?: boolean;
  /** Rounds to the nearest minute. By default, seconds are dropped. */
  roundMinute?: boolean;
  showSeconds?: boolean;
  hasSpace?: boolean;
  /** With `showSeconds`, writes minutes and hours with two digits. */
  showAllTimeIfZero?: boolean;
}

/** Returns `1 hr 5 min`, or `01m 05s` with `showSeconds`. */
export function secondsToTimeText(seconds: Seconds, options: TimeTextOptions = {}): string {
  if (!isNumber(seconds)) return '';
  if (options.showSeconds) return withSeconds(seconds, options);

  const { displayAtLeastOneMinute, compact, roundMinute, hasSpace = true } = options;
  const total = Math.max(0, roundMinute ? Math.round(seconds / 60) : Math.floor(seconds / 60));
  const hours = Math.floor(total / 60);
  const minutes = total % 60;
  const space = hasSpace ? ' ' : '';
  const minuteText = (count: number) => `${count}${space}${compact ? 'm' : 'min'}`;

  if (hours === 0) return minuteText(minutes || (displayAtLeastOneMinute ? 1 : 0));
  const hourText = `${hours}${space}${compact ? 'h' : simplePluralizeWord('hr', hours)}`;
  return minutes ? `${hourText} ${minuteText(minutes)}` : hourText;
}

function withSeconds(seconds: number, { compact, showAllTimeIfZero = true }: TimeTextOptions): string {
  const write = showAllTimeIfZero ? twoDigits : String;
  const { hours, minutes, secs } = toClock(Math.max(0, seconds));
  if (hours) return `${write(hours)}h ${write(minutes)}m`;
  const secondText = `${twoDigits(secs)}s`;
  return compact && !minutes && secs ? secondText : `${write(minutes)}m ${secondText}`;
}

/** Returns `1 hour 5 minutes`. */
export function secondsToTimeLongText(seconds: Seconds): string {
  if (!isNumber(seconds)) return '';
  const total = Math.max(0, Math.floor(seconds / 60));
  const hour = Math.floor(total / 60);
  const minute = total % 60;
  const hourText = `${hour} ${simplePluralizeWord('hour', hour)}`;
  const minuteText = `${minute} ${simplePluralizeWord('minute', minute)}`;
  if (!hour) return minuteText;
  return minute ? `${hourText} ${minuteText}` : hourText;
}

/** Rounds to the nearest minute, but up within the first minute. */
export const roundToMinutes = (seconds: number): number =>
  seconds < 60 ? Math.ceil(seconds / 60) : Math.round(seconds / 60);

const isNumber = (value: Seconds): value is number => Number.isFinite(value);
const isPositive = (value: Seconds): value is number => isNumber(value) && value > 0;
