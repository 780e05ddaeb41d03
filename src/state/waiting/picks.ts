import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { AuthUser } from '@/state/auth/types';
import type { BluetoothDeviceRecord } from '@/state/bluetooth/types';
import type { DeviceRecord } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';

/**
 * Selects the cooks of recipes, because they contain the user's progress. Other cooks aren't needed: their appliances
 * report them again.
 */
export const pickRecipeCooks = (processes: Record<string, CookProcess>) =>
  Object.fromEntries(
    Object.entries(processes).filter(
      ([, { type, guidedId }]) => type === COOKING_CATEGORY.GUIDED_COOKING && guidedId,
    ),
  );

/** Returns a function that selects appliances. Removes their connection states, which have to be checked again. */
const pickAppliances =
  <Device extends DeviceRecord>(isIncluded: (device: Device) => unknown) =>
  (devices: Record<string, Device>) =>
    Object.fromEntries(
      Object.entries(devices)
        .filter(([, device]) => isIncluded(device))
        .map(([id, { is_wifi_connected: _wifi, is_bt_connected: _bluetooth, ...device }]) => [id, device]),
    );

/**
 * Selects appliances that a recipe uses or still has to release, and hubs that reconnect over Bluetooth. A hub without
 * Wi-Fi can report its cooks only to this phone.
 */
export const pickReservedAppliances = pickAppliances<DeviceRecord>(
  ({ guidedId, isReleaseOwed, should_bt_reconnect, device }) =>
    guidedId ||
    isReleaseOwed ||
    (should_bt_reconnect && thermometerTypes.includes(device?.model_number ?? '')),
);

/** Selects appliances that were asked to change their Wi-Fi network and may have to return to the old one. */
export const pickAppliancesChangingNetwork = pickAppliances<BluetoothDeviceRecord>(
  ({ last_network }) => last_network,
);

/** Selects the chosen grocery shop, if the service hasn't stored it yet. */
export const pickPendingShop = ({ owedShop }: AuthUser): AuthUser => (owedShop ? { owedShop } : {});
