import { simplePluralizeWord } from '@/base/text';

/*
 * Durations in seconds as the cook displays, timers and pickers write them, in English everywhere. Texts that follow
 * the app's language come from `duration()` in the translations.
 */

type Seconds = number | null | undefined;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** A started second counts, and the sixtieth makes a minute. */
function toClock(seconds: number) {
  const total = Math.ceil(seconds);
  return { hours: Math.floor(total / 3600), minutes: Math.floor(total / 60) % 60, secs: total % 60 };
}

/** `01:02:05`; without `showAllTime` its two leading units, `01:02`. */
export function secondsToTime(seconds: Seconds, { showAllTime = true } = {}): string {
  const { hours, minutes, secs } = toClock(isPositive(seconds) ? seconds : 0);
  const units = showAllTime ? [hours, minutes, secs] : hours ? [hours, minutes] : [minutes, secs];
  return units.map(twoDigits).join(':');
}

/** `1:02:05`, and `2:05` in the first hour. */
export function formatTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60) % 60;
  const end = `:${twoDigits(Math.floor(seconds % 60))}`;
  return seconds < 3600 ? minutes + end : `${Math.floor(seconds / 3600)}:${twoDigits(minutes)}${end}`;
}

export interface TimeTextOptions {
  displayAtLeastOneMinute?: boolean;
  /** `h` and `m` instead of `hrs` and `min`; with `showSeconds`, no minutes where there are none. */
  compact?: boolean;
  /** Rounds to the nearest minute instead of dropping the seconds. */
  roundMinute?: boolean;
  showSeconds?: boolean;
  hasSpace?: boolean;
  /** With `showSeconds`: minutes and hours have two digits. */
  showAllTimeIfZero?: boolean;
}

/** `1 hr 5 min`, or with `showSeconds` `01m 05s`. */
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

/** `1 hour 5 minutes`. */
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

/** A started first minute counts; after that the nearest. */
export const roundToMinutes = (seconds: number): number =>
  seconds < 60 ? Math.ceil(seconds / 60) : Math.round(seconds / 60);

const isNumber = (value: Seconds): value is number => Number.isFinite(value);
const isPositive = (value: Seconds): value is number => isNumber(value) && value > 0;
