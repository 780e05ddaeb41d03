import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import type { ProbeParameters } from '@/state/guidedCookingV2/document';
import { isWithin } from './limits';

/** Returns the target and removal temperatures of the food, in °F. 0 if the recipe has none. */
export const readTargetTemps = ({
  target_temp,
  target_temp_f = target_temp ?? 0,
  remove_temp,
  remove_temp_f = remove_temp ?? 0,
}: Partial<ProbeParameters> = {}) => ({ targetTempF: target_temp_f, removeTempF: remove_temp_f });

/** Whether a cook with a probe can have this target temperature, in °F. */
export const isValidProbeTarget = (target: number): boolean =>
  isWithin(target, THERMOMETER_TEMPERATURE_RANGE);
