import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { deviceSelector } from '@/state/device/selectors';
import { getCurrentCookIds } from '@/state/process/cookOwner';
import { deletedProcessesSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { isDocumentCook } from './record';

interface ForDevice {
  deviceId: string | undefined;
}

/**
 * Whether a cooker is cooking something that doesn't belong to this session. Cookers accept commands from every phone,
 * so a recipe must only control its own cook. Old cookers don't report a cook's id: their cook is assumed to belong to
 * this session.
 */
export const hasOtherCook = (state: RootState, { deviceId, sessionId }: ForDevice & { sessionId: string }) =>
  getCurrentCookIds(state, { deviceId }).some((id) => id !== '' && id !== sessionId);

/** Whether another phone uses the cooker for a recipe. */
export function isInRecipeOfOtherPhone(state: RootState, { deviceId }: ForDevice): boolean {
  const { category, gc_link } = deviceSelector(state, { deviceId })?.state ?? {};
  const [session] = getCurrentCookIds(state, { deviceId });
  if (!session || !gc_link || category !== COOKING_CATEGORY.GUIDED_COOKING) return false;
  // Cooks of this phone don't count, even if they have just ended: the cooker may still report them.
  return !uniqueProcessesSelector(state)[session] && !deletedProcessesSelector(state).includes(session);
}

/** Id of the cooker that a recipe document keeps reserved, even while it has nothing to cook. */
export function getReservedCookerId(state: RootState, process: CookProcess | undefined): string | undefined {
  if (!isDocumentCook(process) || !process.guidedId) return undefined;
  const { deviceId, connectionStatus } = process.linkedDevice ?? {};
  const device = deviceSelector(state, { deviceId });
  if (connectionStatus !== 'connected' || !device?.state?.gc_link || device.guidedId) return undefined;
  return deviceId;
}

/** Session id of the recipe document that keeps the cooker reserved. */
export const getReservingSessionId = (state: RootState, { deviceId }: ForDevice): string | undefined =>
  deviceId &&
  Object.keys(uniqueProcessesSelector(state)).find(
    (id) => getReservedCookerId(state, uniqueProcessesSelector(state)[id]) === deviceId,
  );
