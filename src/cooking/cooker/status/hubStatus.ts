import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import type { StatusProps } from '@/devices/statusColors';
import { i18n } from '@/i18n/i18n';
import { getConnectionStatus } from './connectionStatus';
import type { StatusObject } from './statusObject';

/** A hub says only what it is missing: its probes speak for themselves. */
export function getHubStatus(input: StatusProps): StatusObject | undefined {
  if (input.hasTimeDrift) return undefined;
  const connectionStatus = getConnectionStatus(input, SMART_THERMOMETER_CATEGORY);
  if (connectionStatus) return connectionStatus;
  const { registered_list, is_bt_connected, is_wifi_connected } = input.device;
  if (registered_list?.length || !(is_bt_connected || is_wifi_connected)) return undefined;
  const t = i18n.bind('components', 'probeCard.status');
  return { icon: 'add', title: t('noProbes'), subtitle: t('noProbesDescription') };
}
