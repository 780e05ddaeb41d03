import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { AuthUser } from '@/state/auth/types';
import type { BluetoothDeviceRecord } from '@/state/bluetooth/types';
import type { DeviceRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';

/** The places that somebody has reached in recipes. Of their other cooks the appliances tell themselves. */
export const pickRecipes = (processes: Record<string, CookProcess>) =>
  Object.fromEntries(
    Object.entries(processes).filter(
      ([, { type, guidedId }]) => type === COOKING_CATEGORY.GUIDED_COOKING && guidedId,
    ),
  );

/** Whether appliances can be reached is known anew. */
const pickAppliances =
  <Device extends DeviceRecord>(isWanted: (device: Device) => unknown) =>
  (devices: Record<string, Device>) =>
    Object.fromEntries(
      Object.entries(devices)
        .filter(([, device]) => isWanted(device))
        .map(([id, { is_wifi_connected: _wifi, is_bt_connected: _bluetooth, ...device }]) => [id, device]),
    );

/**
 * The appliances that recipes have, or that have yet to hear that theirs is over, and the hubs that are looked for by Bluetooth:
 * one without Wi-Fi can tell of its cooks nobody else.
 */
export const pickInUse = pickAppliances<DeviceRecord>(
  ({ guidedId, isReleaseOwed, should_bt_reconnect, device }) =>
    guidedId ||
    isReleaseOwed ||
    (should_bt_reconnect && thermometerTypes.includes(device?.model_number ?? '')),
);

/** Those that were sent to another network and may have to go back. */
export const pickOnTheirWay = pickAppliances<BluetoothDeviceRecord>(({ last_network }) => last_network);

/** The service has yet to remember it. */
export const pickOwedShop = ({ owedShop }: AuthUser): AuthUser => (owedShop ? { owedShop } : {});
