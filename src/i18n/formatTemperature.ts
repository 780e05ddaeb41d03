import { FtoC, roundDegrees } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { i18n } from './i18n';
import { getLanguageRules } from './languages';

interface Temperature {
  /** In °F, like all stored temperatures. */
  temp: number;
  /** Unit of the text. Fahrenheit if undefined. */
  tempUnit: TempUnit | undefined;
  /** Rounds the temperature to a multiple of this number of degrees, in the unit of the text. */
  roundBy?: number;
  decimalPlaces?: number;
  shouldShowUnit?: boolean;
  /** `temp` is a difference between temperatures: 9 °F are then 5 °C, not -13 °C. */
  isDifference?: boolean;
}

/** Formats a temperature: "165°F", or "73,9 °C" in French. */
export function formatTemperature({
  temp,
  tempUnit,
  roundBy,
  decimalPlaces = 0,
  shouldShowUnit = true,
  isDifference = false,
}: Temperature): string {
  const isCelsius = tempUnit === TEMP_UNIT.CELSIUS;
  const exact = isCelsius ? FtoC(isDifference ? temp + 32 : temp, 6) : temp;
  const stepped = roundBy ? Math.round(exact / roundBy) * roundBy : exact;
  const text = roundDegrees(stepped, decimalPlaces).toFixed(decimalPlaces);
  const { decimalMark, degreeSpace } = getLanguageRules(i18n.language);
  const amount = text.replace('.', decimalMark);
  return shouldShowUnit ? amount + degreeSpace + (isCelsius ? '°C' : '°F') : amount;
}

interface ProbeTemperature extends Pick<Temperature, 'tempUnit'> {
  /** Current temperature in °F. */
  firstTemp: number | undefined;
  /** Target temperature in °F. */
  secondTemp: number | undefined;
}

/** Formats the current and the target temperature of a probe: "135/203°F". */
export function formatProbeTemperature({ firstTemp, secondTemp, tempUnit }: ProbeTemperature): string {
  const format = (temp: number | undefined, shouldShowUnit: boolean) =>
    temp === undefined ? '--' : formatTemperature({ temp, tempUnit, shouldShowUnit });
  if (secondTemp === undefined) return format(firstTemp, true);
  return `${format(firstTemp, false)}/${format(secondTemp, true)}`;
}
