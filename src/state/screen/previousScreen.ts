import type { ScreenName } from '@/navigation/screens';
import { getStore } from '@/state/access/store';

/**
 * Returns the screen from which the user came to `current`. Works even while `current` opens, when the state may still
 * contain the earlier screen as the current one.
 */
export function getPreviousScreen(current: ScreenName): string {
  const { screenLocation, lastLocation } = getStore().getState().Screen;
  return screenLocation === current ? lastLocation : screenLocation;
}
