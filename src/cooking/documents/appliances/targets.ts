import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import type { ProbeParameters } from '@/state/guidedCookingV2/document';
import { isWithin } from './limits';

/** In °F; 0 when the recipe names none. */
export const readTargets = ({
  target_temp,
  target_temp_f = target_temp ?? 0,
  remove_temp,
  remove_temp_f = remove_temp ?? 0,
}: Partial<ProbeParameters> = {}) => ({ targetTempF: target_temp_f, removeTempF: remove_temp_f });

/** Whether a probe can steer a cook to it, in °F. */
export const isProbeTarget = (target: number): boolean => isWithin(target, THERMOMETER_TEMPERATURE_RANGE);
