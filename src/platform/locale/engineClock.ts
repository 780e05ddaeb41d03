const clocks = new Map<string, Intl.DateTimeFormat>();

function readClock(timeZone: string, now: number): string {
  const clock =
    clocks.get(timeZone) ??
    new Intl.DateTimeFormat('en-US', { timeZone, hourCycle: 'h23', hour: '2-digit', minute: '2-digit' });
  clocks.set(timeZone, clock);
  return clock.format(now);
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Whether the engine that runs the app counts its hours in this time zone. Phones' engines keep that of their start. */
export function isEngineIn(timeZone: string, now: number): boolean {
  const date = new Date(now);
  try {
    return readClock(timeZone, now) === `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  } catch {
    // It doesn't know the zone.
    return false;
  }
}
