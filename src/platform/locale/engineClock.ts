const clocks = new Map<string, Intl.DateTimeFormat>();

function readClock(timeZone: string, now: number): string {
  const clock =
    clocks.get(timeZone) ??
    new Intl.DateTimeFormat('en-US', { timeZone, hourCycle: 'h23', hour: '2-digit', minute: '2-digit' });
  clocks.set(timeZone, clock);
  return clock.format(now);
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/**
 * Whether the JavaScript engine's clock shows the time of this time zone. On phones, the engine keeps the time zone in
 * which the app was started.
 */
export function isEngineTimeZone(timeZone: string, now: number): boolean {
  const date = new Date(now);
  try {
    return readClock(timeZone, now) === `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  } catch {
    // Return false if the engine doesn't know the time zone. It then throws an error.
    return false;
  }
}
