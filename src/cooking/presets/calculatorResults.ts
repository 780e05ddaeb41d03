import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { randomNumber, randomText, randomUuid } from '@/base/randomIds';
import type { TempUnit } from '@/base/temperatureUnit';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import type { PreheatSettings } from '@/devices/cooks/cookerCook';
import { formatCookTime } from '@/i18n/formatCookTime';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import type { CalculatorAppTree, CalculatorResultOption } from '@/state/calculator/types';

/*
 * Values of a cooker's preset, keyed by name. The preset's result options define how each value is displayed, and under
 * which name the appliance receives it.
 */

export type ResultValues = Readonly<Record<string, unknown>>;

/** Returns the highest weight among the choices, in grams. 0 if they aren't weighed. */
export const getScaleTarget = (options: readonly CalculatorAppTree[]): number =>
  options.at(-1)?.data?.scale_amount?.max ?? 0;

/** Returns the choice for a weight in grams. A weight on the border between two choices belongs to the larger one. */
export function getNodeFromScale(
  weight: number,
  options: readonly CalculatorAppTree[],
): CalculatorAppTree | undefined {
  const target = getScaleTarget(options);
  if (!target) return undefined;
  if (weight > target) return options.at(-1);
  return options.findLast(({ data }) => {
    const { min = 0, max = 0 } = data?.scale_amount ?? {};
    return min <= weight && weight <= max;
  });
}

/** A value of a preset, formatted for display. */
export interface DisplayResultOption extends Omit<CalculatorResultOption, 'subresults'> {
  displayValue: string | number;
  subresults: DisplayResultOption[];
}

/** Whether a preset sets a value. 0 is a value, too: it means quick release or low pressure. */
const isSet = (value: unknown) => value !== undefined && value !== null && value !== '' && value !== false;

function getLabel(
  { name, data = {} }: CalculatorResultOption,
  value: unknown,
  result: ResultValues,
): unknown {
  const labels = name === 'temp_level' ? data[String(result.cooking_method)] : data;
  return (labels as Record<string, unknown> | undefined)?.[String(value)];
}

function getDisplayValue(
  option: CalculatorResultOption,
  result: ResultValues,
  tempUnit: TempUnit | undefined,
): string | number | undefined {
  const value = result[option.name];
  if (!isSet(value)) return undefined;
  switch (option.value_type) {
    case 'time':
      return formatCookTime(Number(value));
    case 'temp':
      return formatTemperature({ temp: Number(value), tempUnit });
    case 'send_value':
      return getLabel(option, value, result) as string | undefined;
    default:
      option.value_type satisfies undefined;
      return value as string | number;
  }
}

function explainNoCarryover() {
  const t = i18n.bind('screens', 'calculatorResults');
  return { info_title: t('noCarryoverTitle'), info_description: t('noCarryoverDescription') };
}

interface DisplayParams {
  resultOptions?: readonly CalculatorResultOption[];
  result: ResultValues;
  tempUnit: TempUnit | undefined;
}

/**
 * Returns the values of a preset as a list for display. Some values are nested below another value. If the preset
 * doesn't set that other value, they are listed separately.
 */
export function getDisplayResultOptions({
  resultOptions = [],
  result,
  tempUnit,
}: DisplayParams): DisplayResultOption[] {
  const { remove_temp: removal, target_temp: target } = result;
  const isWithoutCarryover = isSet(removal) && getRemovalTemp({ removal, target }) === target;
  const shown = isWithoutCarryover ? { ...result, remove_temp: undefined } : result;

  const toEntry = (option: CalculatorResultOption): DisplayResultOption | undefined => {
    const displayValue = getDisplayValue(option, shown, tempUnit);
    if (displayValue === undefined) return undefined;
    const isUnused = option.name === 'preheat_time' && shown.preheat_enabled === 0;
    return { ...option, displayValue: isUnused ? formatCookTime(0) : displayValue, subresults: [] };
  };

  return resultOptions.flatMap((option) => {
    if (!option.title) return [];
    const subresults = (option.subresults ?? []).flatMap((suboption) => toEntry(suboption) ?? []);
    const entry = toEntry(option);
    if (!entry) return subresults;
    const info = isWithoutCarryover && option.name === 'target_temp' ? explainNoCarryover() : {};
    return [{ ...entry, ...info, subresults }];
  });
}

/** Returns the preset's values under the names that the appliance expects. */
export function getSendResults(
  result: ResultValues = {},
  resultOptions: readonly CalculatorResultOption[],
): Record<string, unknown> {
  const options = resultOptions.flatMap((option) => [option, ...(option.subresults ?? [])]);
  return Object.fromEntries(
    options.flatMap(({ name, send_key }) => {
      const value = result[name];
      return send_key && value !== undefined && value !== null ? [[send_key, value]] : [];
    }),
  );
}

/** Returns the choices in the format that favourites and the history use. */
export const getFavoriteDescription = (nodes: readonly CalculatorAppTree[]): string =>
  JSON.stringify(
    nodes.map(({ section_name, section_key, name }) => `${section_name || section_key}:${name}`),
  );

/** Returns what a cooker's cook needs besides the preset's values. `command` is also the id of the request. */
export const getSmartCookerExtraSendData = ({
  selectedNodes,
  isSessionUUIDSupported,
}: {
  selectedNodes: readonly CalculatorAppTree[];
  isSessionUUIDSupported: boolean;
}) => ({
  category: COOKING_CATEGORY.CALCULATOR,
  id: randomText(20),
  command: randomNumber(),
  session_id: isSessionUUIDSupported ? randomUuid() : randomNumber(),
  description: getFavoriteDescription(selectedNodes),
});

/** @public Value of the cooker's "cook" command for a preset. */
export type CalculatorCookValue = Record<string, unknown> &
  PreheatSettings &
  ReturnType<typeof getSmartCookerExtraSendData>;

interface CalculatorDoneness {
  id: string;
  name: string;
  image: string;
  /** In °F. */
  target_temp?: number;
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
}

/** Returns the levels of doneness, from rare to well done. */
export const normalizeCalculatorDoneness = (nodes: readonly CalculatorAppTree[]): CalculatorDoneness[] =>
  nodes
    .map(({ node_id = '', name = '', data = {} }) => ({
      id: node_id,
      name,
      image: newResizedImageUrl({ imageUrl: data.image }),
      target_temp: data.target_temp,
      is_chef_pick: data.is_chef_pick,
      is_usda_approved: data.is_usda_approved,
    }))
    .sort((first, second) => (first.target_temp ?? 0) - (second.target_temp ?? 0));
