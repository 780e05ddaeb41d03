import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import type { StatusProps } from '@/devices/statusColors';
import { i18n } from '@/i18n/i18n';
import { isConnected } from '@/state/device/reachability';
import { getConnectionStatus } from './connectionStatus';
import type { StatusBannerContent } from './statusBannerContent';

/**
 * Returns the status of a hub that isn't connected or has no probes. Otherwise undefined, because probes show their own
 * status.
 */
export function getHubStatus(input: StatusProps): StatusBannerContent | undefined {
  if (input.hasTimeDrift) return undefined;
  const connectionStatus = getConnectionStatus(input, SMART_THERMOMETER_CATEGORY);
  if (connectionStatus) return connectionStatus;
  if (input.device.registered_list?.length || !isConnected(input.device)) return undefined;
  const t = i18n.bind('components', 'probeCard.status');
  return { icon: 'add', title: t('noProbes'), subtitle: t('noProbesDescription') };
}
