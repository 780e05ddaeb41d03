import { CtoF } from '@/base/temperatureConversion';
import type { ApplianceParameters } from '@/state/guidedCookingV2/document';

/** Returns the cooking temperature of an instruction, in °F. Recipe documents have it in °F, in °C or in both. */
export function getInstructionTemp({
  temperature_f,
  temperature_c,
}: ApplianceParameters): number | undefined {
  if (temperature_f !== undefined || temperature_c === undefined) return temperature_f;
  return CtoF(temperature_c);
}
