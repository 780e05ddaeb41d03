import { getTextCount } from '@/base/text';
import type { ScannedNetwork } from '@/state/bluetooth/types';
import type { IconName } from '@/ui/design/controls/Icon';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Longest network name that appliances accept, in UTF-16 units. */
export const SSID_MAX_LENGTH = 31;
/** Longest password that appliances accept, in bytes of UTF-8. */
export const NETWORK_PASSWORD_MAX_BYTES = 63;

/**
 * Ways to secure a network, with the codes that appliances use. The names aren't translated, because routers show the
 * same ones in every language.
 */
export const networkAuth = [
  { auth: 0 },
  { name: 'WEP', auth: 1 },
  { name: 'WPA_PSK', auth: 2 },
  { name: 'WPA2_PSK', auth: 3, isMostCommon: true },
  { name: 'WPA_WPA2_PSK', auth: 4 },
] satisfies { name?: string; auth: number; isMostCommon?: boolean }[];

type Named = Partial<Pick<ScannedNetwork, 'ssid' | 'auth'>>;

/** Whether a network needs no password. If an appliance doesn't report this, the network counts as secured. */
export const isOpen = ({ auth }: Named): boolean => auth === 0;

export const isNetworkNameTooLong = ({ ssid = '' }: Named): boolean => ssid.length > SSID_MAX_LENGTH;

export const isNetworkPasswordTooLong = (password: string): boolean =>
  getTextCount(password) > NETWORK_PASSWORD_MAX_BYTES;

/** Returns the icon beside a network's name. */
export function getNetworkStatus(network: Named): { name: IconName; color?: ColorName } | undefined {
  if (isNetworkNameTooLong(network)) return { name: 'infoSquare' };
  return isOpen(network) ? undefined : { name: 'lock', color: 'primary' };
}

/** Returns the icon for a signal strength in dBm. */
export function getWifiIcon(rssi?: number) {
  if (!rssi || rssi < -70) return 'wifi1';
  return rssi < -50 ? 'wifi2' : 'wifi3';
}
