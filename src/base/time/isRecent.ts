/**
 * Whether something was less than `ms` ago. What lies ahead was noted before somebody set the phone's clock back, which may
 * be an hour: it says nothing of the time since.
 */
export const isRecent = (at: number | undefined, ms: number, now: number): boolean =>
  at !== undefined && at <= now && now - at < ms;
