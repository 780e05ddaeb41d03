import type { Limits } from '@/base/catalogue/cookingFunctions';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { chooseTemperature, showTemperature } from '@/base/chooseTemperature';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { roundToMinutes } from '@/base/time/durations';
import type { OvenCookSettings } from '../types';

export type TemperatureKind = 'temp' | 'thermometer_target_temp' | 'thermometer_remove_temp';

/** What the other temperatures of a cook leave for one. In °F. */
export interface TempLimits {
  above?: number;
  below?: number;
  atMost?: number;
}

interface LimitsQuestion {
  cookSettings: OvenCookSettings;
  methodIndex: number;
  kind: TemperatureKind;
  hasProbe: boolean;
  /** The place of the function that cooks now; none before a cook. */
  runningIndex: number | undefined;
}

/** The food passes the transition, comes off the heat and reaches its target, in this order. */
export function getTempLimits(question: LimitsQuestion): TempLimits {
  const { cookSettings, methodIndex, kind, hasProbe, runningIndex } = question;
  const { cooking_methods: methods, probe } = cookSettings;
  if (!hasProbe || kind === 'temp') return {};
  const isTransition = kind === 'thermometer_target_temp' && methods.length > 1 && methodIndex === 0;
  if (isTransition) {
    return { below: getRemovalTemp({ removal: probe?.remove_temp, target: probe?.target_temp }) };
  }
  // The transition is over once the second function cooks.
  const transition = methods.length > 1 && !runningIndex ? methods[0]?.transition_temp : undefined;
  if (kind === 'thermometer_remove_temp') return { above: transition, atMost: probe?.target_temp };
  // Before a cook the transition follows the target instead.
  return runningIndex === undefined ? {} : { above: transition };
}

interface TempPickerQuestion {
  /** In °F; 0 for none. */
  selectedTemp: number;
  settings: Readonly<Record<TempUnit, Limits>>;
  tempUnit: TempUnit;
  limits: TempLimits;
}

/** What the temperature drawer offers, in the unit that people read. */
export function getTempPickerProps({ selectedTemp, settings, tempUnit, limits }: TempPickerQuestion) {
  const { min, max, granularity } = settings[tempUnit];
  // As the card says it: a wheel has no place between its steps.
  const show = (temp: number) => showTemperature(temp, { unit: tempUnit, step: granularity });
  const { above, below, atMost } = limits;
  const least = above ? Math.max(min, show(above) + granularity) : min;
  const uppers = [below ? show(below) - granularity : max, atMost ? show(atMost) : max];
  return {
    min: least,
    max: Math.min(max, ...uppers),
    increment: granularity,
    selectedTemp: Math.max(least, show(selectedTemp)),
    tempUnit,
  };
}

/** What was set in that drawer, in °F. */
export function readTempPicker(question: TempPickerQuestion, shown: number): number {
  const { selectedTemp, settings, tempUnit, limits } = question;
  const { min, max } = settings[TEMP_UNIT.FAHRENHEIT];
  const { above = -Infinity, below = Infinity, atMost = Infinity } = limits;
  return chooseTemperature({
    stored: selectedTemp || undefined,
    shown,
    unit: tempUnit,
    step: settings[tempUnit].granularity,
    min: Math.max(min, above + 1),
    max: Math.min(max, below - 1, atMost),
  });
}

interface TimePickerQuestion {
  selectedTime: number;
  settings: Limits;
  /** The wheels have seconds, too. */
  adjustInSeconds?: boolean;
}

/** What the time drawer offers, in seconds. */
export const getTimePickerProps = ({
  selectedTime,
  settings: { min, max, granularity },
  adjustInSeconds = false,
}: TimePickerQuestion) => ({
  min,
  max,
  increment: granularity,
  // As the card says it: a person who sets what they find would else shorten a running cook by up to a minute.
  selectedTime: adjustInSeconds ? selectedTime : roundToMinutes(selectedTime) * 60,
  adjustInSeconds,
});
