import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { GuidedCookingError } from '../serve';

/** Returns an appliance's record. Throws if the appliance has been removed from the account. */
export function* requireDevice(deviceId: string): SagaGenerator<DeviceRecord> {
  const device = yield* select(deviceSelector, { deviceId });
  if (device) return device;
  throw new GuidedCookingError({
    message: 'Device not found',
    translationKey: 'errors:guidedCooking.deviceNotFound',
  });
}

interface Assignment {
  guidedId?: string;
  recipeId?: string;
  group?: 1;
  /** Id of the cook, in the appliance's format. */
  sessionId?: string | number;
}

/**
 * Stores which recipe an appliance cooks. Without an assignment, marks the appliance as free. Only changes the store,
 * and sends nothing to the appliance.
 */
export function* storeRecipeAssignment(
  deviceId: string,
  { guidedId, recipeId, group, sessionId }: Assignment = {},
): SagaGenerator<void> {
  yield* put(
    deviceActionCreators.uniqueDeviceUpdateBulk({
      deviceId,
      updates: ['guidedId', 'recipeId', 'group', 'sessionId'],
      values: [guidedId, recipeId, group, sessionId],
    }),
  );
}

/** Marks an appliance as free, unless another recipe uses it by now. Returns whether it was marked. */
export function* clearRecipeAssignment(deviceId: string, guidedId: string): SagaGenerator<boolean> {
  const device = yield* select(deviceSelector, { deviceId });
  if (device?.guidedId !== guidedId) return false;
  yield* storeRecipeAssignment(deviceId);
  return true;
}
