import type { TempUnit } from '@/base/temperatureUnit';
import { toShownTemperature } from '@/base/toStoredTemperature';
import { formatTemperature } from '@/i18n/formatTemperature';
import type { Translate } from '@/i18n/i18n';
import { isInRange } from './digits';

/** Returns an error message for the user if the value is invalid. */
export type NumberValidator = (value: number) => string | undefined;

/** Limits of a range. A limit that isn't set is undefined or 0. */
export interface RangeSelectorModalValue {
  bottom?: number;
  top?: number;
}

export type RangeValidator = (
  range: RangeSelectorModalValue & { selected: 'bottom' | 'top' },
) => string | undefined;

interface Temperatures {
  t: Translate<'portal', 'selectorModal'>;
  /** `min` and `max` are in °F. */
  min: number;
  max: number;
  tempUnit: TempUnit | undefined;
}

/** Longest rest time, in seconds: 9 h 59 min. The keypad can't show more. */
const MAX_REST_SEC = (9 * 60 + 59) * 60;

/**
 * Converts a temperature to the displayed one, with which validators compare. If the minimum of 40 °F is shown as 4 °C,
 * the user may enter 4 °C, although that is less than 40 °F.
 */
const createTemperatureConverter = (tempUnit: TempUnit | undefined) => (fahrenheit: number) =>
  toShownTemperature(fahrenheit, { unit: tempUnit });

export function createTargetTempValidator({ t, min, max, tempUnit }: Temperatures): NumberValidator {
  const read = createTemperatureConverter(tempUnit);
  const format = (temp: number) => formatTemperature({ temp, tempUnit });
  return (value) =>
    isInRange(read(value), read(min), read(max))
      ? undefined
      : t('rangeError', { min: format(min), max: format(max) });
}

export function createRemoveFromHeatValidator({
  targetTemp,
  ...range
}: Temperatures & { targetTemp: number }): NumberValidator {
  const { t, tempUnit } = range;
  const read = createTemperatureConverter(tempUnit);
  const validateRange = createTargetTempValidator(range);
  return (value) =>
    read(value) > read(targetTemp)
      ? t('removeFromHeat.exceedsTargetTemp', {
          targetTemp: formatTemperature({ temp: targetTemp, tempUnit }),
        })
      : validateRange(value);
}

export const createRestTimeValidator =
  ({ t }: Pick<Temperatures, 't'>): NumberValidator =>
  (seconds) =>
    seconds > MAX_REST_SEC ? t('restTime.maxTimeError') : undefined;

interface AmbientLimits extends Omit<Temperatures, 'min' | 'max'> {
  minValue: number;
  maxValue: number;
}

export function createAmbientAlertsValidator({ minValue, maxValue, ...rest }: AmbientLimits): RangeValidator {
  const { t, tempUnit } = rest;
  const read = createTemperatureConverter(tempUnit);
  const validate = createTargetTempValidator({ ...rest, min: minValue, max: maxValue });
  return ({ bottom, top, selected }) => {
    const rangeError = (bottom && validate(bottom)) || (top && validate(top));
    if (rangeError) return rangeError;
    if (!bottom || !top || read(top) >= read(bottom)) return undefined;
    return t(selected === 'top' ? 'ambientAlerts.aboveLowerThanBelow' : 'ambientAlerts.belowHigherThanAbove');
  };
}
