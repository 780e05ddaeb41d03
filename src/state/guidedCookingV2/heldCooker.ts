import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { deviceSelector } from '@/state/device/selectors';
import { deletedProcessesSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getCurrentCooks } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { isDocumentRecord } from './record';

interface ForDevice {
  deviceId: string | undefined;
}

/**
 * A cooker does what anybody tells it, whether the cook is theirs or not: a recipe must only steer its own. Old ones don't name
 * theirs.
 */
export const hasOtherCook = (state: RootState, { deviceId, sessionId }: ForDevice & { sessionId: string }) =>
  getCurrentCooks(state, { deviceId }).some((id) => id !== '' && id !== sessionId);

/** Whether a cooker works for a recipe on somebody else's phone. */
export function isInOtherRecipe(state: RootState, { deviceId }: ForDevice): boolean {
  const { category, gc_link } = deviceSelector(state, { deviceId })?.state ?? {};
  const [session] = getCurrentCooks(state, { deviceId });
  if (!session || !gc_link || category !== COOKING_CATEGORY.GUIDED_COOKING) return false;
  // A cooker goes on reporting for a moment what was ended here.
  return !uniqueProcessesSelector(state)[session] && !deletedProcessesSelector(state).includes(session);
}

/** The cooker that a recipe document keeps for itself, also while it has nothing to cook: nobody else can use it. */
export function getHeldCooker(state: RootState, process: CookProcess | undefined): string | undefined {
  if (!isDocumentRecord(process) || !process.guidedId) return undefined;
  const { deviceId, connectionStatus } = process.linkedDevice ?? {};
  const device = deviceSelector(state, { deviceId });
  if (connectionStatus !== 'connected' || !device?.state?.gc_link || device.guidedId) return undefined;
  return deviceId;
}

/** The recipe document that keeps a cooker for itself, by its session's id. */
export const getHolder = (state: RootState, { deviceId }: ForDevice): string | undefined =>
  deviceId &&
  Object.keys(uniqueProcessesSelector(state)).find(
    (id) => getHeldCooker(state, uniqueProcessesSelector(state)[id]) === deviceId,
  );
