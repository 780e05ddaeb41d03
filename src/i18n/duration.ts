/*
 * Turns a number or an object such as `{ seconds: 5400 }` into a text such as "1h 30m" or
 * "1:30:00". The cache finds a formatter by language and options, and a new formatter merges its
 * options once, when it is created. Each value is then converted to milliseconds, rounded and
 * split into units, and joined as a clock or with the unit names of the language. A value that
 * isn't a duration returns an empty text, and an error on the way is logged and does the same.
 */
import { systemLog } from '@/base/log';
import { getLanguageRules, type TimeUnit, type UnitNames, type UnitStyle } from './languages';

type Style = UnitStyle | 'digital';
type Display = 'auto' | 'always';

export interface DurationOptions {
  /** Unit of the value if it is a plain number. */
  from?: string;
  style?: Style;
  largestUnit?: string;
  smallestUnit?: string;
  hoursDisplay?: Display;
  minutesDisplay?: Display;
  secondsDisplay?: Display;
  /** Styles of single units, which override `style`. */
  hours?: UnitStyle;
  minutes?: UnitStyle | 'numeric';
  seconds?: UnitStyle | '2-digit';
  preset?: string;
  /** Whether to remove the commas between the units. A list contains the languages in which to remove them. */
  stripCommas?: boolean | string[];
}

type FormatterOptions = Readonly<Record<string, unknown>>;
type ValueFormatter = (value: unknown) => string;
type Formatter = (value: unknown, language: string, options: FormatterOptions) => string;

/**
 * Only these options enter the cache key. One that is read below but not listed here would let
 * different options share a formatter. Values of the text that arrive with the options stay out,
 * or a countdown would add a formatter every second.
 */
const OPTION_NAMES = [
  'from',
  'style',
  'largestUnit',
  'smallestUnit',
  'hoursDisplay',
  'minutesDisplay',
  'secondsDisplay',
  'hours',
  'minutes',
  'seconds',
  'preset',
  'stripCommas',
] as const satisfies readonly (keyof DurationOptions)[];

const formatterPresets: Record<string, DurationOptions> = {
  ovenClock: { style: 'digital' },
};

const defaults = {
  from: 'seconds',
  style: 'narrow',
  largestUnit: 'hour',
  smallestUnit: 'second',
  hoursDisplay: 'auto',
  minutesDisplay: 'auto',
  secondsDisplay: 'auto',
} satisfies DurationOptions;

const UNITS: readonly TimeUnit[] = ['hour', 'minute', 'second'];
const UNIT_MS: Record<string, number> = {
  day: 86_400_000,
  hour: 3_600_000,
  minute: 60_000,
  second: 1000,
  millisecond: 1,
};

export const getCleanedCode = (code?: string) => code?.replace('_', '-');

/** Caches a formatter for each language and set of options, because running timers format every second. */
export function createCachedFormatter(
  createFormatter: (code: string | undefined, options: FormatterOptions) => ValueFormatter,
): Formatter {
  const formatters = new Map<string, ValueFormatter>();
  return (value, language, options) => {
    const definedOptions: Record<string, unknown> = {};
    // Copying in the order of the list gives the same key however the caller orders the options.
    for (const name of OPTION_NAMES) if (options[name] !== undefined) definedOptions[name] = options[name];
    const key = language + JSON.stringify(definedOptions);
    let format = formatters.get(key);
    if (!format) {
      format = createFormatter(getCleanedCode(language), options);
      formatters.set(key, format);
    }
    return format(value);
  };
}

export function durationFormatter(code: string | undefined, options: DurationOptions): ValueFormatter {
  const preset = Object.hasOwn(formatterPresets, options.preset ?? '')
    ? formatterPresets[options.preset ?? '']
    : undefined;
  // Later entries win: the caller's options, then the preset, then the defaults. Undefined options
  // are removed first, because spreading them would overwrite a default with undefined.
  const chosen = { ...defaults, ...preset, ...omitUndefined(options) };
  // A list must contain the exact code: `['en']` matches `en`, but not `en-GB`.
  const strip = Array.isArray(chosen.stripCommas)
    ? chosen.stripCommas.includes(code ?? '')
    : chosen.stripCommas === true;
  const rules = getLanguageRules(code);

  return (value) => {
    const isNumber = typeof value === 'number' && Number.isFinite(value);
    if (!isNumber && !isDurationLike(value)) return '';
    try {
      const total = toMilliseconds(isNumber ? { [chosen.from]: value } : (value as DurationLike));
      const amounts = splitIntoUnits(total, singular(chosen.largestUnit), singular(chosen.smallestUnit));
      const text =
        chosen.style === 'digital'
          ? formatAsClock(amounts)
          : formatWithUnitNames(amounts, chosen, chosen.style, rules, strip);
      // The units come from the absolute value, so the sign is added here. A text without a digit
      // from 1 to 9 gets none: -29 seconds rounded to minutes reads "0m", not "-0m".
      return total < 0 && /[1-9]/.test(text) ? `-${text}` : text;
    } catch (error) {
      systemLog.error('Error formatting duration:', error);
      return '';
    }
  };
}

type DurationLike = Readonly<Record<string, number>>;

/**
 * One plural unit name, such as `seconds`, is enough. Other keys aren't checked until
 * `toMilliseconds`, which throws if it doesn't know the unit.
 */
function isDurationLike(value: unknown): value is DurationLike {
  if (typeof value !== 'object' || value === null) return false;
  return Object.keys(value).some((key) => key.endsWith('s') && Object.hasOwn(UNIT_MS, singular(key)));
}

const singular = (unit: string) => (unit.endsWith('s') ? unit.slice(0, -1) : unit);

const omitUndefined = (options: DurationOptions) =>
  Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined)) as DurationOptions;

function toMilliseconds(duration: DurationLike): number {
  let total = 0;
  for (const [name, amount] of Object.entries(duration)) {
    if (amount === undefined) continue;
    if (!Number.isInteger(amount)) throw new RangeError(`A duration needs whole ${name}`);
    total += amount * unitMs(singular(name));
  }
  return total;
}

function unitMs(unit: string): number {
  const ms = Object.hasOwn(UNIT_MS, unit) ? UNIT_MS[unit] : undefined;
  if (!ms) throw new RangeError(`Unknown unit ${unit}`);
  return ms;
}

/** Splits a duration in ms into units from `largest` to `smallest`, rounded to the smallest. */
function splitIntoUnits(total: number, largest: string, smallest: string): Partial<Record<TimeUnit, number>> {
  const step = unitMs(smallest);
  if (unitMs(largest) < step) throw new RangeError(`${largest} is smaller than ${smallest}`);
  // Rounding before the split carries into larger units: 3599 seconds rounded to minutes become 60
  // minutes, which read "1h", not "60m".
  let rest = Math.round(Math.abs(total) / step) * step;
  const amounts: Partial<Record<TimeUnit, number>> = {};
  for (const unit of UNITS) {
    const ms = unitMs(unit);
    // Time of a skipped larger unit stays in `rest` for the next one, so 5400 seconds give 90
    // minutes if the minute is the largest unit.
    if (ms > unitMs(largest) || ms < step) continue;
    amounts[unit] = Math.floor(rest / ms);
    rest %= ms;
  }
  return amounts;
}

function formatAsClock({ hour = 0, minute = 0, second = 0 }: Partial<Record<TimeUnit, number>>): string {
  // Minutes are padded only after an hour: 3907 reads "1:05:07", but 307 reads "5:07".
  const seconds = String(second).padStart(2, '0');
  return hour ? `${hour}:${String(minute).padStart(2, '0')}:${seconds}` : `${minute}:${seconds}`;
}

function formatWithUnitNames(
  amounts: Partial<Record<TimeUnit, number>>,
  options: DurationOptions,
  style: UnitStyle,
  { durations, isOne, lastSeparator }: ReturnType<typeof getLanguageRules>,
  stripCommas: boolean,
): string {
  const shown = UNITS.filter((unit) => amounts[unit] || options[`${unit}sDisplay`] === 'always');
  // Show a duration of zero as "0m", not as an empty text.
  if (shown.length === 0) shown.push(UNITS.findLast((unit) => unit in amounts) ?? 'second');

  const names: Partial<Record<string, UnitNames>> = durations;
  const asClock = options.minutes === 'numeric';
  const parts = shown
    .filter((unit) => !asClock || unit === 'hour')
    .map((unit) => {
      const amount = amounts[unit] ?? 0;
      // A unit's own style comes first. `2-digit` has no unit names, so it falls back to the
      // overall style.
      const own = names[options[`${unit}s`] ?? style] ?? durations[style];
      const name = own[unit];
      // The language decides which amounts are singular: French has "0 seconde".
      return amount + (typeof name === 'string' ? name : name[isOne(amount) ? 0 : 1]);
    });
  // The hour is set to 0 because it already has its own part: 3907 reads "1h 5:07" in the narrow
  // style.
  if (asClock) parts.push(formatAsClock({ ...amounts, hour: 0 }));

  const last = parts.pop() ?? '';
  // The overall style picks the separators, even if single units have other styles: long hours and
  // short minutes in the narrow style read "1 hour 30 min", without a comma.
  const [joint, beforeLast] = style === 'narrow' ? [' ', ' '] : [', ', lastSeparator];
  const text = parts.length ? parts.join(joint) + beforeLast + last : last;
  return stripCommas ? text.replaceAll(',', '') : text;
}
