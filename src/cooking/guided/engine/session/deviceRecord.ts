import { put, type SagaGenerator } from 'typed-redux-saga';
import { deviceActionCreators } from '@/state/device/actions';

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
  const updates = ['guidedId', 'recipeId', 'group', 'sessionId'];
  const values = [guidedId, recipeId, group, sessionId];
  yield* put(deviceActionCreators.uniqueDeviceUpdateBulk({ deviceId, updates, values }));
}
