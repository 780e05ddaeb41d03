import { imageAssets } from '@/assets/imageAssets';
import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';

const { frontView, overhead } = imageAssets.devices;

export const promotedAppliances = [
  { category: SMART_COOKER_CATEGORY, picture: frontView['TP21-6-WIFI'] },
  { category: SMART_THERMOMETER_CATEGORY, picture: overhead['TV12-3C-HUB'] },
  { category: SMART_TOAF_CATEGORY, picture: frontView['TV11-dark-screen'] },
] as const;

interface Dismissal {
  /** Time when the banner was closed, in ms since 1970. */
  date: number | undefined;
  /** Version of the app when the banner was closed. */
  version: string | undefined;
}

/** Returns whether a closed banner is shown again: after an app update, or a calendar month later. */
export function canShowBannerAgain({ date, version }: Dismissal, appVersion: string, now: number): boolean {
  if (version !== appVersion) return true;
  if (date === undefined) return false;
  const monthAgo = new Date(now);
  const day = monthAgo.getDate();
  monthAgo.setMonth(monthAgo.getMonth() - 1);
  // Use the last day of the previous month if that month is shorter: a month before 31 March is the end of February,
  // not 3 March.
  if (monthAgo.getDate() !== day) monthAgo.setDate(0);
  return date < monthAgo.getTime();
}
