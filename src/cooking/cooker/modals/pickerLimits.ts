import { thermometerTypes } from '@/base/catalogue/appliances';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import type { CookState } from '@/state/device/types';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Where a wheel begins and ends, and where it stands at first. */
interface PickerLimits {
  min: number;
  max: number;
  step: number;
  start: number;
}

const hold = (value: number, min: number, max: number) => Math.max(min, Math.min(value, max));

/** The method of which the limits hold: an oven has texts for its own. */
const getMethod = (cookingMethod: number | undefined, { cooking_method }: CookState) =>
  cookingMethod ?? (typeof cooking_method === 'number' ? cooking_method : undefined);

type TimeQuestion = Pick<DialogProps['TimePickerModal'], 'variant' | 'initialTime' | 'cookingMethod'>;

/** All in minutes; `cook` is how the appliance is set. */
export function getTimeLimits(
  { variant, initialTime, cookingMethod }: TimeQuestion,
  cook: CookState,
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
    // Less than a cook may begin with can be left of one that runs.
    start: initialTime ? Math.min(toMinutes(initialTime), max) : hold(toMinutes(cook.cooking_time), min, max),
  };
}

type TemperatureQuestion = Omit<DialogProps['TempPickerModal'], 'deviceId' | 'onSet'>;

/** All in °F; `cook` is how the appliance is set. */
export function getTemperatureLimits(
  { modelNumber = '', initialTemperature, maxTemperature, cookingMethod }: TemperatureQuestion,
  cook: CookState,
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
    // Where nothing is set yet the wheel still stands on a temperature that can be had.
    start: hold(set || (range?.default ?? 0), min, max),
  };
}
