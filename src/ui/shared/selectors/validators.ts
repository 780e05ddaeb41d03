import { showTemperature } from '@/base/chooseTemperature';
import type { TempUnit } from '@/base/temperatureUnit';
import { formatTemperature } from '@/i18n/formatTemperature';
import type { Translate } from '@/i18n/i18n';
import { isInRange } from './digits';

/** Answers what is wrong with a value, as the user reads it. */
export type NumberValidator = (value: number) => string | undefined;

/** A side that isn't set is absent or 0. */
export interface RangeSelectorModalValue {
  bottom?: number;
  top?: number;
}

export type RangeValidator = (
  range: RangeSelectorModalValue & { selected: 'bottom' | 'top' },
) => string | undefined;

interface Temperatures {
  t: Translate<'portal', 'selectorModal'>;
  /** All in °F. */
  min: number;
  max: number;
  tempUnit: TempUnit | undefined;
}

/** The longest time that the keypad can say without more than 59 minutes. */
const MAX_REST_SEC = (9 * 60 + 59) * 60;

/**
 * Temperatures are compared as the user reads them: somebody who is told that 4 °C is the least may type 4, though
 * the limit is at 40 °F.
 */
const compareIn = (tempUnit: TempUnit | undefined) => (fahrenheit: number) =>
  showTemperature(fahrenheit, { unit: tempUnit });

export function createTargetTempValidator({ t, min, max, tempUnit }: Temperatures): NumberValidator {
  const read = compareIn(tempUnit);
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
  const read = compareIn(tempUnit);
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
  const read = compareIn(tempUnit);
  const validate = createTargetTempValidator({ ...rest, min: minValue, max: maxValue });
  return ({ bottom, top, selected }) => {
    const rangeError = (bottom && validate(bottom)) || (top && validate(top));
    if (rangeError) return rangeError;
    if (!bottom || !top || read(top) >= read(bottom)) return undefined;
    return t(selected === 'top' ? 'ambientAlerts.aboveLowerThanBelow' : 'ambientAlerts.belowHigherThanAbove');
  };
}
