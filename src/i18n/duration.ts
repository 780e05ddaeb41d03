import { systemLog } from '@/base/log';
import { rulesOf, type Unit, type UnitNames, type UnitStyle } from './languages';

type Style = UnitStyle | 'digital';
type Display = 'auto' | 'always';

export interface DurationOptions {
  /** The unit in which a plain number counts. */
  from?: string;
  style?: Style;
  largestUnit?: string;
  smallestUnit?: string;
  hoursDisplay?: Display;
  minutesDisplay?: Display;
  secondsDisplay?: Display;
  /** A unit's own style. */
  hours?: UnitStyle;
  minutes?: UnitStyle | 'numeric';
  seconds?: UnitStyle | '2-digit';
  preset?: string;
  /** True, or the languages in which the commas between the units go. */
  stripCommas?: boolean | string[];
}

type FormatterOptions = Readonly<Record<string, unknown>>;
type ValueFormatter = (value: unknown) => string;
type Formatter = (value: unknown, language: string, options: FormatterOptions) => string;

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

const UNITS: readonly Unit[] = ['hour', 'minute', 'second'];
const UNIT_MS: Record<string, number> = {
  day: 86_400_000,
  hour: 3_600_000,
  minute: 60_000,
  second: 1000,
  millisecond: 1,
};

export const getCleanedCode = (code?: string) => code?.replace('_', '-');

/** Keeps one value formatter per language and set of options: running clocks format every second. */
export function createCachedFormatter(
  createFormatter: (code: string | undefined, options: FormatterOptions) => ValueFormatter,
): Formatter {
  const formatters = new Map<string, ValueFormatter>();
  return (value, language, options) => {
    const given: Record<string, unknown> = {};
    for (const name of OPTION_NAMES) if (options[name] !== undefined) given[name] = options[name];
    const key = language + JSON.stringify(given);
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
  const chosen = { ...defaults, ...preset, ...withoutUnset(options) };
  const strip = Array.isArray(chosen.stripCommas)
    ? chosen.stripCommas.includes(code ?? '')
    : chosen.stripCommas === true;
  const rules = rulesOf(code);

  return (value) => {
    const isNumber = typeof value === 'number' && Number.isFinite(value);
    if (!isNumber && !isDurationLike(value)) return '';
    try {
      const total = toMilliseconds(isNumber ? { [chosen.from]: value } : (value as DurationLike));
      const amounts = balance(total, singular(chosen.largestUnit), singular(chosen.smallestUnit));
      const text =
        chosen.style === 'digital' ? clock(amounts) : named(amounts, chosen, chosen.style, rules, strip);
      return total < 0 && /[1-9]/.test(text) ? `-${text}` : text;
    } catch (error) {
      systemLog.error('Error formatting duration:', error);
      return '';
    }
  };
}

type DurationLike = Readonly<Record<string, number>>;

function isDurationLike(value: unknown): value is DurationLike {
  if (typeof value !== 'object' || value === null) return false;
  return Object.keys(value).some((key) => key.endsWith('s') && Object.hasOwn(UNIT_MS, singular(key)));
}

const singular = (unit: string) => (unit.endsWith('s') ? unit.slice(0, -1) : unit);

const withoutUnset = (options: DurationOptions) =>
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

/** The amounts of the units from the largest down to the smallest; others are left out. */
function balance(total: number, largest: string, smallest: string): Partial<Record<Unit, number>> {
  const step = unitMs(smallest);
  if (unitMs(largest) < step) throw new RangeError(`${largest} is smaller than ${smallest}`);
  let rest = Math.round(Math.abs(total) / step) * step;
  const amounts: Partial<Record<Unit, number>> = {};
  for (const unit of UNITS) {
    const ms = unitMs(unit);
    if (ms > unitMs(largest) || ms < step) continue;
    amounts[unit] = Math.floor(rest / ms);
    rest %= ms;
  }
  return amounts;
}

function clock({ hour = 0, minute = 0, second = 0 }: Partial<Record<Unit, number>>): string {
  const seconds = String(second).padStart(2, '0');
  return hour ? `${hour}:${String(minute).padStart(2, '0')}:${seconds}` : `${minute}:${seconds}`;
}

function named(
  amounts: Partial<Record<Unit, number>>,
  options: DurationOptions,
  style: UnitStyle,
  { durations, isOne, lastJoint }: ReturnType<typeof rulesOf>,
  stripCommas: boolean,
): string {
  const shown = UNITS.filter((unit) => amounts[unit] || options[`${unit}sDisplay`] === 'always');
  // A duration of zero is still an answer: "0m", not nothing.
  if (shown.length === 0) shown.push(UNITS.findLast((unit) => unit in amounts) ?? 'second');

  const names: Partial<Record<string, UnitNames>> = durations;
  const asClock = options.minutes === 'numeric';
  const parts = shown
    .filter((unit) => !asClock || unit === 'hour')
    .map((unit) => {
      const amount = amounts[unit] ?? 0;
      const own = names[options[`${unit}s`] ?? style] ?? durations[style];
      const name = own[unit];
      return amount + (typeof name === 'string' ? name : name[isOne(amount) ? 0 : 1]);
    });
  if (asClock) parts.push(clock({ ...amounts, hour: 0 }));

  const last = parts.pop() ?? '';
  const [joint, beforeLast] = style === 'narrow' ? [' ', ' '] : [', ', lastJoint];
  const text = parts.length ? parts.join(joint) + beforeLast + last : last;
  return stripCommas ? text.replaceAll(',', '') : text;
}
