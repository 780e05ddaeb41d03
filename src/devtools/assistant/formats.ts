/** Returns "1h 30m" for "PT1H30M". Other formats are returned unchanged. */
export function parseDuration(duration = ''): string {
  if (!duration) return '-';
  const found = /PT(?:(\d+)H)?(?:(\d+)M)?/.exec(duration);
  if (!found) return duration;
  const [hours, minutes] = [Number(found[1] ?? 0), Number(found[2] ?? 0)];
  return [hours && `${hours}h`, minutes && `${minutes}m`].filter(Boolean).join(' ') || '-';
}

/** Returns for example "45s" or "1m 05s". */
export function formatElapsed(ms: number): string {
  const seconds = Math.max(0, Math.floor(ms / 1000));
  if (seconds < 60) return `${seconds}s`;
  return `${Math.floor(seconds / 60)}m ${String(seconds % 60).padStart(2, '0')}s`;
}

/** Divides a text into short parts, because `Typography` cuts off a long one. */
export const splitText = (text: string) => text.match(/[\s\S]{1,1000}/gu);
