import { i18n } from '@/i18n/i18n';
import { rulesOf } from '@/i18n/languages';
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
const conversionFactor: Readonly<Record<string, Conversion | undefined>> = {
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

/** Whether people read an amount as the preset says it; without a preference the phone's unit decides. */
function isReadAsGiven(unit: string, { metricUnit, settingsKey }: Conversion, chosen: MeasurementPreference) {
  const phoneUnit = localeService.getMeasurementSystem() === 'metric' ? metricUnit : unit;
  return (chosen[settingsKey] || phoneUnit) === unit;
}

/** The preference of somebody who wants to read the other unit than now; nothing where a preset has only one. */
export function getOtherUnit(node: CalculatorAppTree | undefined, chosen: MeasurementPreference) {
  const unit = node?.data?.measurement?.unit ?? '';
  const conversion = conversionFactor[unit];
  if (!conversion) return undefined;
  const { settingsKey, metricUnit } = conversion;
  return { [settingsKey]: isReadAsGiven(unit, conversion, chosen) ? metricUnit : unit };
}

/** A thickness or a weight in the person's unit; without a preference, in that of the phone. */
export function getSliderOption({ node, measurementPreference = {} }: MeasuredNode): SliderOption {
  const { name, data } = node;
  const { unit = '', value = [] } = data?.measurement ?? {};
  const conversion = conversionFactor[unit];
  if (!conversion) return { text: name };

  const { metricUnit, factor } = conversion;
  const { decimalMark } = rulesOf(i18n.language);
  const amounts = value.map((amount) => (amount * factor).toFixed(1).replace('.', decimalMark));
  const metric = `${amounts.join('-')} ${metricUnit}`;
  return isReadAsGiven(unit, conversion, measurementPreference)
    ? { text: name, subText: metric }
    : { text: metric, subText: name };
}
