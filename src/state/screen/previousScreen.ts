import type { ScreenName } from '@/navigation/screens';
import { getStore } from '@/state/access/store';

/** The screen from which somebody came to `current`. As that one opens, the router may not have told of it yet. */
export function getPreviousScreen(current: ScreenName): string {
  const { screenLocation, lastLocation } = getStore().getState().Screen;
  return screenLocation === current ? lastLocation : screenLocation;
}
