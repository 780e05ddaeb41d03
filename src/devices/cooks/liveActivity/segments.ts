import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { systemLog } from '@/base/log';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { HubProcess } from '@/state/process/types';

type Rules = readonly CookingStateNotification[];

const TIMED_SHARE = 0.1;

/** Returns the food temperature at which a rule fires, or 0 if it has none. */
export function getRuleTemperature(rule: CookingStateNotification | undefined): number {
  const bound = rule?.condition?.internal_temp?.gte;
  return typeof bound === 'number' ? bound : 0;
}

/**
 * Returns a function that converts a rise in temperature to its share of the whole rise. The share is 0 if the food is
 * hot already.
 */
const createRiseShare = (initial: number, final: number) => (from: number, to: number) =>
  final === initial ? 0 : (to - from) / (final - initial);

type GetRiseShare = ReturnType<typeof createRiseShare>;

function shareByTemperature(rules: Rules, initial: number, getRiseShare: GetRiseShare): number[] {
  let reached = initial;
  return rules.map((rule) => {
    if (rule.timer) return TIMED_SHARE;
    const from = reached;
    reached = getRuleTemperature(rule);
    return getRiseShare(from, reached);
  });
}

function shareByTime(
  rules: Rules,
  initial: number,
  getRiseShare: GetRiseShare,
  estimatedSec: number,
): number[] {
  const restSec = rules.find((rule) => rule.notification_category === Category.REST_TIME_COMPLETE)?.timer;
  const timed = rules.map(({ timer }) => (timer ? timer / (estimatedSec + (restSec ?? 0)) : 0));
  const left = 1 - timed.reduce((sum, share) => sum + share, 0);
  let reached = initial;
  return rules.map((rule, index) => {
    const bound = getRuleTemperature(rule);
    if (!bound) return timed[index] ?? 0;
    const from = reached;
    reached = bound;
    return getRiseShare(from, bound) * left;
  });
}

const MINIMUM_WIDTHS = [100, 100, 25, 20, 15];

function getMinimumWidth(count: number): number {
  const minimum = MINIMUM_WIDTHS[count] ?? 10;
  if (count * minimum <= 100) return minimum;
  const possible = 100 / count;
  systemLog.warn(`Minimum threshold adjusted from ${minimum} to ${possible.toFixed(2)} to fit within 100`);
  return possible;
}

/** Gives each step a minimum width, and distributes the remaining width among the wider steps. */
function spread(widths: readonly number[]): number[] {
  const minimum = getMinimumWidth(widths.length);
  const spare = 100 - widths.length * minimum;
  const excesses = widths.map((width) => Math.max(0, width - minimum));
  const total = excesses.reduce((sum, excess) => sum + excess, 0);
  if (total === 0) return widths.map(() => 100 / widths.length);
  return excesses.map((excess) => Math.round((minimum + (spare * excess) / total) * 100) / 100);
}

/** Returns the width of each step of a probe's cook in the progress bar, in percent. */
export function getSegmentsForProgressBar(process: HubProcess): number[] {
  const { internal_temp: initial = 1, estimated_cooking_time: estimatedSec = 0 } = process;
  const all = process.cooking_state_notifications ?? [];
  // Leave out the last timer, which only closes the cook and isn't a step.
  const rules = all.at(-1)?.notification_category === undefined ? all.slice(0, -1) : all;
  if (rules.length === 0) return [];
  const final = getRuleTemperature(
    rules.find((rule) => rule.notification_category === Category.REMOVE_FROM_HEAT),
  );
  const climb = createRiseShare(initial, final);
  const shares = estimatedSec
    ? shareByTime(rules, initial, climb, estimatedSec)
    : shareByTemperature(rules, initial, climb);
  return spread(shares.map((share) => share * 100));
}
