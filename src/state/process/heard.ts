import { smartToafTypes } from '@/base/catalogue/appliances';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { isProbeHereSelector } from '@/state/device/docks';
import { isHubReachableSelector, isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { operatingWarningByProbeAddressSelector } from './selectors';

/** What stands between a cook and this phone. */
export const CookLink = {
  Heard: 'heard',
  /** The cloud has yet to say, for the first time, whether the appliance is there: nobody is lost before that. */
  Awaited: 'awaited',
  /** The phone has no way to the appliance or to the internet. */
  PhoneOffline: 'phoneOffline',
  /** The appliance may well be in the cloud, which the phone doesn't reach. */
  CloudLost: 'cloudLost',
  /** It has no power, or no Wi-Fi. */
  ApplianceLost: 'applianceLost',
  /** The hub is heard, and doesn't hear its probe. */
  ProbeLost: 'probeLost',
} as const;
export type CookLink = (typeof CookLink)[keyof typeof CookLink];

interface Cook {
  /** Before there is one, nothing can be lost. */
  deviceId: string | undefined;
  /** Of a hub's cook. Without it the answer is about the hub alone. An oven says itself what its probe does. */
  probeAddress?: string;
}

/** A probe is out of its hub's reach when that says so, or no longer tells of it. */
function isProbeLost(state: RootState, { deviceId, probeAddress }: Cook): boolean {
  if (!probeAddress) return false;
  const warning = operatingWarningByProbeAddressSelector(state, { probeAddress });
  if (warning === OPERATING_WARNING.SENSOR_LOST_COMM) return true;
  return !isProbeHereSelector(state, { deviceId, probeAddress });
}

/** The one judge of whether a running cook is heard now, and if not, which of app, appliance and probe has lost which. */
export function cookLinkSelector(state: RootState, cook: Cook): CookLink {
  const { deviceId } = cook;
  if (!deviceId) return CookLink.Awaited;
  const isOven = smartToafTypes.includes(modelNumberSelector(state, { deviceId }));
  const probeAddress = isOven ? undefined : cook.probeAddress;
  const isReachable = probeAddress ? isHubReachableSelector : isReachableSelector;
  const { is_wifi_connected, is_bt_connected, is_wifi_required } = deviceSelector(state, { deviceId }) ?? {};
  if (isReachable(state, { deviceId })) {
    if (is_wifi_connected === undefined && !is_bt_connected) return CookLink.Awaited;
    if (state.Wifi.isInDoubt && (is_wifi_required || !is_bt_connected)) return CookLink.CloudLost;
    return isProbeLost(state, { deviceId, probeAddress }) ? CookLink.ProbeLost : CookLink.Heard;
  }
  const hasTimeDrift = hasTimeDriftSelector(state);
  // With a wrong clock the phone is refused, which it may take for a missing internet.
  if (!isInternetReachableSelector(state) && !hasTimeDrift) return CookLink.PhoneOffline;
  return is_wifi_connected ? CookLink.CloudLost : CookLink.ApplianceLost;
}

const lostLinks: readonly CookLink[] = [
  CookLink.PhoneOffline,
  CookLink.CloudLost,
  CookLink.ApplianceLost,
  CookLink.ProbeLost,
];

/** Whether somebody has lost the cook: what was last reported of it is old, and must not pass for new. */
export const isCookLost = (link: CookLink): boolean => lostLinks.includes(link);

/** Whether what is known of a running cook holds now. Readings, times and reminders go by it. */
export const isCookHeardSelector = (state: RootState, cook: Cook): boolean =>
  !isCookLost(cookLinkSelector(state, cook));
