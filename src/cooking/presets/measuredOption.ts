import { localeService } from '@/platform/locale';
import type { MeasurementPreference } from '@/state/app/types';
import type { CalculatorAppTree } from '@/state/calculator/types';

export const LengthUnit = { CM: 'cm', IN: 'in' } as const;
export const WeightUnit = { KG: 'kg', LB: 'lb' } as const;

interface Conversion {
  metricUnit: string;
  /** Under which the preferred unit is kept. */
  settingsKey: string;
  factor: number;
}

/** The units that presets are measured in. */
export const conversionFactor: Readonly<Record<string, Conversion | undefined>> = {
  [LengthUnit.IN]: { metricUnit: LengthUnit.CM, settingsKey: 'length', factor: 2.54 },
  [WeightUnit.LB]: { metricUnit: WeightUnit.KG, settingsKey: 'weight', factor: 0.453592 },
};

export interface SliderOption {
  text: string;
  /** The same in the other unit. */
  subText?: string;
}

interface MeasuredNode {
  node: CalculatorAppTree;
  measurementPreference?: MeasurementPreference;
}

/** A thickness or a weight in the person's unit; without a preference, in that of the phone. */
export function getSliderOption({ node, measurementPreference = {} }: MeasuredNode): SliderOption {
  const { name, data } = node;
  const { unit = '', value = [] } = data?.measurement ?? {};
  const conversion = conversionFactor[unit];
  if (!conversion) return { text: name };

  const { metricUnit, settingsKey, factor } = conversion;
  const amounts = value.map((amount) => (amount * factor).toFixed(1));
  const metric = `${amounts.join('-')} ${metricUnit}`;
  const phoneUnit = localeService.getMeasurementSystem() === 'metric' ? metricUnit : unit;
  return (measurementPreference[settingsKey] || phoneUnit) === unit
    ? { text: name, subText: metric }
    : { text: metric, subText: name };
}
