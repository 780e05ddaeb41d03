/**
 * Whether something happened less than `ms` ago. A time in the future was recorded before the phone's clock was set
 * back. It doesn't count as recent, because the time since then is unknown.
 */
export const isRecent = (at: number | undefined, ms: number, now: number): boolean =>
  at !== undefined && at <= now && now - at < ms;
