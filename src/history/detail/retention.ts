import { replaceStringValues } from '@/base/text';
import { DAY_MS } from '@/base/time/days';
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

const retentionData: Notice = {
  icon: 'infoSquare',
  color: 'lowEmphasis',
  text: 'Graph and complete session data are only available for 6 months.',
};
const lessThanAMonthRetentionData: Notice = {
  icon: 'caution',
  color: 'warning',
  text: 'Graph and some session data will expire in {remaining_day} days.',
};

/** For how many more days there is a graph; 0 or less when it has gone. */
export const getRemainingDays = (createdAt: string | undefined, now: number): number =>
  retentionDay - Math.floor((now - Date.parse(createdAt ?? '')) / DAY_MS);

export function getRetentionNotice(remaining_day: number): Notice {
  if (remaining_day > SOON_DAYS) return retentionData;
  const { text, ...look } = lessThanAMonthRetentionData;
  return { ...look, text: replaceStringValues(text, { remaining_day }) };
}
