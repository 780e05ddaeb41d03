import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import {
  deviceCategoryIdSelector,
  deviceRegisteredListSelector,
  gcLinkSelector,
} from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { getCurrentCookIds } from './cookOwner';
import { isProbeTaken } from './probeCooks';
import { hasProcessSelector, uniqueProcessesSelector } from './selectors';

/**
 * Whether an appliance has a cook that a firmware update would interrupt, because the appliance restarts. This includes
 * a cook that waits for a cooker's Start button.
 */
export function isCookInProgressSelector(state: RootState, props: { deviceId: string }): boolean {
  switch (deviceCategoryIdSelector(state, props)) {
    case SMART_COOKER_CATEGORY:
      return getCurrentCookIds(state, props).length > 0 || Boolean(gcLinkSelector(state, props));
    case SMART_THERMOMETER_CATEGORY: {
      const processes = uniqueProcessesSelector(state);
      return deviceRegisteredListSelector(state, props).some((address) => isProbeTaken(processes, address));
    }
    case SMART_TOAF_CATEGORY:
      return hasProcessSelector(state, props);
    default:
      return false;
  }
}
