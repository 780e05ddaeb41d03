import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { GuidedCookingError } from '../serve';

/** It may have left the account while a recipe knew of it. */
export function* findDevice(deviceId: string): SagaGenerator<DeviceRecord> {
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
  /** Of the cook, as the appliance will report it. */
  sessionId?: string | number;
}

/** Notes with an appliance for which recipe it cooks, or that it is free. Nothing is sent. */
export function* noteRecipe(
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

/** It is free again, unless another recipe has it by now. Gives whether it is. */
export function* forgetRecipe(deviceId: string, guidedId: string): SagaGenerator<boolean> {
  const device = yield* select(deviceSelector, { deviceId });
  if (device?.guidedId !== guidedId) return false;
  yield* noteRecipe(deviceId);
  return true;
}
