import { i18n } from '@/i18n/i18n';
import { getLanguageRules } from '@/i18n/languages';
import { localeService } from '@/platform/locale';
import type { MeasurementPreference } from '@/state/app/types';
import type { CalculatorAppTree } from '@/state/calculator/types';

export const LengthUnit = { CM: 'cm', IN: 'in' } as const;
export const WeightUnit = { KG: 'kg', LB: 'lb' } as const;

interface Conversion {
  metricUnit: string;
  /** Key of the preferred unit in the user's settings. */
  settingsKey: string;
  factor: number;
}

/** Metric counterparts of the units in presets. */
const conversionFactor: Readonly<Record<string, Conversion | undefined>> = {
  [LengthUnit.IN]: { metricUnit: LengthUnit.CM, settingsKey: 'length', factor: 2.54 },
  [WeightUnit.LB]: { metricUnit: WeightUnit.KG, settingsKey: 'weight', factor: 0.453592 },
};

export interface SliderOption {
  text: string;
  /** The same amount in the other unit. */
  subText?: string;
}

interface MeasuredNode {
  node: CalculatorAppTree;
  measurementPreference?: MeasurementPreference;
}

/** Whether an amount is shown in the preset's unit. Without a preference, the phone's unit decides. */
function isShownInPresetUnit(
  unit: string,
  { metricUnit, settingsKey }: Conversion,
  chosen: MeasurementPreference,
) {
  const phoneUnit = localeService.getMeasurementSystem() === 'metric' ? metricUnit : unit;
  return (chosen[settingsKey] || phoneUnit) === unit;
}

/** Returns the preference that switches to the other unit. Undefined if a preset has only one unit. */
export function getOtherUnit(node: CalculatorAppTree | undefined, chosen: MeasurementPreference) {
  const unit = node?.data?.measurement?.unit ?? '';
  const conversion = conversionFactor[unit];
  if (!conversion) return undefined;
  const { settingsKey, metricUnit } = conversion;
  return { [settingsKey]: isShownInPresetUnit(unit, conversion, chosen) ? metricUnit : unit };
}

/** Returns a thickness or weight in the user's unit. Without a preference, the phone's unit is used. */
export function getSliderOption({ node, measurementPreference = {} }: MeasuredNode): SliderOption {
  const { name, data } = node;
  const { unit = '', value = [] } = data?.measurement ?? {};
  const conversion = conversionFactor[unit];
  if (!conversion) return { text: name };

  const { metricUnit, factor } = conversion;
  const { decimalMark } = getLanguageRules(i18n.language);
  const amounts = value.map((amount) => (amount * factor).toFixed(1).replace('.', decimalMark));
  const metric = `${amounts.join('-')} ${metricUnit}`;
  return isShownInPresetUnit(unit, conversion, measurementPreference)
    ? { text: name, subText: metric }
    : { text: metric, subText: name };
}
