import { thermometerTypes } from '@/base/catalogue/appliances';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import type { CookerState } from '@/state/device/types';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

interface PickerLimits {
  min: number;
  max: number;
  step: number;
  start: number;
}

const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(value, max));

/** Returns the cooking method whose limits apply. Undefined for an oven, which reports its method as text. */
const getMethod = (cookingMethod: number | undefined, { cooking_method }: CookerState) =>
  cookingMethod ?? (typeof cooking_method === 'number' ? cooking_method : undefined);

type TimePickerOptions = Pick<DialogProps['TimePickerModal'], 'variant' | 'initialTime' | 'cookingMethod'>;

/** Returns the limits of a time picker, in minutes. `cook` holds the appliance's current settings. */
export function getTimeLimits(
  { variant, initialTime, cookingMethod }: TimePickerOptions,
  cook: CookerState,
): PickerLimits {
  const toMinutes = (seconds: number | undefined) => Math.round((seconds ?? 0) / 60);
  if (variant === 'delayTime') {
    const start = toMinutes(initialTime || Number(cook.delay_time ?? 0));
    return { min: 0, max: 24 * 60, step: 1, start };
  }
  if (variant === 'restTime') return { min: 1, max: 359, step: 1, start: toMinutes(initialTime) };
  const { cookingTime } = getCookerRange(getMethod(cookingMethod, cook));
  const min = toMinutes(cookingTime?.min);
  const max = toMinutes(cookingTime?.max);
  return {
    min,
    max,
    step: toMinutes(cookingTime?.granularity) || 1,
    // Don't apply the minimum to the remaining time of a running cook, which may be shorter.
    start: initialTime
      ? Math.min(toMinutes(initialTime), max)
      : clamp(toMinutes(cook.cooking_time), min, max),
  };
}

type TemperaturePickerOptions = Omit<DialogProps['TempPickerModal'], 'deviceId' | 'onSet'>;

/** Returns the limits of a temperature picker, in °F. `cook` holds the appliance's current settings. */
export function getTemperatureLimits(
  { modelNumber = '', initialTemperature, maxTemperature, cookingMethod }: TemperaturePickerOptions,
  cook: CookerState,
): PickerLimits {
  const range = thermometerTypes.includes(modelNumber)
    ? THERMOMETER_TEMPERATURE_RANGE
    : getCookerRange(getMethod(cookingMethod, cook)).cookingTemp;
  const min = range?.min ?? 0;
  const max = maxTemperature ?? range?.max ?? 0;
  const set = initialTemperature ?? cook.target_temp;
  return {
    min,
    max,
    step: range?.granularity ?? 1,
    start: clamp(set || (range?.default ?? 0), min, max),
  };
}
