import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { getStatusColor, type StatusData } from '@/devices/statusColors';
import { getCookerStatus } from './cookerStatus';
import { getHubStatus } from './hubStatus';
import type { StatusBannerContent, StatusInput } from './statusBannerContent';

const NO_STATUS: StatusBannerContent = {};

/**
 * Returns the status of a cooker or a hub, or the problem that blocks it. Ovens have their own screen and no status
 * here.
 */
export function getStatusData(input: StatusInput): { statusObject: StatusBannerContent; color: StatusData } {
  const category = input.device.category_id || SMART_COOKER_CATEGORY;
  let statusObject = NO_STATUS;
  if (category === SMART_COOKER_CATEGORY) statusObject = getCookerStatus(input);
  if (category === SMART_THERMOMETER_CATEGORY) statusObject = getHubStatus(input) ?? NO_STATUS;
  return { statusObject, color: getStatusColor(input) };
}
