import { FtoC, roundDegrees } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { i18n } from './i18n';
import { rulesOf } from './languages';

interface Temperature {
  /** In °F, as all temperatures are kept. */
  temp: number;
  /** The unit to show it in; Fahrenheit while none is known. */
  tempUnit: TempUnit | undefined;
  /** A step in the shown unit: with 5 the text is a multiple of 5. */
  roundBy?: number;
  decimalPlaces?: number;
  shouldShowUnit?: boolean;
  /** It says how much warmer something is: 9 °F are then 5 °C. */
  isDifference?: boolean;
}

/** A temperature as people read it: "165°F", and "73,9 °C" in French. */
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
  const { decimalMark, degreeSpace } = rulesOf(i18n.language);
  const amount = text.replace('.', decimalMark);
  return shouldShowUnit ? amount + degreeSpace + (isCelsius ? '°C' : '°F') : amount;
}

interface ProbeTemperature extends Pick<Temperature, 'tempUnit'> {
  /** What the probe measures. */
  firstTemp: number | undefined;
  /** What the food shall reach. */
  secondTemp: number | undefined;
}

/** How far a probe's food is: "135/203°F". */
export function formatProbeTemperature({ firstTemp, secondTemp, tempUnit }: ProbeTemperature): string {
  const format = (temp: number | undefined, shouldShowUnit: boolean) =>
    temp === undefined ? '--' : formatTemperature({ temp, tempUnit, shouldShowUnit });
  if (secondTemp === undefined) return format(firstTemp, true);
  return `${format(firstTemp, false)}/${format(secondTemp, true)}`;
}
