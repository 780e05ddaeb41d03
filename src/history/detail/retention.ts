import { Errors } from '@/base/errors';
import { DAY_MS } from '@/base/time/days';
import { i18n } from '@/i18n/i18n';
import type { SessionGraphEntry } from '@/state/process/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Number of days for which the cloud keeps a cook's measurements. */
const retentionDay = 180;
const SOON_DAYS = 30;

interface Notice {
  icon: AnyIconName;
  color: ColorName;
  text: string;
}

/** Returns the number of days until the graph is deleted. 0 or less if it is already deleted. */
export const getDaysUntilGraphDeletion = (createdAt: string | undefined, now: number): number =>
  retentionDay - Math.floor((now - Date.parse(createdAt ?? '')) / DAY_MS);

/**
 * If a cook's last measurement was younger than this when the graph was requested, the cook may have continued since.
 */
const LATELY_MS = 3 * 3_600_000;

/** Whether the request for the graph has failed. The response that nothing was measured is not a failure. */
export const hasGraphRequestFailed = (entry: SessionGraphEntry | undefined): boolean =>
  Boolean(entry?.error && entry.error.code !== Errors.App.InvalidResponse.code);

/** Whether the cloud may have more measurements of a cook than the last request has returned. */
export function mayHaveMoreReadings(
  entry: SessionGraphEntry | undefined,
  createdAt: number,
  requestedAt: number,
): boolean {
  if (!entry || hasGraphRequestFailed(entry)) return true;
  return [createdAt, Date.parse(entry.time?.at(-1) ?? '')].some((at) => at > requestedAt - LATELY_MS);
}

export function getRetentionNotice(remainingDays: number): Notice {
  const t = i18n.bind('screens', 'cookingHistory');
  return remainingDays > SOON_DAYS
    ? { icon: 'infoSquare', color: 'lowEmphasis', text: t('graphKept') }
    : { icon: 'caution', color: 'warning', text: t('graphExpires', { count: remainingDays }) };
}
