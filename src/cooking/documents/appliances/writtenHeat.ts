import { CtoF } from '@/base/temperatureConversion';
import type { ApplianceParameters } from '@/state/guidedCookingV2/document';

/** How hot an appliance is to be, in °F. Assistants write it in either unit, or in both. */
export function getWrittenHeat({ temperature_f, temperature_c }: ApplianceParameters): number | undefined {
  if (temperature_f !== undefined || temperature_c === undefined) return temperature_f;
  return CtoF(temperature_c);
}
