import { expect, test } from 'vitest';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import { COOKING_METHOD_RANGE } from '@/base/catalogue/cookingRanges';
import {
  THERMOMETER_AMBIENT_ALERTS_RANGE,
  THERMOMETER_TEMPERATURE_RANGE,
} from '@/base/catalogue/thermometerRanges';
import { makeTemperatureConverter } from '@/base/temperatureConverter';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { toShownTemperature } from '@/base/toStoredTemperature';
import {
  getTempPickerProps,
  readTempPicker,
  type TempLimits,
} from '@/cooking/oven/settings/editor/pickerLimits';
import { i18n } from '@/i18n/i18n';
import { createArrayNumber } from '@/ui/shared/pickers/pickerLists';
import { getTemperatureWheel } from '@/ui/shared/pickers/temperatureWheel';
import { createRemoveFromHeatValidator, createTargetTempValidator } from '@/ui/shared/selectors/validators';

/** A control that was opened with a stored temperature. */
interface Control {
  /** Value that it shows at first. */
  shown: number;
  /** Values that the user can choose, as displayed. */
  choices: readonly number[];
  /** Converts a displayed choice to the value that is stored, in °F. */
  set: (shown: number) => number;
}

interface Kind {
  name: string;
  min: number;
  max: number;
  granularity: number;
  /** `highest` is the upper limit for this cook. For a removal temperature, that is the target. */
  open: (stored: number, unit: TempUnit, highest: number) => Control;
}

const readSteps = (min: number, max: number, step: number) => createArrayNumber(min, max, step).map(Number);
const t = i18n.bind('portal', 'selectorModal');

type Range = Pick<Kind, 'min' | 'max' | 'granularity'>;

const keypad = (name: string, { min, max, granularity }: Range): Kind => ({
  name,
  min,
  max,
  granularity,
  open(stored, tempUnit, highest) {
    const converter = makeTemperatureConverter(tempUnit, { min, max: highest });
    const validate =
      highest < max
        ? createRemoveFromHeatValidator({ t, min, max, targetTemp: highest, tempUnit })
        : createTargetTempValidator({ t, min, max, tempUnit });
    const set = (shown: number) => converter.toStorageValue(shown, stored);
    return {
      shown: converter.toDisplayValue(stored),
      choices: readSteps(0, 600, 1).filter((shown) => !validate(set(shown))),
      set,
    };
  },
});

const wheel = (name: string, { min, max, granularity: increment }: Range): Kind => ({
  name,
  min,
  max,
  granularity: increment,
  open(stored, unit, highest) {
    const { items, show, read } = getTemperatureWheel({ min, max: highest, increment, unit });
    return {
      shown: show(stored),
      choices: readSteps(items.min, items.max, items.increment),
      set: (shown) => read(shown, stored),
    };
  },
});

type Settings = Parameters<typeof getTempPickerProps>[0]['settings'];

const drawer = (name: string, settings: Settings): Kind => ({
  name,
  ...settings[TEMP_UNIT.FAHRENHEIT],
  open(selectedTemp, tempUnit, highest) {
    const isLimited = highest < settings[TEMP_UNIT.FAHRENHEIT].max;
    const limits: TempLimits = isLimited ? { atMost: highest } : {};
    const params = { selectedTemp, settings, tempUnit, limits };
    const { min, max, increment, selectedTemp: shown } = getTempPickerProps(params);
    return { shown, choices: readSteps(min, max, increment), set: (next) => readTempPicker(params, next) };
  },
});

const cookerRanges = Object.values(COOKING_METHOD_RANGE['TP21-6-WIFI'] ?? {}).flatMap(
  (range) => range?.cookingTemp ?? [],
);
const probeRange = THERMOMETER_TEMPERATURE_RANGE;
const ovenKinds = Object.values(cookingFunctions).flatMap(({ icon, settings }) => {
  const { target_cavity_temp: heat, probe_settings: probe } = settings;
  return [
    ...(heat ? [drawer(`heat to ${icon}`, heat)] : []),
    ...(probe
      ? [drawer(`target to ${icon}`, probe.target_temp), drawer(`removal to ${icon}`, probe.remove_temp)]
      : []),
  ];
});
const kinds = [
  keypad('probe’s keypad', probeRange),
  keypad('keypad for the air', { ...THERMOMETER_AMBIENT_ALERTS_RANGE, granularity: 1 }),
  wheel('probe’s wheel', probeRange),
  ...cookerRanges.map((range) => wheel(`cooker’s wheel from ${range.min}`, range)),
  ...ovenKinds,
];
const cases = Object.values(TEMP_UNIT).flatMap((unit) =>
  kinds.map((kind) => [`${kind.name} in °${unit === TEMP_UNIT.CELSIUS ? 'C' : 'F'}`, kind, unit] as const),
);

test.each(cases)('%s keeps an unchanged value, and shows each saved choice again', (_, kind, unit) => {
  const { min, max, granularity, open } = kind;
  const changed = readSteps(min, max, granularity).filter((stored) => {
    const { shown, choices, set } = open(stored, unit, max);
    return !choices.includes(shown) || set(shown) !== stored;
  });
  expect(changed).toEqual([]);

  const { choices, set } = open(min, unit, max);
  const stored = choices.map(set);
  expect(stored.filter((temperature) => temperature < min || temperature > max)).toEqual([]);
  expect(stored.map((temperature) => open(temperature, unit, max).shown)).toEqual(choices);
});

const removals = cases.filter(([name]) => /^(probe|removal)/.test(name));

test.each(removals)('%s never sets a removal temperature above the target', (_, { min, max, open }, unit) => {
  const wrong = readSteps(min, max, 1).filter((target) => {
    const { choices, set } = open(min, unit, target);
    const highest = choices.at(-1) ?? 0;
    // The highest choice may be displayed as the same number as the target, but must not be stored as a higher
    // temperature.
    return highest !== toShownTemperature(target, { unit }) || choices.some((shown) => set(shown) > target);
  });
  expect(wrong).toEqual([]);
});
