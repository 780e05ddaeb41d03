import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import type { AuthUser } from '@/state/auth/types';
import type { DeviceMap } from '@/state/device/types';
import type { CookProcess } from '@/state/process/types';

/** The places that somebody has reached in recipes. Of their other cooks the appliances tell themselves. */
export const pickRecipes = (processes: Record<string, CookProcess>) =>
  Object.fromEntries(
    Object.entries(processes).filter(
      ([, { type, guidedId }]) => type === COOKING_CATEGORY.GUIDED_COOKING && guidedId,
    ),
  );

/** The appliances that recipes have, or that have yet to hear that theirs is over. Whether they can be reached is known anew. */
export const pickOfRecipes = (devices: DeviceMap): DeviceMap =>
  Object.fromEntries(
    Object.entries(devices)
      .filter(([, { guidedId, isReleaseOwed }]) => guidedId || isReleaseOwed)
      .map(([id, { is_wifi_connected: _wifi, is_bt_connected: _bluetooth, ...device }]) => [id, device]),
  );

/** The service has yet to remember it. */
export const pickOwedShop = ({ owedShop }: AuthUser): AuthUser => (owedShop ? { owedShop } : {});
