/**
 * Hours in which support answers the telephone, for each weekday from Sunday to Saturday. In minutes since midnight.
 * Undefined if the office is closed all day.
 */
const OFFICE_HOURS: readonly ([start: number, end: number] | undefined)[] = [
  undefined,
  [9 * 60, 17 * 60],
  [9 * 60, 17 * 60],
  [9 * 60, 17 * 60],
  [9 * 60, 17 * 60],
  [9 * 60, 14 * 60],
  undefined,
];

const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

let formatter: Intl.DateTimeFormat | undefined;

/**
 * Returns the formatter for the office's local time. It is created only once, because that takes several milliseconds
 * and the drawers of every cook check the office hours.
 */
function getFormatter(): Intl.DateTimeFormat {
  formatter ??= new Intl.DateTimeFormat('en-US', {
    timeZone: 'America/New_York',
    hourCycle: 'h23',
    weekday: 'short',
    hour: 'numeric',
    minute: 'numeric',
  });
  return formatter;
}

/** Whether the support answers its telephone at the given time (in ms). The office is in New York. */
export function isOfficeOpen(now: number): boolean {
  const parts = getFormatter().formatToParts(now);
  const read = (type: string) => parts.find((part) => part.type === type)?.value ?? '';
  const hours = OFFICE_HOURS[WEEKDAYS.indexOf(read('weekday'))];
  if (!hours) return false;
  const [start, end] = hours;
  const minute = Number(read('hour')) * 60 + Number(read('minute')) + (now % 60_000) / 60_000;
  return minute > start && minute < end;
}
