import { smartToafTypes } from '@/base/catalogue/appliances';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { isProbeAtHubSelector } from '@/state/device/docks';
import { isHubReachableSelector, isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { isInternetReachableSelector, isReconnectingSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { operatingWarningByProbeAddressSelector } from './selectors';

/** Whether this phone receives a cook's reports, and if not, which connection is down. */
export const CookConnection = {
  Connected: 'connected',
  /** The cloud hasn't reported yet whether the appliance is online. Until then, nothing counts as disconnected. */
  Awaited: 'awaited',
  /** The phone is offline and has no other connection to the appliance. */
  PhoneOffline: 'phoneOffline',
  /** The phone can't reach the cloud. The appliance may still be connected to the cloud. */
  CloudLost: 'cloudLost',
  /** The appliance has no power or no Wi-Fi. */
  ApplianceLost: 'applianceLost',
  /** The hub is connected, but doesn't receive the probe's readings. */
  ProbeLost: 'probeLost',
} as const;
export type CookConnection = (typeof CookConnection)[keyof typeof CookConnection];

interface Cook {
  /** Undefined while no appliance has the cook. The cook then doesn't count as disconnected. */
  deviceId: string | undefined;
  /**
   * Address of the probe that a hub's cook uses. If undefined, only the hub's connection is checked. Ignored for ovens,
   * which report problems with their probe themselves.
   */
  probeAddress?: string;
}

/** Whether a hub reports that it lost a probe, or no longer lists it as active or docked. */
function isProbeLost(state: RootState, { deviceId, probeAddress }: Cook): boolean {
  if (!probeAddress) return false;
  const warning = operatingWarningByProbeAddressSelector(state, { probeAddress });
  if (warning === OPERATING_WARNING.SENSOR_LOST_COMM) return true;
  return !isProbeAtHubSelector(state, { deviceId, probeAddress });
}

/**
 * Returns whether a running cook's reports arrive, and if not, which connection is down. All other code uses this
 * selector instead of deciding itself.
 */
export function cookConnectionSelector(state: RootState, cook: Cook): CookConnection {
  const { deviceId } = cook;
  if (!deviceId) return CookConnection.Awaited;
  const isOven = smartToafTypes.includes(modelNumberSelector(state, { deviceId }));
  const probeAddress = isOven ? undefined : cook.probeAddress;
  const isReachable = probeAddress ? isHubReachableSelector : isReachableSelector;
  const { is_wifi_connected, is_bt_connected, is_wifi_required } = deviceSelector(state, { deviceId }) ?? {};
  if (isReachable(state, { deviceId })) {
    if (state.Wifi.isInDoubt && (is_wifi_required || !is_bt_connected)) return CookConnection.CloudLost;
    if (is_wifi_connected === undefined && !is_bt_connected) return CookConnection.Awaited;
    return isProbeLost(state, { deviceId, probeAddress })
      ? CookConnection.ProbeLost
      : CookConnection.Connected;
  }
  const hasTimeDrift = hasTimeDriftSelector(state);
  // If the phone's clock is wrong (`hasTimeDrift`), ignore its report that it is offline: servers then refuse its
  // requests, although the network works.
  if (!isInternetReachableSelector(state) && !hasTimeDrift) return CookConnection.PhoneOffline;
  // Appliances that are excluded from the cloud connection are stored as offline, but may well be online.
  const isExcluded = exclusionStateSelector(state).excludedDeviceIds.includes(deviceId);
  if (!is_wifi_connected && !isExcluded) return CookConnection.ApplianceLost;
  // While the app reconnects to the cloud after the phone was offline, still report the phone as offline.
  return isReconnectingSelector(state) && !hasTimeDrift
    ? CookConnection.PhoneOffline
    : CookConnection.CloudLost;
}

const disconnectedLinks: readonly CookConnection[] = [
  CookConnection.PhoneOffline,
  CookConnection.CloudLost,
  CookConnection.ApplianceLost,
  CookConnection.ProbeLost,
];

/** Whether a cook is disconnected. Its last report is then old and must not look current. */
export const isCookDisconnected = (link: CookConnection): boolean => disconnectedLinks.includes(link);

/** Whether the data of a running cook is current. Readings, times and reminders depend on this. */
export const isCookConnectedSelector = (state: RootState, cook: Cook): boolean =>
  !isCookDisconnected(cookConnectionSelector(state, cook));
