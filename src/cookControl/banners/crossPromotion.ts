import { imageAssets } from '@/assets/imageAssets';
import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';

const { frontView, overhead } = imageAssets.devices;

/** What the shop offers to somebody who doesn't own it yet. */
export const offers = [
  { category: SMART_COOKER_CATEGORY, picture: frontView['TP21-6-WIFI'] },
  { category: SMART_THERMOMETER_CATEGORY, picture: overhead['TV12-3C-HUB'] },
  { category: SMART_TOAF_CATEGORY, picture: frontView['TV11-dark-screen'] },
] as const;

interface Dismissal {
  /** When the banner was closed, in ms. */
  date: number | undefined;
  /** Of the app at that time. */
  version: string | undefined;
}

/** A closed banner comes back with the next version of the app, or a calendar month later. */
export function mayShowAgain({ date, version }: Dismissal, appVersion: string, now: number): boolean {
  if (version !== appVersion) return true;
  if (date === undefined) return false;
  const monthAgo = new Date(now);
  const day = monthAgo.getDate();
  monthAgo.setMonth(monthAgo.getMonth() - 1);
  // A month before 31 March is the end of February, not 3 March.
  if (monthAgo.getDate() !== day) monthAgo.setDate(0);
  return date < monthAgo.getTime();
}
