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

/** The appliances that recipes have, or that have yet to hear that theirs is over. */
export const pickOfRecipes = pickAppliances<DeviceRecord>(
  ({ guidedId, isReleaseOwed }) => guidedId || isReleaseOwed,
);

/** Those that were sent to another network and may have to go back. */
export const pickOnTheirWay = pickAppliances<BluetoothDeviceRecord>(({ last_network }) => last_network);

/** The service has yet to remember it. */
export const pickOwedShop = ({ owedShop }: AuthUser): AuthUser => (owedShop ? { owedShop } : {});
