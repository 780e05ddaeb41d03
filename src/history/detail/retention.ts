import { Errors } from '@/base/errors';
import { DAY_MS } from '@/base/time/days';
import { i18n } from '@/i18n/i18n';
import type { SessionGraphEntry } from '@/state/process/types';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import type { ColorName } from '@/ui/design/tokens/colors';

/** How many days the cloud keeps a cook's measurements. */
const retentionDay = 180;
const SOON_DAYS = 30;

interface Notice {
  icon: AnyIconName;
  color: ColorName;
  text: string;
}

/** For how many more days there is a graph; 0 or less when it has gone. */
export const getRemainingDays = (createdAt: string | undefined, now: number): number =>
  retentionDay - Math.floor((now - Date.parse(createdAt ?? '')) / DAY_MS);

/** A cook that was measured so shortly before its graph was asked for may have gone on since. */
const LATELY_MS = 3 * 3_600_000;

/** A request that got lost says nothing about the cook, unlike the answer that nothing was measured. */
export const isUnanswered = (held: SessionGraphEntry | undefined): boolean =>
  Boolean(held?.error && held.error.code !== Errors.App.InvalidResponse.code);

/** Whether the cloud may know more of a cook than what it was asked for before. */
export function mayHaveMore(
  held: SessionGraphEntry | undefined,
  createdAt: number,
  askedAt: number,
): boolean {
  if (!held || isUnanswered(held)) return true;
  return [createdAt, Date.parse(held.time?.at(-1) ?? '')].some((at) => at > askedAt - LATELY_MS);
}

export function getRetentionNotice(remainingDays: number): Notice {
  const t = i18n.bind('screens', 'cookingHistory');
  return remainingDays > SOON_DAYS
    ? { icon: 'infoSquare', color: 'lowEmphasis', text: t('graphKept') }
    : { icon: 'caution', color: 'warning', text: t('graphExpires', { count: remainingDays }) };
}
