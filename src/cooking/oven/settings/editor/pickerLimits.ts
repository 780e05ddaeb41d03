import type { Limits } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { roundToMinutes } from '@/base/time/durations';
import { toShownTemperature, toStoredTemperature } from '@/base/toStoredTemperature';
import type { OvenCookSettings } from '../types';

export type TemperatureKind = 'temp' | 'thermometer_target_temp' | 'thermometer_remove_temp';

/** Limits for one temperature of a cook, which result from the cook's other temperatures. In °F. */
export interface TempLimits {
  above?: number;
  below?: number;
  atMost?: number;
}

interface LimitsParams {
  cookSettings: OvenCookSettings;
  methodIndex: number;
  kind: TemperatureKind;
  hasProbe: boolean;
  /** Index of the cooking function that is running. Undefined before a cook. */
  runningIndex: number | undefined;
}

/**
 * Returns limits that keep a cook's temperatures in ascending order: start of the second cooking function, removal of
 * the food, target.
 */
export function getTempLimits(params: LimitsParams): TempLimits {
  const { cookSettings, methodIndex, kind, hasProbe, runningIndex } = params;
  const { cooking_methods: methods, probe } = cookSettings;
  if (!hasProbe || kind === 'temp') return {};
  const isTransition = kind === 'thermometer_target_temp' && methods.length > 1 && methodIndex === 0;
  if (isTransition) {
    return { below: getRemovalTemp({ removal: probe?.remove_temp, target: probe?.target_temp }) };
  }
  // Ignore the transition temperature while the second cooking function is running.
  const transition = methods.length > 1 && !runningIndex ? methods[0]?.transition_temp : undefined;
  if (kind === 'thermometer_remove_temp') return { above: transition, atMost: probe?.target_temp };
  // Before a cook, don't limit the target: the transition temperature changes with it.
  return runningIndex === undefined ? {} : { above: transition };
}

interface TempPickerParams {
  /** In °F. 0 if none is set. */
  selectedTemp: number;
  settings: Readonly<Record<TempUnit, Limits>>;
  tempUnit: TempUnit;
  limits: TempLimits;
}

/** Returns the options of the temperature picker, in the user's unit. */
export function getTempPickerProps({ selectedTemp, settings, tempUnit, limits }: TempPickerParams) {
  const { min, max, granularity } = settings[tempUnit];
  // Round to the wheel's steps, as the card does.
  const toPickerTemp = (temp: number) => toShownTemperature(temp, { unit: tempUnit, step: granularity });
  const { above, below, atMost } = limits;
  const least = above ? Math.max(min, toPickerTemp(above) + granularity) : min;
  const upperLimits = [below ? toPickerTemp(below) - granularity : max, atMost ? toPickerTemp(atMost) : max];
  return {
    min: least,
    max: Math.min(max, ...upperLimits),
    increment: granularity,
    selectedTemp: Math.max(least, toPickerTemp(selectedTemp)),
    tempUnit,
  };
}

/** Returns the temperature that was set in the picker, in °F. */
export function readTempPicker(params: TempPickerParams, shown: number): number {
  const { selectedTemp, settings, tempUnit, limits } = params;
  const { min, max } = settings[TEMP_UNIT.FAHRENHEIT];
  const { above = -Infinity, below = Infinity, atMost = Infinity } = limits;
  return toStoredTemperature({
    stored: selectedTemp || undefined,
    shown,
    unit: tempUnit,
    step: settings[tempUnit].granularity,
    min: Math.max(min, above + 1),
    max: Math.min(max, below - 1, atMost),
  });
}

interface TimePickerParams {
  selectedTime: number;
  settings: Limits;
  /** Whether the picker also has a wheel for seconds. */
  adjustInSeconds?: boolean;
}

/** Returns the options of the time picker, in seconds. */
export const getTimePickerProps = ({
  selectedTime,
  settings: { min, max, granularity },
  adjustInSeconds = false,
}: TimePickerParams) => ({
  min,
  max,
  increment: granularity,
  // Start at the rounded time that the card shows. Otherwise confirming it unchanged would shorten a running cook by up
  // to a minute.
  selectedTime: adjustInSeconds ? selectedTime : roundToMinutes(selectedTime) * 60,
  adjustInSeconds,
});
